namespace Mirad.Engine;

/// <summary>The bones of a vertex, up to four, and their weights, which add up to 1.</summary>
public struct BoneWeight
{
    public byte Bone0, Bone1, Bone2, Bone3;
    public float Weight0, Weight1, Weight2, Weight3;
}

/// <summary>
/// A triangle mesh with clockwise front faces. The arrays aren't copied: assign them again after a change, or call
/// <see cref="Changed"/>.
/// </summary>
public sealed class Mesh : EngineObject
{
    private readonly List<int[]> _parts = [];
    private Vector3[] _vertices = [];
    private Vector3[] _normals = [];
    private Vector2[] _uv = [];
    private Vector2[] _uv2 = [];
    private Color32[] _colors = [];
    private BoneWeight[] _boneWeights = [];

    public Vector3[] Vertices { get => _vertices; set => SetArray(out _vertices, value); }

    /// <summary>Empty, or one entry per vertex. The same holds for all arrays below.</summary>
    public Vector3[] Normals { get => _normals; set => SetArray(out _normals, value); }

    public Vector2[] Uv { get => _uv; set => SetArray(out _uv, value); }

    /// <summary>For lightmaps.</summary>
    public Vector2[] Uv2 { get => _uv2; set => SetArray(out _uv2, value); }

    public Color32[] Colors { get => _colors; set => SetArray(out _colors, value); }

    public BoneWeight[] BoneWeights { get => _boneWeights; set => SetArray(out _boneWeights, value); }

    /// <summary>Per bone, the matrix from mesh space to bone space in the rest pose.</summary>
    public Matrix4x4[] BindPoses { get; set; } = [];

    /// <summary>The bones that the weights refer to, by name, so that the mesh can be attached to any skeleton that has them.</summary>
    public string[] BoneNames { get; set; } = [];

    /// <summary>Three vertex indices per triangle. For a mesh with several parts, those of the first.</summary>
    public int[] Triangles
    {
        get => _parts.Count == 0 ? [] : _parts[0];
        set => SetTriangles(value, 0);
    }

    /// <summary>Each part is drawn with the renderer's material of the same index.</summary>
    public int PartCount => _parts.Count;

    public Bounds Bounds { get; set; }

    /// <summary>Set it for meshes that change often; the device then uses memory that is cheap to write.</summary>
    public bool Dynamic { get; set; }

    internal int Version { get; private set; } = 1;

    internal IDisposable? DeviceData { get; set; }

    public int[] GetTriangles(int part) => _parts[part];

    public void SetTriangles(int[] triangles, int part)
    {
        while (_parts.Count <= part) _parts.Add([]);
        _parts[part] = triangles;
        Version++;
    }

    public void Changed() => Version++;

    public void Clear()
    {
        _parts.Clear();
        _vertices = _normals = [];
        _uv = _uv2 = [];
        _colors = [];
        _boneWeights = [];
        Version++;
    }

    public void RecalculateBounds()
    {
        if (_vertices.Length == 0)
        {
            Bounds = default;
            return;
        }
        Vector3 min = _vertices[0], max = min;
        foreach (var vertex in _vertices)
        {
            min = Vector3.Min(min, vertex);
            max = Vector3.Max(max, vertex);
        }
        Bounds = new Bounds((min + max) * 0.5f, max - min);
    }

    /// <summary>Computes smooth normals: the area-weighted mean of the triangles at each vertex.</summary>
    public void RecalculateNormals()
    {
        var normals = new Vector3[_vertices.Length];
        foreach (var part in _parts)
            for (var i = 0; i + 2 < part.Length; i += 3)
            {
                Vector3 a = _vertices[part[i]], b = _vertices[part[i + 1]], c = _vertices[part[i + 2]];
                var normal = Vector3.Cross(b - a, c - a);
                normals[part[i]] += normal;
                normals[part[i + 1]] += normal;
                normals[part[i + 2]] += normal;
            }
        for (var i = 0; i < normals.Length; i++) normals[i] = normals[i].Normalized;
        Normals = normals;
    }

    protected override EngineObject Copy()
    {
        var copy = new Mesh
        {
            Name = Name, Vertices = [.. Vertices], Normals = [.. Normals], Uv = [.. Uv], Uv2 = [.. Uv2], Colors = [.. Colors],
            BoneWeights = [.. BoneWeights], BindPoses = BindPoses, BoneNames = BoneNames, Bounds = Bounds, Dynamic = Dynamic,
        };
        for (var i = 0; i < _parts.Count; i++) copy.SetTriangles([.. _parts[i]], i);
        return copy;
    }

    protected override void OnReleased() => DeviceData?.Dispose();

    private void SetArray<T>(out T[] field, T[] value)
    {
        field = value;
        Version++;
    }
}
