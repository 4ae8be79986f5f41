/*
 * Turns a parsed glTF model into a tree of objects that belongs to no scene. Build first creates a
 * transform for each node, then adds meshes and renderers, and last the clips, which need the
 * finished tree for the rest pose of its bones. Meshes, materials and textures are cached by what
 * they are made from, so that nodes share them. Names come from ModelNodes for both transforms and
 * clips, which is how a clip's paths lead to the right objects.
 */
using SharpGLTF.Schema2;

namespace Mirad.Engine;

/// <summary>Builds the template of a model file.</summary>
internal sealed class ModelBuilder(AssetFile file, ModelRoot model)
{
    private readonly ModelNodes _nodes = new(file, model);
    private readonly Dictionary<Node, Transform> _transforms = [];
    /// <summary>
    /// The skin is part of the key because bone weights, names and bind poses are stored in the
    /// mesh; -1 stands for no skin.
    /// </summary>
    private readonly Dictionary<(int Mesh, int Skin), Mesh> _meshes = [];
    private readonly Dictionary<(int Material, bool Skinned), Material> _materials = [];
    /// <summary>
    /// Wrapping is set on the texture, so an image used with two wrap modes becomes two textures. A
    /// null is an image that couldn't be read.
    /// </summary>
    private readonly Dictionary<(int Image, TextureWrap U, TextureWrap V), Texture2D?> _textures = [];

    public GameObject Build()
    {
        var root = new GameObject(file.Name, scene: null);
        foreach (var node in _nodes.Roots) AddNode(node, root.Transform);
        // Bones may be anywhere in the tree, so skins are added once all transforms exist.
        foreach (var (node, transform) in _transforms)
            if (node.Mesh != null) AddMesh(node, transform.GameObject);
        if (model.LogicalAnimations.Count > 0) AddClips(root);
        return root;
    }

    private void AddNode(Node node, Transform parent)
    {
        var transform = new GameObject(_nodes.NameOf(node), scene: null).Transform;
        transform.SetParent(parent, false);
        // A node may have a matrix instead of separate values, so it is split into translation,
        // rotation and scale.
        var local = node.LocalTransform.GetDecomposed();
        transform.SetLocal(ModelSpace.Vector(local.Translation), ModelSpace.Rotation(local.Rotation), ModelSpace.Scale(local.Scale));
        _transforms[node] = transform;
        foreach (var child in node.VisualChildren) AddNode(child, transform);
    }

    private void AddMesh(Node node, GameObject item)
    {
        var mesh = MeshOf(node.Mesh, node.Skin);
        // One material per primitive, in the order in which MeshOf numbers the submeshes.
        var materials = node.Mesh.Primitives.Select(part => MaterialOf(part.Material, node.Skin != null)).ToArray();
        if (node.Skin is not { } skin)
        {
            item.Add<MeshFilter>().SharedMesh = mesh;
            item.Add<MeshRenderer>().SharedMaterials = materials;
            return;
        }
        var renderer = item.Add<SkinnedRenderer>();
        renderer.SharedMesh = mesh;
        renderer.SharedMaterials = materials;
        // A joint outside of the scene gives a null instead of being left out, because the
        // vertices refer to bones by their position in this list.
        renderer.Bones = [.. skin.Joints.Select(joint => _transforms.GetValueOrDefault(joint))];
        // The skeleton root is optional and may lie outside of the scene; the object itself then
        // takes its place.
        renderer.RootBone = skin.Skeleton is { } top && _transforms.TryGetValue(top, out var transform) ? transform : item.Transform;
        renderer.FitBounds();
    }

