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
}
