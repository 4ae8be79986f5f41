/*
 * Builds one binary glTF file in memory for each call of a public Write method. Such a call
 * creates an instance, adds nodes, meshes and clips to its JSON lists and their numbers to one
 * byte buffer, and lets Finish join the two. The parts refer to each other by position in these
 * lists, so entries are only appended, and bones must become the first nodes for their numbers to
 * serve as node numbers. Mirroring touches positions, normals, rotations and the order of triangle
 * corners, and these have to change together.
 */
using System.Runtime.InteropServices;
using System.Text;
using System.Text.Json.Nodes;
using Mirad.Maths;

namespace Mirad.Sample;

/// <summary>Writes shapes as binary glTF 2.0. Its x axis points the other way, so everything is mirrored.</summary>
public sealed class ModelFile
{
    /// <param name="Place">Position in the rest pose, in model space.</param>
    public sealed record Bone(string Name, int Parent, Vector3 Place);

    /// <summary>A bone's rotations, and its offsets from the rest pose, at regular intervals.</summary>
    public sealed record Track(int Bone, Quaternion[] Turns, Vector3[]? Moves = null);

    /// <param name="Step">Seconds between keys.</param>
    public sealed record Clip(string Name, float Step, IReadOnlyList<Track> Tracks);

    /// <summary>
    /// A JSON node can have only one parent, and Finish hangs these lists into the root, so an
    /// instance serves for a single file.
    /// </summary>
    private readonly JsonArray _nodes = [], _meshes = [], _materials = [], _accessors = [], _views = [], _skins = [], _animations = [];
    private readonly Dictionary<string, int> _materialNumbers = [];
    private readonly DataWriter _bytes = new();

    /// <summary>A model without bones: one mesh for each material.</summary>
    public static byte[] Write(params ReadOnlySpan<(string Material, Shape Shape)> parts)
    {
        var file = new ModelFile();
        foreach (var (material, shape) in parts)
            file._nodes.Add(new JsonObject { ["name"] = material, ["mesh"] = file.Mesh(material, shape, null) });
        // The loop added one node for each part and nothing else, so the numbers from 0 on are the
        // roots.
        return file.Finish([.. Enumerable.Range(0, parts.Length)]);
    }

    /// <summary>A piece of scenery: one mesh, whose second part is what shines. So the game can hide it as a whole.</summary>
    public static byte[] WriteScenery(Shape shape)
    {
        var file = new ModelFile();
        var mesh = file.Mesh("lit", shape.Part(shines: false), null);
        // Added to the mesh that already exists, not as a mesh of its own, so a single node
        // carries both. Without shining parts the second primitive is left out.
        if (shape.HasShine) ((JsonArray)file._meshes[mesh]!["primitives"]!).Add(file.Primitive("glow", shape.Part(shines: true), null));
        file._nodes.Add(new JsonObject { ["name"] = "lit", ["mesh"] = mesh });
        return file.Finish([0]);
    }