    private Mesh MeshOf(SharpGLTF.Schema2.Mesh source, Skin? skin)
    {
        var key = (source.LogicalIndex, skin?.LogicalIndex ?? -1);
        if (_meshes.TryGetValue(key, out var known)) return known;
        // All primitives go into one set of vertex arrays, so their sizes are added up first.
        var count = source.Primitives.Sum(part => part.GetVertexAccessor("POSITION")?.Count ?? 0);
        var mesh = new Mesh
        {
            Name = source.Name ?? file.Name,
            Vertices = new Vector3[count],
            Normals = new Vector3[count],
            Uv = new Vector2[count],
        };
        if (source.Primitives.Any(part => part.GetVertexAccessor("TEXCOORD_1") != null)) mesh.Uv2 = new Vector2[count];
        // Optional channels exist if at least one primitive has them. Vertices of the others stay
        // white here, and zero in Uv2.
        if (source.Primitives.Any(part => part.GetVertexAccessor("COLOR_0") != null))
            mesh.Colors = Enumerable.Repeat(new Color32(255, 255, 255), count).ToArray();
        if (skin != null)
        {
            // Bone indices are stored as bytes, which can't go beyond 255.
            if (skin.JointsCount > 256)
                throw new AssetException($"{file.Place}: the skin of {mesh.Name} has {skin.JointsCount} bones; the limit is 256.");
            mesh.BoneWeights = new BoneWeight[count];
            mesh.BoneNames = [.. skin.Joints.Select(_nodes.NameOf)];
            // In glTF, a skin without inverse bind matrices uses the identity for every joint.
            mesh.BindPoses = skin.InverseBindMatrices is { Count: > 0 } poses
                ? [.. poses.Select(m => ModelSpace.Matrix(m))]
                : [.. Enumerable.Repeat(Matrix4x4.Identity, skin.JointsCount)];
        }
        // first is where the vertices of the current primitive begin. With primitives of 24 and 8
        // vertices, the second becomes submesh 1 and its index 3 becomes 27.
        var (first, number) = (0, 0);
        var hasNormals = true;
        foreach (var part in source.Primitives)
        {
            hasNormals &= part.GetVertexAccessor("NORMAL") != null;
            mesh.SetTriangles(Triangles(part, first), number++);
            first += CopyVertices(part, mesh, first);
        }
        // One primitive without normals is enough to have them recalculated for the mesh. This has
        // to wait until all vertices and triangles are in place.
        if (!hasNormals) mesh.RecalculateNormals();
        mesh.RecalculateBounds();
        return _meshes[key] = mesh;
    }

    private static int[] Triangles(MeshPrimitive part, int first)
    {
        var corners = new List<int>();
        // Mirroring x has reversed the winding order.
        foreach (var (a, b, c) in part.GetTriangleIndices())
            corners.AddRange([first + a, first + c, first + b]);
        return [.. corners];
    }

    private static int CopyVertices(MeshPrimitive part, Mesh mesh, int first)
    {
        var positions = part.GetVertexAccessor("POSITION").AsVector3Array();
        var normals = part.GetVertexAccessor("NORMAL")?.AsVector3Array();
        // The first set of coordinates is the one that the base colour texture asks for. If that
        // is 1, Uv and Uv2 both hold TEXCOORD_1.
        var uv = part.GetVertexAccessor($"TEXCOORD_{part.Material?.FindChannel("BaseColor")?.TextureCoordinate ?? 0}")?.AsVector2Array();
        var uv2 = part.GetVertexAccessor("TEXCOORD_1")?.AsVector2Array();
        var colors = part.GetVertexAccessor("COLOR_0")?.AsColorArray();
        var joints = part.GetVertexAccessor("JOINTS_0")?.AsVector4Array();
        var weights = part.GetVertexAccessor("WEIGHTS_0")?.AsVector4Array();
        for (var i = 0; i < positions.Count; i++)
        {
            var at = first + i;
            mesh.Vertices[at] = ModelSpace.Vector(positions[i]);
            if (normals != null) mesh.Normals[at] = ModelSpace.Vector(normals[i]);
            // glTF texture coordinates start at the top, ours at the bottom.
            if (uv != null) mesh.Uv[at] = new(uv[i].X, 1f - uv[i].Y);
            if (uv2 != null) mesh.Uv2[at] = new(uv2[i].X, 1f - uv2[i].Y);
            if (colors != null) mesh.Colors[at] = ModelSpace.Color(colors[i]);
            // A node without a skin may use a mesh that has joints; there are no BoneWeights to
            // fill then.
            if (joints != null && weights != null && mesh.BoneWeights.Length > 0)
                mesh.BoneWeights[at] = Weights(joints[i], weights[i]);
        }
        return positions.Count;
    }

    private static BoneWeight Weights(System.Numerics.Vector4 bones, System.Numerics.Vector4 weights)
    {
        // Scales the weights to a sum of 1: (2, 1, 1, 0) becomes (0.5, 0.25, 0.25, 0). If all are
        // zero they stay so, as dividing would give NaN.
        var sum = weights.X + weights.Y + weights.Z + weights.W;
        if (sum > 0f) weights /= sum;
        return new()
        {
            Bone0 = (byte)bones.X, Bone1 = (byte)bones.Y, Bone2 = (byte)bones.Z, Bone3 = (byte)bones.W,
            Weight0 = weights.X, Weight1 = weights.Y, Weight2 = weights.Z, Weight3 = weights.W,
        };
    }

