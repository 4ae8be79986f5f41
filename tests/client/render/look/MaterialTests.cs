/*
 * Checks how effects such as flashes, rage, fading and dissolving swap the materials of a loaded
 * model, and how MaterialManager counts, pools and restores materials. The constructor writes a
 * wolf prefab with two renderers, their materials and the table rows that lead to them, then loads
 * one monster. The effect tests change that wolf, step its time with UpdateSkinEffect where time
 * matters, and read the outcome from its first renderer. The remaining tests work on the shared
 * MaterialManager.Instance directly, so there the order of Load, Get, Free and Release calls is
 * what is being tested.
 */
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

public sealed class MaterialTests : SceneTest
{
    private const string Figure = "Carvane/Character/Character-MapCap";

    private readonly Monster _wolf;

    public MaterialTests()
    {
        Write("resources/Prefabs/PlaceHolder/PlaceHolder_Character.tree.xml", "<Node name=\"Body\"/>");
        Write("resources/Prefabs/Wolf.tree.xml", """
            <Node>
              <SkinnedRenderer name="skin" material="Materials/wolfskin"/>
              <SkinnedRenderer name="light" material="Materials/wolflight"/>
            </Node>
            """);
        Write("resources/Materials/wolfskin.mat.xml", $"<Material shader=\"{Figure}\"/>");
        Write("resources/Materials/wolflight.mat.xml", "<Material shader=\"Carvane/VFX/VFX-Base\"/>");
        // Comes after the files are written and before the monster is loaded, so that the wolf's
        // prefab and materials can be found.
        PackagedResources.Refresh();
        Table("MonsterBase", """
            ID,Name,Model,ModelScal,SpeedRadius,MonsterType
            31,wolf,1,1,300,4
            """);
        Table("Model", """
            ID,Name,Model,ModelLow
            1,wolf,Wolf,Wolf
            """);
        Enter(Field, 2, 2);
        // Data id 31 picks the MonsterBase row, whose model 1 picks the Model row that names the
        // Wolf prefab.
        _wolf = Scene.LoadMonster(new CharacterUtils.MonsterInitInfo
        {
            m_id = CharacterUtils.GenerateCode(1, ObjectType.Monster), m_dataId = 31,
            m_x = 4, m_z = 2, m_hp = 10, m_maxHP = 10
        })!;
        // The model has to be there before a test starts, because Body and Shown don't check for
        // null.
        Play(40);
    }

    private MaterialRender Body => _wolf.GetMateiralRender(EquipmentType.Clothing)!;
    /// <summary>
    /// Read afresh on each use, so a test that compares materials has to keep the earlier one in a
    /// local first.
    /// </summary>
    private Material Shown => Body.Renderers[0]!.SharedMaterial!;

    /// <summary>
    /// Reads the renderer's property block and not its material. A property that isn't set gives a
    /// zero vector, which is how a test sees that an effect has cleaned up.
    /// </summary>
    private Vector4 Value(string property)
    {
        var values = new PropertyBlock();
        Body.Renderers[0]!.GetProperties(values);
        return values.TryGet(Shader.PropertyId(property), out var value) ? value : default;
    }

    [Fact]
    public void A_title_swells_every_second()
    {
        var title = new GameObject("title").Add<Image>();
        // The curve rises from 0 to 1 in one second. The first reading is at 0.3 s, ten steps of
        // 0.1 s lead to 1.3 s, which is the same point of the next swell, and 0.4 s more lead to
        // 0.7 of it, where the size must differ.
        GameConfigManager.Instance.AchiTitleAlpha = new([new CurveKey(0, 0), new CurveKey(1, 1)]);
        Assert.NotNull(MaterialManager.Instance.GetUISpriteEffect(title, 1));
        MaterialManager.Instance.UpdateEffect(0.3f);
        var first = MaterialManager.GlobalAchiTitleScaleParams;
        for (var i = 0; i < 10; i++) MaterialManager.Instance.UpdateEffect(0.1f);
        Assert.Equal(0, Vector2.Distance(first, MaterialManager.GlobalAchiTitleScaleParams), 0.01f);
        MaterialManager.Instance.UpdateEffect(0.4f);
        Assert.NotEqual(0, Vector2.Distance(first, MaterialManager.GlobalAchiTitleScaleParams), 0.01f);
    }

