using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

/// <summary>A screenshot of a small scene, rendered by the real device without a window.</summary>
internal sealed class Photo
{
    public const int Width = 320, Height = 180;
    private readonly Texture2D _pixels;

    private Photo(Texture2D pixels) => _pixels = pixels;

    /// <summary>Runs on one thread, because an OpenGL context belongs to the thread that created it.</summary>
    /// <param name="errors">How many the driver is meant to cause.</param>
    public static Photo Of(Action scene, int frames = 1, int errors = 0)
    {
        using var device = RealDevice.TryOpen("photo", Width, Height, out var problem, hidden: true);
        Assert.True(device != null, problem);
        Hardware.Current = device;
        var folder = Directory.CreateTempSubdirectory("mirad-photo-");
        List<string> logged = [];
        void Remember(string text, string stack, LogType type)
        {
            if (type is LogType.Error or LogType.Exception) logged.Add(text + stack);
        }
        Log.MessageAnyThread += Remember;
        try
        {
            using var game = new Game(new GameOptions { DataFolder = folder.FullName, PackagedAssets = Path.Combine(folder.FullName, "assets") });
            ResetFog();
            scene();
            for (var i = 0; i < frames; i++) game.Step(1f / 30);
            var photo = new Photo(Painter.Read(null));
            Assert.True(logged.Count == errors, string.Join("\n", logged));
            return photo;
        }
        finally
        {
            Log.MessageAnyThread -= Remember;
            ResetFog();
            folder.Delete(true);
        }
    }

    /// <summary>The mean colour of a small square around a point, given from 0 to 1 with y up.</summary>
    public Color At(float x, float y)
    {
        Color sum = default;
        for (var row = -2; row <= 2; row++)
            for (var column = -2; column <= 2; column++)
                sum += (Color)_pixels.GetPixel((int)(x * Width) + column, (int)(y * Height) + row);
        return sum / 25;
    }

    public void Shows(Color expected, float x, float y, float tolerance = 0.06f)
    {
        var seen = At(x, y);
        var off = MathF.Max(MathF.Max(MathF.Abs(seen.r - expected.r), MathF.Abs(seen.g - expected.g)), MathF.Abs(seen.b - expected.b));
        Assert.True(off <= tolerance, $"At {x}, {y} there is {seen} and not {expected}.");
    }

    /// <summary>The fraction of the pixels that pass the test.</summary>
    public float Share(Func<Color, bool> passes)
    {
        var count = 0;
        for (var y = 0; y < Height; y++)
            for (var x = 0; x < Width; x++)
                if (passes(_pixels.GetPixel(x, y))) count++;
        return (float)count / (Width * Height);
    }

    private static void ResetFog()
    {
        (RenderSettings.Fog, RenderSettings.Skybox) = (false, null);
        Shader.Globals.Clear();
    }
}
