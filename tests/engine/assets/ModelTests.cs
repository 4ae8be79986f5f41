/*
 * Builds small glTF models as text, loads them as resources and compares the results with the
 * numbers in the file. WriteModel writes one valid model with a mesh, two bones, a material and a
 * clip; tests pass replacements that turn it into the case they need, then load it and, to play or
 * measure it, clone it. The loader mirrors x, so expected positions have the opposite sign there,
 * turns around z go the other way, and triangles have the opposite order.
 */
using System.Runtime.InteropServices;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class ModelTests : AssetTest
{
    /// <summary>A triangle skinned to two bones; the upper one rotates by 90 degrees around z within a second.</summary>
    /// <param name="changes">Text replacements in the file.</param>
    private void WriteModel(string path, params (string From, string To)[] changes)
    {
        // The sine and the cosine of 45 degrees: a quaternion holds half the angle, so (0, 0,
        // half, half) turns by 90 degrees around z.
        var half = MathF.Sqrt(0.5f);
        // Each row becomes a buffer view, and the accessor of the same number reads it. A new row
        // in between would shift the numbers used in the text below and in the tests that add an
        // accessor 8 at the end.
        float[][] data =
        [
            [0, 0, 0, 1, 0, 0, 0, 1, 0],                                      // 0 positions
            [0, 0, 1, 0, 0, 1],                                               // 1 texture coordinates
            [1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0],                             // 2 weights
            [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -1, -2, -3, 1,               // 3 bind poses
             1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -1, -3, -3, 1],
            [0, 1],                                                           // 4 times
            [0, 0, 0, 1, 0, 0, half, half, 0, 0, 0, 0],                       // 5 rotations, and one more to colour three vertices
        ];
        // Four joint numbers for each vertex, as positions in the skin's joints: the first vertex
        // hangs on the hip (0), the other two on the head (1).
        byte[] bones = [0, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0];
        byte[] corners = [0, 0, 1, 0, 2, 0];
        // The floats come first, so that they start at multiples of four bytes. The lengths below
        // must follow the same order.
        var bytes = data.SelectMany(part => MemoryMarshal.AsBytes(part.AsSpan()).ToArray()).Concat(bones).Concat(corners).ToArray();
        var at = 0;
        var lengths = data.Select(part => part.Length * 4).Append(bones.Length).Append(corners.Length).ToArray();
        // The offset is the sum of the lengths before: 0 for the 36 bytes of positions, then 36
        // for the 24 of texture coordinates, then 60. The lambda changes at, so the sequence may
        // be walked only once.
        var views = string.Join(",", lengths.Select(length => $$"""{"buffer":0,"byteOffset":{{(at += length) - length}},"byteLength":{{length}}}"""));
        // Three dollar signs, because the JSON itself has two closing braces in a row; only triple
        // braces insert a value.
        var text = $$$"""
            {
              "asset": {"version": "2.0"}, "scene": 0, "scenes": [{"nodes": [0, 1]}],
              "nodes": [
                {"name": "figure", "mesh": 0, "skin": 0},
                {"name": "hip", "translation": [1, 2, 3], "children": [2]},
                {"name": "head", "translation": [0, 1, 0]}],
              "meshes": [{"name": "body", "primitives": [
                {"material": 0, "indices": 7, "attributes": {"POSITION": 0, "TEXCOORD_0": 1, "WEIGHTS_0": 2, "JOINTS_0": 6}}]}],
              "materials": [{"name": "skin", "pbrMetallicRoughness": {"baseColorFactor": [1, 0, 0, 1]}}],
              "skins": [{"joints": [1, 2], "inverseBindMatrices": 3}],
              "animations": [{"name": "nod", "samplers": [{"input": 4, "output": 5}],
                "channels": [{"sampler": 0, "target": {"node": 2, "path": "rotation"}}]}],
              "accessors": [
                {"bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3", "min": [0, 0, 0], "max": [1, 1, 0]},
                {"bufferView": 1, "componentType": 5126, "count": 3, "type": "VEC2"},
                {"bufferView": 2, "componentType": 5126, "count": 3, "type": "VEC4"},
                {"bufferView": 3, "componentType": 5126, "count": 2, "type": "MAT4"},
                {"bufferView": 4, "componentType": 5126, "count": 2, "type": "SCALAR", "min": [0], "max": [1]},
                {"bufferView": 5, "componentType": 5126, "count": 2, "type": "VEC4"},
                {"bufferView": 6, "componentType": 5121, "count": 3, "type": "VEC4"},
                {"bufferView": 7, "componentType": 5123, "count": 3, "type": "SCALAR"}],
              "bufferViews": [{{{views}}}],
              "buffers": [{"byteLength": {{{bytes.Length}}}, "uri": "data:application/octet-stream;base64,{{{Convert.ToBase64String(bytes)}}}"}]
            }
            """;
        // Each replacement works on the result of those before and changes every occurrence. One
        // that matches nothing would leave the test with the wrong model, so it fails here.
        foreach (var (from, to) in changes)
        {
            Assert.Contains(from, text);
            text = text.Replace(from, to);
        }
        Resource(path, text);
    }

    [Fact]
    public void A_model_is_loaded_mirrored_with_bones_material_and_clips()
    {
        WriteModel("Models/man.gltf");
        var man = EngineObject.Clone(PackagedResources.Load<GameObject>("Models/man")!);

        var hip = man.Transform.Find("hip")!;
        Assert.True(hip.LocalPosition == new Vector3(-1f, 2f, 3f));
        var body = man.GetInChildren<SkinnedRenderer>()!;
        var mesh = body.SharedMesh!;
        // The file has (1, 0, 0) and the texture coordinates (0, 1): x is negated, and v is
        // counted from the other edge, 1 - 1 = 0. Mirroring turns the triangle over, so its
        // corners are swapped to 0, 2, 1.
        Assert.True(mesh.Vertices[1] == Vector3.Left && mesh.Uv[2] == Vector2.Zero);
        Assert.Equal([0, 2, 1], mesh.Triangles);
        Assert.Equal(["hip", "head"], mesh.BoneNames);
        Assert.Equal([hip, hip.Find("head")], body.Bones);
        Assert.Equal((1, 1f), (mesh.BoneWeights[1].Bone0, mesh.BoneWeights[1].Weight0));
        Assert.True(body.SharedMaterial!.Color == Color.Red);
        // In the rest pose, a vertex keeps its position in the mesh.
        Assert.True((hip.LocalToWorld * mesh.BindPoses[0]).MultiplyPoint(mesh.Vertices[1]) == mesh.Vertices[1]);

        var player = man.Get<ClipPlayer>()!;
        Assert.True(player.IsPlaying("nod"));
        // Time 1 is the last key, the full 90 degrees. Sample poses the bones at once, without a
        // frame.
        player["nod"]!.NormalizedTime = 1f;
        player.Sample();
        // The bone tilts to the left in the file, so it tilts to the right when mirrored.
        Assert.True(hip.Find("head")!.Up == Vector3.Right);
    }

    [Fact]
    public void Bones_that_a_clip_leaves_out_rest_in_it()
    {
        WriteModel("man.gltf", ("[0, 1, 0]", "[0, 1, 0], \"rotation\": [0.6, 0, 0, 0.8]"), ("\"animations\": [", """
            "animations": [{"name": "bow", "samplers": [{"input": 4, "output": 5}],
              "channels": [{"sampler": 0, "target": {"node": 1, "path": "rotation"}}]},
            """));
        var man = EngineObject.Clone(PackagedResources.Load<GameObject>("man")!);
        var head = man.Transform.Find("hip/head")!;
        var (rest, lifted) = (head.LocalRotation, new Vector3(0, 5, 0));
        head.LocalPosition = lifted;
        var player = man.Get<ClipPlayer>()!;
        // The order matters: nod turns the head away from its rest, so that bow, which moves only
        // the hip, has something to put back.
        foreach (var clip in (string[])["nod", "bow"])
        {
            player.Play(clip);
            player[clip]!.NormalizedTime = 1;
            player.Sample();
            Assert.Equal(clip == "bow", head.LocalRotation == rest);
        }
        // No clip moves it, so it stays where the game has put it.
        Assert.Equal(lifted, head.LocalPosition);
    }

    [Fact]
    public void A_models_clip_can_be_loaded_alone_and_shared()
    {
        WriteModel("Clips/nod.gltf");
        var clip = PackagedResources.Load<Clip>("Clips/nod")!;
        Assert.Equal(("nod", 1f), (clip.Name, clip.Length));
        var other = new GameObject("other");
        new GameObject("head").Transform.SetParent(other.Transform);
        var player = other.Add<ClipPlayer>();
        player.AddClip(clip);
        player.Play("nod");
        player["nod"]!.Time = 0.5f;
        player.Sample();
        // Half way to 90 degrees is 45, mirrored -45, which reads as 315. The head is found though
        // there is no hip above it here.
        Assert.Equal(315f, other.Transform.Find("head")!.EulerAngles.z, 0.1f);
    }

    /// <summary>
    /// Each row has the changes, then the lowest and highest corner of the box. Mirrored, the
    /// vertices are (0, 0, 0), (-1, 0, 0) and (0, 1, 0). In the last row the first is added to the
    /// hip at (-1, 2, 3) and the others to the head at (-1, 3, 3), which gives (-1, 2, 3), (-2, 3,
    /// 3) and (-1, 4, 3).
    /// </summary>
    public static TheoryData<(string, string)[], Vector3, Vector3> Boxes() => new()
    {
        { [], new(-1, 0, 0), new(0, 1, 0) },
        { [("\"joints\"", "\"skeleton\": 1, \"joints\"")], new(-1, 0, 0), new(0, 1, 0) },
        { [("\"joints\"", "\"skeleton\": 2, \"joints\"")], new(-1, 0, 0), new(0, 1, 0) },
        // The node's own transform doesn't affect a skinned mesh.
        { [("\"skin\": 0", "\"skin\": 0, \"translation\": [5, 0, 0]")], new(-1, 0, 0), new(0, 1, 0) },
        // Without inverse bind matrices, vertices are relative to their bones.
        { [(", \"inverseBindMatrices\": 3", "")], new(-2, 2, 3), new(-1, 4, 3) },
    };

    [Theory, MemberData(nameof(Boxes))]
    public void The_bounds_of_a_skinned_model_enclose_its_pose((string, string)[] changes, Vector3 min, Vector3 max)
    {
        WriteModel("man.gltf", changes);
        var body = EngineObject.Clone(PackagedResources.Load<GameObject>("man")!).GetInChildren<SkinnedRenderer>()!;
        Assert.True(body.Bounds.Min == min && body.Bounds.Max == max, $"{body.Bounds}");
    }

    [Theory]
    [InlineData("bone", "bone", "bone")]
    [InlineData("", "", "")]
    [InlineData("figure", "hip", "left/head")]
    public void Clips_find_bones_with_missing_or_repeated_names(string figure, string hip, string head)
    {
        WriteModel("man.gltf", ("\"figure\"", $"\"{figure}\""), ("\"hip\"", $"\"{hip}\""), ("\"head\"", $"\"{head}\""));
        var man = EngineObject.Clone(PackagedResources.Load<GameObject>("man")!);
        var player = man.Get<ClipPlayer>()!;
        player["nod"]!.NormalizedTime = 1f;
        player.Sample();
        // Whatever the names, the second joint must turn. The rows give it a name that its parent
        // shares, an empty one, and one with the slash that separates names in a path.
        Assert.True(man.GetInChildren<SkinnedRenderer>()!.Bones[1]!.Up == Vector3.Right);
    }

    [Fact]
    public void Materials_set_culling_and_texture_wrap()
    {
        HeadlessDevice.Use();
        // Resource is called for the folder and the path; the picture then replaces its empty
        // text.
        File.WriteAllBytes(Resource("Pictures/skin one.png", ""), new Texture2D(1, 1).EncodePng());
        // Two folders up from Models/men is the root of the resources, and %20 stands for the
        // space in the file's name.
        WriteModel("Models/men/man.gltf", ("\"name\": \"skin\", \"pbrMetallicRoughness\": {", """
            "name": "skin", "doubleSided": true, "pbrMetallicRoughness": {"baseColorTexture": {"index": 0},
            """), ("\"skins\"", """
            "textures": [{"source": 0, "sampler": 0}], "samplers": [{"wrapS": 33071, "wrapT": 33648}],
            "images": [{"uri": ".././../Pictures/skin%20one.png"}], "skins"
            """));
        var material = PackagedResources.Load<GameObject>("Models/men/man")!.GetInChildren<SkinnedRenderer>(true)!.SharedMaterial!;
        Assert.Equal((float)DrawState.CullNothing, material.GetFloat("_ZCull"));
        Assert.Equal((TextureWrap.Clamp, TextureWrap.Mirror), (material.MainTexture!.WrapU, material.MainTexture.WrapV));
    }

    [Fact]
    public void Linear_colours_become_those_of_the_screen()
    {
        // Accessor 8 reads the rotations again as colours; the second vertex gets (0, 0, 0.7071,
        // 0.7071).
        WriteModel("man.gltf", ("[1, 0, 0, 1]", "[0.1947, 0.0845, 0.0397, 0.5]"), ("\"JOINTS_0\": 6", "\"JOINTS_0\": 6, \"COLOR_0\": 8"),
            ("\"type\": \"SCALAR\"}]", "\"type\": \"SCALAR\"}, {\"bufferView\": 5, \"componentType\": 5126, \"count\": 3, \"type\": \"VEC4\"}]"));
        var body = PackagedResources.Load<GameObject>("man")!.GetInChildren<SkinnedRenderer>(true)!;
        // The colours go through the sRGB curve, alpha doesn't: linear 0.1947 becomes 0x7A, but
        // alpha 0.5 becomes 127, and blue 0.7071 becomes 218 while the same number as alpha gives
        // 180.
        Assert.Equal((new(0x7A, 0x52, 0x38, 127), new(0, 0, 218, 180)), ((Color32)body.SharedMaterial!.Color, body.SharedMesh!.Colors[1]));
    }

    [Theory]
    [InlineData("OPAQUE", false, "Environment/TerrainObject")]
    [InlineData("BLEND", false, "Environment/TerrainObject-Transparent")]
    [InlineData("MASK", false, "Environment/TerrainObject-Cutout")]
    [InlineData("MASK", true, "Character/Character-MapCap")]
    public void Without_bones_alpha_is_seen(string mode, bool hasBones, string shader)
    {
        WriteModel("man.gltf", ("\"name\": \"skin\"", $"\"name\": \"skin\", \"alphaMode\": \"{mode}\", \"alphaCutoff\": 0.25"),
            ("\"mesh\": 0, \"skin\": 0", hasBones ? "\"mesh\": 0, \"skin\": 0" : "\"mesh\": 0"));
        var material = PackagedResources.Load<GameObject>("man")!.GetInChildren<Renderer>(true)!.SharedMaterial!;
        // The file has the cutoff in every row, but it reaches the material only with the cutout
        // shader.
        Assert.Equal(("Carvane/" + shader, shader.EndsWith("-Cutout") ? 0.25f : 0), (material.Shader.Name, material.GetFloat("_Cutoff")));
    }

    [Theory]
    [InlineData("", 0)]
    [InlineData(", \"texCoord\": 1", 1)]
    public void A_material_selects_the_texture_coordinates(string named, float top)
    {
        HeadlessDevice.Use();
        File.WriteAllBytes(Resource("skin.png", ""), new Texture2D(1, 1).EncodePng());
        // The third vertex has the lower edge of the picture in the first set, and the upper edge in the second.
        WriteModel("man.gltf", ("\"name\": \"skin\", \"pbrMetallicRoughness\": {", $$"""
            "name": "skin", "pbrMetallicRoughness": {"baseColorTexture": {"index": 0{{named}}},
            """), ("\"TEXCOORD_0\": 1", "\"TEXCOORD_0\": 1, \"TEXCOORD_1\": 8"),
            ("\"accessors\": [", "\"textures\": [{\"source\": 0}], \"images\": [{\"uri\": \"skin.png\"}], \"accessors\": ["),
            ("\"type\": \"SCALAR\"}]", "\"type\": \"SCALAR\"}, {\"bufferView\": 0, \"componentType\": 5126, \"count\": 3, \"type\": \"VEC2\"}]"));
        // The second set reads the positions two at a time, (0, 0), (0, 1), (0, 0), so the third
        // vertex has v = 0 there and 1 in the first set; loading turns these into 1 and 0.
        Assert.Equal(top, PackagedResources.Load<GameObject>("man")!.GetInChildren<SkinnedRenderer>(true)!.SharedMesh!.Uv[2].y);
    }

    [Theory]
    [InlineData("\"skins\"", "\"images\": [{\"uri\": \"furs/skin.png\"}], \"skins\"", "has no furs/skin.png")]
    [InlineData("[0, 1, 0]", "[0, 1, 0], \"children\": [1]", "man.gltf: node 1 (hip) is its own ancestor")]
    [InlineData("\"scene\": 0", "\"scene\": 0, \"extensionsRequired\": [\"KHR_draco_mesh_compression\"]",
        "man.gltf: KHR_draco_mesh_compression is not supported")]
    public void Invalid_models_are_refused_with_the_reason(string from, string to, string reason)
    {
        WriteModel("man.gltf", (from, to));
        Assert.Null(PackagedResources.Load<GameObject>("man"));
        ExpectError(reason);
        // The clip is asked for as well, as the reason must be given again and not only at the
        // first attempt.
        Assert.Null(PackagedResources.Load<Clip>("man"));
        ExpectError(reason);
    }

    [Fact]
    public void The_error_for_a_corrupt_model_names_the_file()
    {
        Resource("bad.glb", "this is no model");
        Assert.Null(PackagedResources.Load<GameObject>("bad"));
        ExpectError("bad.glb");
    }
}
