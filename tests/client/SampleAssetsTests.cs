using Mirad.Devices;
using Mirad.Engine;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

/// <summary>Whatever people write for the sample world has to be readable: a mistake fails here with its file and line.</summary>
public sealed class SampleAssetsTests : GameTest
{
    [Fact]
    public void Every_file_becomes_an_object_and_every_template_and_scene_can_stand_in_the_world()
    {
        HeadlessDevice.Use();
        BuiltSample.Files.WriteTo(Path.Combine(Folder, "assets"));

        var assets = PackagedResources.LoadAll<EngineObject>("");
        Assert.Contains(assets, asset => asset is Texture2D);
        var templates = assets.OfType<GameObject>().ToList();
        Assert.NotEmpty(templates);
        foreach (var template in templates) EngineObject.Clone(template).SetActive(false);

        foreach (var file in Directory.GetFiles(Path.Combine(Folder, "assets/resources/Scenes"), "*.scene.xml"))
        {
            var name = Path.GetFileName(file).Replace(".scene.xml", "");
            Scenes.Load(name);
            Step(2);
            Assert.True(Scenes.IsLoaded(name));
        }
    }

    [Theory]
    [InlineData("Prefabs/a.tree.xml", "<Node>\n<Buton/></Node>", "resources/Prefabs/a.tree.xml:2: unknown element \"Buton\"")]
    [InlineData("Materials/a.mat.xml", "<Material/>", "resources/Materials/a.mat.xml: a material needs a shader.")]
    [InlineData("Prefabs/a.glb", "hello", "resources/Prefabs/a.glb: ")]
    [InlineData("Textures/a.png", "hello", "resources/Textures/a.png: neither a PNG nor a JPEG picture.")]
    [InlineData("Sounds/a.wav", "hello", "resources/Sounds/a.wav: neither an MP3 nor a WAV sound.")]
    public void A_broken_resource_is_told_at_its_source(string file, string text, string message)
    {
        var built = Path.Combine(Folder, "assets/resources", file);
        Directory.CreateDirectory(Path.GetDirectoryName(built)!);
        File.WriteAllText(built, text);
        Assert.StartsWith(message,
            Assert.Throws<SourceException>(() => TemplateCheck.Check(new SourceFolder(Folder), Path.Combine(Folder, "assets"))).Message);
        Errors.Clear();
    }

    [Fact]
    public void A_row_that_lacks_what_the_servers_need_is_told_with_its_place()
    {
        Directory.CreateDirectory(Folder + "/tables");
        File.WriteAllText(Folder + "/tables/BuffBase.csv", "ID\n1");
        Assert.Equal("tables/BuffBase.csv:2: TimePara has 0 values, and the servers need 1.",
            Assert.Throws<SourceException>(() => ServerSources.Read(new(Path.GetDirectoryName(PanelWorld.Templates)!, Folder))).Message);
    }
}
