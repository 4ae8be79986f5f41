/*
 * Keeps vectors, textures and matrices in three separate stores, each a pair of parallel arrays
 * and a count: ids[i] names values[i], and only entries below the count are valid. Floats and
 * colours are stored as vectors. Setting a value goes through Slot, which finds or appends its
 * entry, and the TryGet methods search the same arrays. One id can be in several stores at once.
 */
namespace Mirad.Engine;

/// <summary>
/// Named shader values. There are so few that a linear search beats a dictionary, and nothing is allocated once every
/// name was set.
/// </summary>
public sealed class PropertyBlock
{
    private Vector4[] _values = [];
    private int[] _valueIds = [];
    private int _valueCount;
    private Texture?[] _textures = [];
    private int[] _textureIds = [];
    private int _textureCount;
    private Matrix4x4[] _matrices = [];
    private int[] _matrixIds = [];
    private int _matrixCount;

    public bool IsEmpty => _valueCount + _textureCount + _matrixCount == 0;

    public void Clear()
    {
        // Textures are references, so they are cleared to let go of them; for the other stores,
        // resetting the count is enough. The arrays stay for reuse.
        Array.Clear(_textures, 0, _textureCount);
        _valueCount = _textureCount = _matrixCount = 0;
    }

    public bool Has(int id) => TryGet(id, out _) || TryGetTexture(id, out _) || TryGetMatrix(id, out _);

    public void Set(int id, float value) => Set(id, new Vector4(value, 0, 0, 0));

    public void Set(int id, Color value) => Set(id, new Vector4(value.r, value.g, value.b, value.a));

    public void Set(int id, Vector4 value) => Slot(id, ref _valueIds, ref _values, ref _valueCount) = value;

    public void Set(int id, Matrix4x4 value) => Slot(id, ref _matrixIds, ref _matrices, ref _matrixCount) = value;

    public void Set(int id, Texture? value) => Slot(id, ref _textureIds, ref _textures, ref _textureCount) = value;

    public void Set(string name, float value) => Set(Shader.PropertyId(name), value);

    public void Set(string name, Color value) => Set(Shader.PropertyId(name), value);

    public void Set(string name, Vector4 value) => Set(Shader.PropertyId(name), value);

    public void Set(string name, Matrix4x4 value) => Set(Shader.PropertyId(name), value);

    public void Set(string name, Texture? value) => Set(Shader.PropertyId(name), value);

    public bool TryGet(int id, out Vector4 value)
    {
        // The search must stop at the count: unused entries hold 0 or old ids, and 0 is a valid
        // property id.
        var at = _valueIds.AsSpan(0, _valueCount).IndexOf(id);
        value = at < 0 ? default : _values[at];
        return at >= 0;
    }

    /// <summary>True with null if the texture was set to null.</summary>
    public bool TryGetTexture(int id, out Texture? value)
    {
        var at = _textureIds.AsSpan(0, _textureCount).IndexOf(id);
        value = at < 0 ? null : _textures[at];
        return at >= 0;
    }

    public bool TryGetMatrix(int id, out Matrix4x4 value)
    {
        var at = _matrixIds.AsSpan(0, _matrixCount).IndexOf(id);
        value = at < 0 ? default : _matrices[at];
        return at >= 0;
    }

    /// <summary>Replaces all values with those of another block.</summary>
    public void CopyFrom(PropertyBlock other)
    {
        // Clearing first drops names that the other block lacks. The other has to be a different
        // block, since it is read after this one is emptied.
        Clear();
        Add(other);
    }

    /// <summary>Copies the other block's values over this one's.</summary>
    public void Add(PropertyBlock other)
    {
        for (var i = 0; i < other._valueCount; i++) Set(other._valueIds[i], other._values[i]);
        for (var i = 0; i < other._textureCount; i++) Set(other._textureIds[i], other._textures[i]);
        for (var i = 0; i < other._matrixCount; i++) Set(other._matrixIds[i], other._matrices[i]);
    }

    /// <summary>
    /// The caller must assign the returned reference at once: a new entry still holds an old or
    /// zero value, and a later call may replace the array.
    /// </summary>
    private static ref T Slot<T>(int id, ref int[] ids, ref T[] values, ref int count)
    {
        var at = ids.AsSpan(0, count).IndexOf(id);
        if (at >= 0) return ref values[at];
        if (count == ids.Length)
        {
            // Capacity goes 0, 4, 8, 16. The values take the length of the resized ids, so that
            // one check covers both arrays.
            Array.Resize(ref ids, Math.Max(4, count * 2));
            Array.Resize(ref values, ids.Length);
        }
        ids[count] = id;
        return ref values[count++];
    }
}
