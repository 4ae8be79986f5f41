/*
 * Numbers and vectors share one float buffer, addressed by slot, so a Vector3 at offset 4 fills
 * slots 4 to 6. The setters go through Write, which grows the buffer first; the getters ask Has
 * and give zero unless all the slots they need exist. Types aren't recorded, so a caller must read
 * an offset the way it was written.
 */
using Mirad.Maths;

namespace Common;

/// <summary>An array of numbers and vectors, all stored as floats. Writing extends it; reading past the end returns 0.</summary>
public sealed class DataArray
{
    public const int DefaultSize = 8;

    /// <summary>
    /// Replaced by a larger array when a write needs one, so a reference taken from values earlier
    /// doesn't see writes made after that.
    /// </summary>
    private float[] m_values = new float[DefaultSize];

    /// <summary>The array itself, not a copy.</summary>
    public float[] values => m_values;

    /// <summary>Exact up to 2^24.</summary>
    public void SetInt(int offset, int value) => Write(offset, value);

    public void SetFloat(int offset, float value) => Write(offset, value);
    public void SetVector2(int offset, Vector2 value) => Write(offset, value.x, value.y);
    public void SetVector3(int offset, Vector3 value) => Write(offset, value.x, value.y, value.z);
    public void SetVector4(int offset, Vector4 value) => Write(offset, value.x, value.y, value.z, value.w);

    /// <summary>Truncated.</summary>
    public int GetInt(int offset) => (int)GetFloat(offset);

    public float GetFloat(int offset) => Has(offset, 1) ? m_values[offset] : 0;
    public Vector2 GetVector2(int offset) => Has(offset, 2) ? new(m_values[offset], m_values[offset + 1]) : default;
    public Vector3 GetVector3(int offset) => Has(offset, 3) ? new(m_values[offset], m_values[offset + 1], m_values[offset + 2]) : default;
    public Vector4 GetVector4(int offset) =>
        Has(offset, 4) ? new(m_values[offset], m_values[offset + 1], m_values[offset + 2], m_values[offset + 3]) : default;

    public void Clear() => Array.Clear(m_values);

    /// <summary>
    /// Subtracting from the length can't overflow, as offset + count could. With 8 slots, a Vector3
    /// at 6 fails because 6 &gt; 5, and all of it reads as zero although slots 6 and 7 exist.
    /// </summary>
    private bool Has(int offset, int count) => offset >= 0 && offset <= m_values.Length - count;

    private void Write(int offset, params ReadOnlySpan<float> parts)
    {
        if (offset < 0) return;
        CheckArray(offset + parts.Length);
        parts.CopyTo(m_values.AsSpan(offset));
    }

    private void CheckArray(int count)
    {
        // Grows to exactly the slots needed: a Vector3 at 7 turns 8 slots into 10. Old values are
        // kept and new slots are 0.
        if (count > m_values.Length) Array.Resize(ref m_values, count);
    }
}