    /// <summary>A material file of the same name overrides the model's material.</summary>
    private Material MaterialOf(SharpGLTF.Schema2.Material? source, bool skinned)
    {
        // Skinned and other meshes need different shaders, so a material used by both is made
        // twice. Primitives without a material share the index -1.
        var key = (source?.LogicalIndex ?? -1, skinned);
        if (_materials.TryGetValue(key, out var known)) return known;
        // The written material is used as it is; nothing of the model's colour, texture or cutoff
        // is added to it.
        if (source?.Name is { Length: > 0 } name && AssetSearch.Find(file.Store, $"Materials/{name}", typeof(Material)) is Material written)
            return _materials[key] = written;
        // Being skinned comes first: such a material gets the character shader whatever its alpha
        // mode, and therefore no cutoff below.
        var shader = skinned ? "Carvane/Character/Character-MapCap"
            : source?.Alpha == AlphaMode.BLEND ? "Carvane/Environment/TerrainObject-Transparent"
            : source?.Alpha == AlphaMode.MASK ? "Carvane/Environment/TerrainObject-Cutout"
            : "Carvane/Environment/TerrainObject";
        var material = new Material(Shader.Find(shader)!) { Name = source?.Name ?? file.Name };
        if (source?.Alpha == AlphaMode.MASK && !skinned) material.Set("_Cutoff", source.AlphaCutoff);
        if (source?.DoubleSided == true) material.Set("_ZCull", DrawState.CullNothing);
        if (source?.FindChannel("BaseColor") is { } channel)
        {
            material.Color = ModelSpace.Color(channel.Color);
            if (channel.Texture is { PrimaryImage: { } image } texture)
                material.MainTexture = TextureOf(image, WrapOf(texture.Sampler?.WrapS), WrapOf(texture.Sampler?.WrapT));
        }
        return _materials[key] = material;
    }

    /// <summary>
    /// Without a sampler the mode is null and the texture repeats, which is also glTF's default.
    /// </summary>
    private static TextureWrap WrapOf(TextureWrapMode? mode) => mode switch
    {
        TextureWrapMode.CLAMP_TO_EDGE => TextureWrap.Clamp,
        TextureWrapMode.MIRRORED_REPEAT => TextureWrap.Mirror,
        _ => TextureWrap.Repeat,
    };

    private Texture2D? TextureOf(SharpGLTF.Schema2.Image image, TextureWrap wrapU, TextureWrap wrapV)
    {
        if (_textures.TryGetValue((image.LogicalIndex, wrapU, wrapV), out var known)) return known;
        var texture = Texture2D.FromImage(image.Content.Content.Span, image.Name ?? file.Name, out var problem);
        if (texture == null)
            Log.Error($"{file.Place}: image {image.LogicalIndex} is {problem}.");
        else
            (texture.WrapU, texture.WrapV) = (wrapU, wrapV);
        // A failure is stored as well, so it is logged once for each pair of wrap modes and the
        // material goes without a texture.
        return _textures[(image.LogicalIndex, wrapU, wrapV)] = texture;
    }

    private void AddClips(GameObject root)
    {
        var clips = model.LogicalAnimations.Select(animation => ModelClips.Read(animation, _nodes)).ToList();
        AddRests(clips, root.Transform);
        var player = root.Add<ClipPlayer>();
        foreach (var clip in clips) player.AddClip(clip);
        // Build calls this only if there are animations, so there is a first clip to fall back on.
        player.DefaultClip = player.GetClip("idle") ?? player.Clips[0];
    }

    // Many programs write no keys for a bone that rests in a clip. Without any, it would keep its pose from the previous clip.
    private static void AddRests(List<Clip> clips, Transform root)
    {
        // Collects, for each path that any clip moves, a single key at time 0 with the bone's pose
        // in the file, but only for the channels that some clip animates. If one clip turns Hips
        // and another shifts it, the first gets a constant position and the second a constant
        // rotation.
        var rests = clips.SelectMany(clip => clip.Moves).ToLookup(track => track.Path).Select(tracks =>
        {
            // Paths were made from the same names as the transforms, and nodes outside of the
            // scene have no track, so the bone exists.
            var bone = root.Find(tracks.Key)!;
            return new MoveTrack(tracks.Key,
                tracks.Any(track => track.Position != null) ? new([0], [bone.LocalPosition], KeyBlend.Step) : null,
                tracks.Any(track => track.Rotation != null) ? new([0], [bone.LocalRotation], KeyBlend.Step) : null,
                tracks.Any(track => track.Scale != null) ? new([0], [bone.LocalScale], KeyBlend.Step) : null);
        }).ToList();
        foreach (var clip in clips)
        {
            // Must be read before Clear. Paths are unique within a clip, since ModelClips makes
            // one track per node and ModelNodes gives each node its own path.
            var own = clip.Moves.ToDictionary(track => track.Path);
            clip.Moves.Clear();
            // The clip's own keys win channel by channel. Rest tracks and keys are shared between
            // clips, so they must not be changed in place later.
            clip.Moves.AddRange(rests.Select(rest => own.GetValueOrDefault(rest.Path) is { } track
                ? new(rest.Path, track.Position ?? rest.Position, track.Rotation ?? rest.Rotation, track.Scale ?? rest.Scale)
                : rest));
        }
    }
}
