/*
 * Checks when scenes load, what they replace and where they are found. Scene files come from
 * resources or a bundle, a load is requested, and Step lets it take effect. The assertions then
 * look at the objects that exist and at the scene's state.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

public sealed class SceneTests : AssetTest
{
    [Fact]
    public void A_scene_loads_in_a_later_frame_and_replaces_all_but_kept_trees()
    {
        Resource("Scenes/Null.scene.xml", "<Scene/>");
        Resource("Scenes/town.scene.xml", """<Scene><Node name="House"><Node name="Door"/></Node><Node name="Well"/></Scene>""");
        new GameObject("old");
        var kept = new GameObject("kept");
        var child = new GameObject("child").Transform;
        child.SetParent(kept.Transform);
        // Marking a child keeps its whole tree, so the unmarked root "kept" survives the loads
        // too.
        EngineObject.KeepAcrossLoads(child.GameObject);

        Scenes.Load("town");
        Assert.False(Scenes.IsLoaded("town"));
        Step();
        Assert.True(Scenes.IsLoaded("town"));
        Assert.Equal("town", Scenes.ActiveName);
        Assert.Equal(["House", "Well"], Scenes.Roots("town").Select(root => root.Name));
        Assert.True(GameObject.Find("old") == null && GameObject.Find("kept/child") != null && GameObject.Find("House/Door") != null);

        Scenes.Load("Copys/town", additive: true);
        Step();
        // The additive load leaves the first town in place, so there are two wells.
        Assert.Equal(2, EngineObject.FindAllOfType<GameObject>().Count(thing => thing.Name == "Well"));

        Scenes.Load("Null");
        Step();
        Assert.Equal(["kept", "child"], EngineObject.FindAllOfType<GameObject>().Select(thing => thing.Name));
    }

    [Fact]
    public void Scenes_load_from_open_bundles_and_a_missing_one_is_logged()
    {
        var bundle = Bundle.Open(Pack("hall.bundle", ("Assets/Copys/hall.scene.xml", "<Scene><Node name=\"Pillar\"/></Scene>")))!;
        var operation = Scenes.LoadAsync("Copys/hall");
        Step();
        Assert.True(operation.Done && GameObject.Find("Pillar") != null && Scenes.IsLoaded("hall"));
        // Objects already created from the scene outlive the bundle, even when it closes
        // withObjects.
        bundle.Close(withObjects: true);
        Assert.True(GameObject.Find("Pillar") != null);

        Scenes.Load("hall");
        Step();
        // With the bundle closed "hall" can no longer be found; the failed load logs an error and
        // leaves the current objects alone.
        Assert.True(GameObject.Find("Pillar") != null);
        ExpectError("There is no scene \"hall\"");
    }
}
