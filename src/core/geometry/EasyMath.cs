using System.Numerics;
using Mirad.Engine;
using Mirad.Maths;
using Vector2 = Mirad.Maths.Vector2;
using Vector3 = Mirad.Maths.Vector3;

namespace Mirad;

/// <summary>Easing functions, and helpers for bytes, colours and directions.</summary>
public static partial class EasyMath
{
    private const float RollTurns = 0.75f;

    /// <summary>The smallest power of two that is at least the value; all bits set above 2^30.</summary>
    public static uint NextPowerOf2(uint value) =>
        value < 2 ? 1 : value > 1u << 30 ? uint.MaxValue : BitOperations.RoundUpToPowerOf2(value);

    /// <summary>Little-endian; bytes past the end count as 0.</summary>
    public static ushort BytesToUInt16(byte[]? data, int startPos) => (ushort)BytesToNumber(data, startPos, sizeof(ushort));

    /// <inheritdoc cref="BytesToUInt16"/>
    public static uint BytesToUInt32(byte[]? data, int startPos) => BytesToNumber(data, startPos, sizeof(uint));

    /// <summary>Six hex digits, rrggbb. The channels are from 0 to 1.</summary>
    public static string DecodeColorToString(Color color) =>
        DecodeUInt32ToString((int)(color.b * 255f) | (int)(color.g * 255f) << 8 | (int)(color.r * 255f) << 16);

    public static string DecodeUInt32ToString(int value) =>
        ChangeValTo16Bit((byte)(value >> 16)) + ChangeValTo16Bit((byte)(value >> 8)) + ChangeValTo16Bit((byte)value);

    /// <summary>Two hex digits.</summary>
    public static string ChangeValTo16Bit(byte value) => Convert.ToHexStringLower([value]);

    /// <summary>One hex digit; empty for values from 16 on.</summary>
    public static string DecodeValTo8Bit(byte value) => value < 16 ? "0123456789abcdef"[value].ToString() : "";

    /// <summary>
    /// The reversed direction, rotating around the vertical axis and shrinking to zero. Added to an end point, it spirals towards it.
    /// </summary>
    public static Vector3 rollingY(Vector3 dir, float value, int rollDir)
    {
        var degrees = 360f * RollTurns * value;
        return Maths.Quaternion.AngleAxis(rollDir == 1 ? degrees : -degrees, Vector3.Up) * (-dir * (1f - value));
    }

    /// <summary>The screen-space direction between two points.</summary>
    public static Vector2 WorldPosToScreenDegree(Vector3 worldStartPos, Vector3 worldTargetPos, Camera? camera) =>
        ScreenDirection(worldStartPos, worldTargetPos, camera, coordinate => coordinate);

    /// <summary>The same, with points near an edge of the view moved to the opposite side.</summary>
    public static Vector2 WorldPosToScreenDegree_Limited(Vector3 worldStartPos, Vector3 worldTargetPos, Camera? camera) =>
        ScreenDirection(worldStartPos, worldTargetPos, camera, coordinate => coordinate > 0.8f ? 0.2f : coordinate < 0.2f ? 0.8f : coordinate);

    /// <summary>Creates a child object with the parent's layer.</summary>
    public static GameObject AddChild(GameObject? parent)
    {
        var child = new GameObject();
        if (parent != null)
        {
            child.Transform.SetParent(parent.Transform, false);
            child.Layer = parent.Layer;
        }
        return child;
    }

    private static Vector2 ScreenDirection(Vector3 start, Vector3 target, Camera? camera, Func<float, float> place)
    {
        if (camera == null) return Vector2.Up;
        Vector3 from = camera.WorldToViewport(start), to = camera.WorldToViewport(target);
        return new Vector2(place(to.x) - place(from.x), place(to.y) - place(from.y)).Normalized;
    }

    private static uint BytesToNumber(byte[]? data, int startPos, int size)
    {
        var number = 0u;
        for (var i = 0; data is not null && i < size && startPos + i < data.Length; i++)
            number |= (uint)data[startPos + i] << (8 * i);
        return number;
    }

    /// <summary>An ease-in-out curve between two values.</summary>
    private static Curve Blend(float startTime, float start, float endTime, float end) => new(new(startTime, start), new(endTime, end));
}