    /// <summary>A skinned model. Its skins name their bones, so that they fit any skeleton with the same bones.</summary>
    public static byte[] Write(IReadOnlyList<Bone> bones, IReadOnlyList<(string Name, string Material, Shape Shape)> skins, IReadOnlyList<Clip> clips)
    {
        var file = new ModelFile();
        // Bones come before any other node. Thereby bone i is node i, on which the children, the
        // joints and the targets in Animate rely.
        for (var i = 0; i < bones.Count; i++)
        {
            var node = new JsonObject { ["name"] = bones[i].Name, ["translation"] = Numbers(Mirror(AtRest(bones, i))) };
            var children = Enumerable.Range(0, bones.Count).Where(child => bones[child].Parent == i).ToArray();
            // The format forbids empty arrays, so a bone without children gets no such entry.
            if (children.Length > 0) node["children"] = Numbers(children);
            file._nodes.Add(node);
        }
        var roots = Enumerable.Range(0, bones.Count).Where(i => bones[i].Parent < 0).ToList();
        // One skin serves all the meshes. A bare skeleton, as People.Skeleton writes it, passes no
        // meshes and needs none.
        if (skins.Count > 0)
        {
            file._skins.Add(new JsonObject
            {
                ["joints"] = Numbers(Enumerable.Range(0, bones.Count).ToArray()),
                ["inverseBindMatrices"] = file.Accessor("MAT4", 5126, bones.Count, bones.SelectMany(bone => BindPose(Mirror(bone.Place))).ToArray()),
            });
        }
        foreach (var (name, material, shape) in skins)
        {
            // The count before adding is the number the new node will get: after the three bones
            // of the portal, its meshes are nodes 3, 4 and 5.
            roots.Add(file._nodes.Count);
            file._nodes.Add(new JsonObject { ["name"] = name, ["mesh"] = file.Mesh(material, shape, bones), ["skin"] = 0 });
        }
        foreach (var clip in clips) file.Animate(clip, bones);
        return file.Finish(roots);
    }

    /// <summary>
    /// Nodes are placed relative to their parent, while bones are given in model space. A plain
    /// difference is enough because the rest pose has no rotations: hips at 0.74 and chest at 1.0
    /// give 0.26.
    /// </summary>
    private static Vector3 AtRest(IReadOnlyList<Bone> bones, int bone)
        => bones[bone].Parent < 0 ? bones[bone].Place : bones[bone].Place - bones[bones[bone].Parent].Place;

    private static Vector3 Mirror(Vector3 v) => new(-v.x, v.y, v.z);

    /// <summary>
    /// The inverse of a bone's matrix at rest, column by column. As the bone is only shifted there,
    /// the inverse shifts back by the same amount. The place must already be mirrored.
    /// </summary>
    private static float[] BindPose(Vector3 place) => [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -place.x, -place.y, -place.z, 1];

    /// <summary>The format's colours are linear. Rounded up, since the game cuts off what is left over its 256 steps.</summary>
    private static ushort Linear(byte step)
    {
        // The sRGB curve: steps 0 to 10 lie on its straight part, higher ones on the power. Step 1
        // gives 65535 * 0.00392 / 12.92 = 19.9, which becomes 20.
        var part = step / 255.0;
        return (ushort)Math.Ceiling(65535 * (part <= 0.04045 ? part / 12.92 : Math.Pow((part + 0.055) / 1.055, 2.4)));
    }

    private int Mesh(string material, Shape shape, IReadOnlyList<Bone>? bones)
    {
        _meshes.Add(new JsonObject { ["name"] = material, ["primitives"] = new JsonArray(Primitive(material, shape, bones)) });
        return _meshes.Count - 1;
    }