    [Fact]
    public void A_hit_flashes_for_its_time_and_leaves_the_own_material()
    {
        var own = Shown;
        // Without a third number there is no flash, and the renderer keeps its own material.
        _wolf.Blink([0.3f, 2]);
        _wolf.UpdateSkinEffect(0.1f);
        Assert.Same(own, Shown);

        _wolf.Blink([0.3f, 2, 0.5f]);
        _wolf.UpdateSkinEffect(0.1f);
        Assert.True(Shown.IsKeywordEnabled("USE_RIMLIGHT"));
        Assert.Equal(2f, Value("_RimLightPower").x);
        Assert.InRange(Value("_RimLightIntensity").x, 0.5f, 1);
        // Together with the step before, 0.35 s have passed, which is more than the 0.3 s of the
        // flash. Both the material and the property block must be back.
        _wolf.UpdateSkinEffect(0.25f);
        Assert.Same(own, Shown);
        Assert.Equal(default, Value("_RimLightPower"));
    }

    [Fact]
    public void Rage_keeps_its_look_until_it_ends()
    {
        _wolf.EnableMixRimColor(true);
        _wolf.SetTransparency(0.5f);
        // The flash lasts 0.1 s and is over after the step of 0.2 s. Its end must not remove the
        // rage colour, and the transparency asked for meanwhile must not show yet, so alpha is
        // still 1.
        _wolf.Blink([0.1f, 1, 1]);
        _wolf.UpdateSkinEffect(0.2f);
        Assert.Equal((true, 1f, 1f), (Shown.IsKeywordEnabled("USE_MIX_COLOR"), Value("_MixColor").x, Shown.Color.a));

        // The transparency of 0.5 was remembered during the rage and takes effect now.
        _wolf.EnableMixRimColor(false);
        Assert.Equal((0.5f, true, 3010), (Shown.Color.a, Shown.IsKeywordEnabled("USE_ALPHA"), Shown.RenderQueue));
        _wolf.EnableMixRimColor(true);
        // Full opacity set during the rage replaces the remembered 0.5, so nothing is left to
        // apply when it ends.
        _wolf.SetTransparency(1);
        _wolf.EnableMixRimColor(false);
        Assert.Equal((1f, false), (Shown.Color.a, Shown.IsKeywordEnabled("USE_ALPHA")));
        _wolf.Blink([0.3f, 1, 1]);
        _wolf.UpdateSkinEffect(0.1f);
        Assert.True(Shown.IsKeywordEnabled("USE_RIMLIGHT"));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(4000, 0.4f)]
    [InlineData(10000, 1)]
    public void A_buff_makes_its_holder_faint_or_unseen(int share, float alpha)
    {
        // The share counts in ten-thousandths: 4000 gives an alpha of 0.4, and 0 makes the holder
        // invisible.
        Table("BuffBase", $"ID,BuffType,groupID,TimePara,BodyScale,Transparency\n1,0 0 0,1,60000 60000 1 1,10000,{share}");
        BuffManager.Instance.AddLocalBuff(_wolf.code, _wolf.code, 1);
        Assert.Equal(alpha, Shown.Color.a);
        BuffManager.Instance.DeleteLocalBuff(_wolf.code, 1);
        Assert.Equal(1, Shown.Color.a);
    }

    [Fact]
    public void A_body_dissolves_and_no_flash_brings_it_back()
    {
        _wolf.EnableDissolve(true, "", Color.Red, Color.White, 1, 0.1f, 0, 0.4f);
        // This flash runs out within the next step. Going back to the own material at that point
        // would undo the dissolve.
        _wolf.Blink([0.1f, 1, 1]);
        _wolf.UpdateSkinEffect(0.2f);
        Assert.True(Shown.IsKeywordEnabled("USE_DISSOLVE"));
        Assert.Equal(0.4f, Value("_DissolvePercent").x);
        _wolf.EnableDissolve(false, "", default, default, 0, 0, 0, 0);
        Assert.False(Shown.IsKeywordEnabled("USE_DISSOLVE"));
    }