    /// <summary>
    /// Writes a corner's values under the same index in each attribute, so the triangles can refer
    /// to them by one number. Shape.Normals therefore has to return one normal for each corner, in
    /// the same order.
    /// </summary>
    private JsonObject Primitive(string material, Shape shape, IReadOnlyList<Bone>? bones)
    {
        var corners = shape.Corners;
        var attributes = new JsonObject
        {
            ["POSITION"] = Accessor("VEC3", 5126, corners.Count, corners.SelectMany(corner =>
            {
                var v = Mirror(corner.Place);
                return new[] { v.x, v.y, v.z };
            }).ToArray()),
            ["NORMAL"] = Accessor("VEC3", 5126, corners.Count, shape.Normals().SelectMany(normal =>
            {
                var v = Mirror(normal);
                return new[] { v.x, v.y, v.z };
            }).ToArray()),
            ["COLOR_0"] = Accessor("VEC4", 5123, corners.Count, corners.SelectMany(corner =>
            {
                // Only red, green and blue follow the colour curve. Alpha is merely stretched to
                // 16 bits: 255 * 257 = 65535.
                Color32 c = corner.Color;
                return new[] { Linear(c.r), Linear(c.g), Linear(c.b), (ushort)(c.a * 257) };
            }).ToArray(), normalized: true),
        };
        if (shape.InLightmap is { } place)
        {
            // The format allows no second UV set without a first.
            attributes["TEXCOORD_0"] = Accessor("VEC2", 5126, corners.Count, corners.Select(corner => place(corner.Place))
                .SelectMany(uv => new[] { uv.x, uv.y }).ToArray());
            // Copies the accessor's number, not its data, so both sets read the same bytes. The
            // clone is needed because a JSON node can't hang in two places.
            attributes["TEXCOORD_1"] = attributes["TEXCOORD_0"]!.DeepClone();
        }
        if (bones != null)
        {
            // A corner follows at most two bones, and the other two places the format asks for
            // stay zero. The weights 1 - Share and Share add up to 1. Bone numbers are cast to
            // bytes, so they have to stay below 256.
            attributes["JOINTS_0"] = Accessor("VEC4", 5121, corners.Count,
                corners.SelectMany(corner => new[] { (byte)corner.Bone, (byte)corner.SecondBone, (byte)0, (byte)0 }).ToArray());
            attributes["WEIGHTS_0"] = Accessor("VEC4", 5126, corners.Count,
                corners.SelectMany(corner => new[] { 1 - corner.Share, corner.Share, 0, 0 }).ToArray());
        }
        // Mirroring reverses the winding order, so it is reversed back.
        var indices = new uint[shape.Triangles.Count];
        // Goes by whole triangles, so the number of indices must be a multiple of three. Corners
        // 0, 1, 2 are written as 0, 2, 1.
        for (var i = 0; i < indices.Length; i += 3)
            (indices[i], indices[i + 1], indices[i + 2]) = ((uint)shape.Triangles[i], (uint)shape.Triangles[i + 2], (uint)shape.Triangles[i + 1]);
        return new()
        {
            ["attributes"] = attributes, ["indices"] = Accessor("SCALAR", 5125, indices.Length, indices), ["material"] = Material(material),
        };
    }

    private int Material(string name)
    {
        // Meshes with the same material name share one entry.
        if (_materialNumbers.TryGetValue(name, out var known)) return known;
        _materials.Add(new JsonObject { ["name"] = name });
        return _materialNumbers[name] = _materials.Count - 1;
    }

    private void Animate(Clip clip, IReadOnlyList<Bone> bones)
    {
        JsonArray samplers = [], channels = [];
        // The key times are written once, from the first track, and shared by the others. So a
        // clip needs at least one track, and its tracks need equally many keys, as Moves.Add makes
        // them.
        var keys = clip.Tracks[0].Turns.Length;
        var times = Accessor("SCALAR", 5126, keys, Enumerable.Range(0, keys).Select(key => key * clip.Step).ToArray());
        foreach (var track in clip.Tracks)
        {
            // A mirror along x keeps the rotation about x and reverses those about y and z, hence
            // the two signs.
            Add("rotation", Accessor("VEC4", 5126, track.Turns.Length, track.Turns.SelectMany(q => new[] { q.x, -q.y, -q.z, q.w }).ToArray()));
            if (track.Moves != null)
                Add("translation", Accessor("VEC3", 5126, track.Moves.Length, track.Moves.SelectMany(move =>
                {
                    // An animated translation replaces that of the node instead of adding to it,
                    // so the rest offset from the parent is included before mirroring.
                    var v = Mirror(AtRest(bones, track.Bone) + move);
                    return new[] { v.x, v.y, v.z };
                }).ToArray()));

            void Add(string path, int output)
            {
                // The channel takes the sampler's number from the count, so it must be added
                // before the sampler.
                channels.Add(new JsonObject { ["sampler"] = samplers.Count, ["target"] = new JsonObject { ["node"] = track.Bone, ["path"] = path } });
                samplers.Add(new JsonObject { ["input"] = times, ["output"] = output });
            }
        }
        _animations.Add(new JsonObject { ["name"] = clip.Name, ["samplers"] = samplers, ["channels"] = channels });
    }

    /// <summary>
    /// Appends raw values to the buffer and returns the number by which the JSON refers to them.
    /// The component code must fit T, as 5126 does float, and count is in elements, not single
    /// values: 10 positions are 30 floats.
    /// </summary>
    private int Accessor<T>(string type, int component, int count, T[] values, bool normalized = false) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(values.AsSpan());
        // The offset must be read before the bytes are written. Padding that follows isn't part of
        // the length; it only lets the next view begin at a multiple of four.
        _views.Add(new JsonObject { ["buffer"] = 0, ["byteOffset"] = _bytes.Offset, ["byteLength"] = bytes.Length });
        _bytes.Write(bytes);
        while (_bytes.Offset % 4 != 0) _bytes.Write((byte)0);
        var accessor = new JsonObject { ["bufferView"] = _views.Count - 1, ["componentType"] = component, ["count"] = count, ["type"] = type };
        if (normalized) accessor["normalized"] = true;
        if (component == 5126 && type is "VEC3" or "SCALAR" && values is float[] floats)
        {
            // The format requires minimum and maximum for positions and times.
            var width = type == "VEC3" ? 3 : 1;
            // Values lie one element after another, so the remainder picks the axis: index 4 of a
            // VEC3 is 4 % 3 = 1, the y of the second element. An empty array makes Min throw.
            accessor["min"] = Numbers(Enumerable.Range(0, width).Select(i => floats.Where((_, at) => at % width == i).Min()).ToArray());
            accessor["max"] = Numbers(Enumerable.Range(0, width).Select(i => floats.Where((_, at) => at % width == i).Max()).ToArray());
        }
        _accessors.Add(accessor);
        return _accessors.Count - 1;
    }

    private static JsonArray Numbers(Vector3 v) => new(v.x, v.y, v.z);
    private static JsonArray Numbers<T>(T[] values) => new([.. values.Select(value => (JsonNode?)JsonValue.Create(value))]);

    private byte[] Finish(IReadOnlyList<int> roots)
    {
        var root = new JsonObject
        {
            ["asset"] = new JsonObject { ["version"] = "2.0" }, ["scene"] = 0,
            ["scenes"] = new JsonArray(new JsonObject { ["nodes"] = Numbers(roots.ToArray()) }), ["nodes"] = _nodes,
        };
        foreach (var (name, list) in (ReadOnlySpan<(string, JsonArray)>)
            [("meshes", _meshes), ("materials", _materials), ("skins", _skins), ("animations", _animations), ("accessors", _accessors),
                ("bufferViews", _views)])
        {
            // Empty lists are left out, since the format allows none.
            if (list.Count > 0) root[name] = list;
        }
        var data = _bytes.ToArray();
        if (data.Length > 0) root["buffers"] = new JsonArray(new JsonObject { ["byteLength"] = data.Length });

        var json = Encoding.UTF8.GetBytes(root.ToJsonString());
        // Chunks must end at a multiple of four: 101 bytes of JSON get 3 spaces, 100 get none.
        var padding = (4 - json.Length % 4) % 4;
        var file = new DataWriter();
        file.Write("glTF"u8);
        file.Write(2);
        // The total counts the header of 12 bytes, the 8 bytes before each chunk and the padding.
        // It has to agree with what is written below.
        file.Write(12 + 8 + json.Length + padding + (data.Length > 0 ? 8 + data.Length : 0));
        file.Write(json.Length + padding);
        file.Write("JSON"u8);
        file.Write(json);
        for (var i = 0; i < padding; i++) file.Write((byte)' ');
        if (data.Length > 0)
        {
            // Needs no padding of its own, because Accessor already fills the buffer up to a
            // multiple of four.
            file.Write(data.Length);
            file.Write("BIN\0"u8);
            file.Write(data);
        }
        return file.ToArray();
    }
}