    [Fact]
    public void A_model_goes_back_to_its_pool_as_it_was()
    {
        var (skin, light) = (Body.Renderers[0]!, Body.Renderers[1]!);
        var (own, glow) = (skin.SharedMaterial, light.SharedMaterial!);
        // Solid things are drawn first, or they would hide the light.
        Assert.Equal((RenderQuequeConfig.RemotePlayer, 3000), (own!.RenderQueue, glow.RenderQueue));
        // Lightning.
        _wolf.SetAmbientLightIntensity(3);
        _wolf.SetTransparency(0.5f);
        // Follows two changes on purpose: both renderers must get their first materials back, and
        // the ambient intensity of 3 must not remain on the wolf's own one, which reads 1.
        _wolf.UnloadMaterials();
        Assert.Equal((own, glow, 1), (skin.SharedMaterial, light.SharedMaterial, own.GetFloat(MaterialManager.ShaderPropId_ModelAmbientIntensity)));
    }

    [Fact]
    public void Materials_of_the_data_are_counted_and_others_wait_for_the_next_user()
    {
        var manager = MaterialManager.Instance;
        var first = manager.Load("wolfskin")!;
        var second = manager.Load("wolfskin");
        // Two loads make a count of two. This call takes one away, and the next Free with the same
        // variable must change nothing, as the count of one shows after the release.
        manager.Free(ref second);
        manager.Free(second);
        manager.Release();
        Assert.Equal(1, manager.DicMaterials["wolfskin"].RefCount);
        manager.Free(first);
        // Release drops a loaded material only when nobody holds it: it stayed in the dictionary
        // above, and is gone after the last Free.
        manager.Release();
        Assert.Empty(manager.DicMaterials);
        Assert.Null(manager.Load("nosuchskin"));

        var spare = manager.Get(Figure)!;
        spare.MainTexture = Texture2D.White;
        manager.Free(spare);
        // Freed twice, but it may be handed out only once. Otherwise two users would share one
        // material, which the last assertion rules out.
        manager.Free(spare);
        Assert.Same(spare, manager.Get(Figure));
        Assert.Null(spare.MainTexture);
        Assert.NotSame(spare, manager.Get(Figure));
    }

    [Fact]
    public void An_actor_has_nothing_of_the_one_that_faded_out_before()
    {
        var materials = MaterialManager.Instance;
        // Puts one unlit material into the pool, so that even the first actor can be given a used
        // one.
        materials.Free(materials.Get(MaterialManager.UnlitTexture));
        foreach (var alpha in (float[])[0, 1])
        {
            var actor = new GameObject("actor").Add<SkinnedRenderer>();
            actor.SharedMaterial = new Material(materials.GenerateShader(Figure)!);
            var worn = EquipUtils.ModifyCharacterMatieral(actor.Transform, MaterialManager.UnlitTexture)!;
            Assert.Equal((1f, false, worn.Shader.RenderQueue),
                (worn.Color.a, worn.IsKeywordEnabled(MaterialManager.AlphaKeyWords), worn.RenderQueue));
            // The first round leaves alpha 0, the keyword and queue 3000 behind, and the second
            // round checks that its actor sees none of them.
            worn.Color = worn.Color with { a = alpha };
            worn.EnableKeyword(MaterialManager.AlphaKeyWords);
            worn.RenderQueue = 3000;
            EquipUtils.UnloadCharacterMatieral(actor.Transform);
        }
    }

    [Fact]
    public void Grey_controls_share_a_material_and_get_their_own_back()
    {
        var own = new Material(Shader.Find("Carvane/NoLit/UISprite-Mask")!);
        Image one = new GameObject("one").Add<Image>(), other = new GameObject("other").Add<Image>(), plain = new GameObject("plain").Add<Image>();
        // Two images share a material and the third has none, so its grey state must end with null
        // again.
        one.Material = other.Material = own;
        foreach (var image in (Image[])[one, other, plain])
            MaterialManager.Instance.TryModifyMaskableGraphicMaterialGrey(image);
        Assert.True(MaterialManager.Instance.IsGraphicGrey(plain));
        Assert.Same(one.Material, other.Material);
        // A panel may outlive the scene that it was opened in.
        MaterialManager.Instance.Release();
        // Restoring one image must leave the other grey, although both show the same grey
        // material.
        MaterialManager.Instance.TryModifyMaskableGraphicMaterialDefault(one);
        Assert.Equal((own, true), (one.Material, MaterialManager.Instance.IsGraphicGrey(other)));
        foreach (var image in (Image[])[other, plain])
            MaterialManager.Instance.TryModifyMaskableGraphicMaterialDefault(image);
        Assert.Equal((own, null), (other.Material, plain.Material));
    }
}
