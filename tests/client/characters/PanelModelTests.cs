/*
 * Creates models through the panel's CreatePattern calls, or ornament figures through the scene
 * manager, and checks the finished look: model, clip, layer, size, material and attached parts.
 * Loading takes frames, so a test hands the model to Shown() and reads it afterwards; calls made
 * before that test what a model remembers while it has no body yet. Tables are written first and
 * followed by ConfigManager.UnLoad() where older rows may already be loaded.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>The sample's models, as panels show them.</summary>
public sealed class PanelModelTests : PanelModelTest
{
    public PanelModelTests()
    {
        Table("WeaponBaseNew", $"ID,Model,AniamtionInterval,ModelUIScale\n1,{Sword},1 1,1");
        // SetGodWeaponStarAndLeveL(3, 1) on weapon 1 ends at row 1_1_3, which turns the sword into
        // the model of the wings.
        Table("WeaponStarNew", $"Index,WeaponEffect\n1_1_3,{Wings}");
        Table("GuardBaseNew", $"ID,Model,ModelUIScale,ModelUIPositionY,ModelUIRotationY\n1,{Fox},2,30,90");
        Table("HorcuxBase", $"ID,Model\n1,{Lantern}");
        // Drops the tables loaded so far; otherwise the rows above might not be read.
        ConfigManager.UnLoad();
    }

    private static string ModelOf(Character model) => Path.GetFileName(model.characterSkin!.Get(EquipmentType.Clothing)!.res);

    [Theory]
    [InlineData(UIPatternObjectType.Wing, 1, "Dawn", "show")]
    [InlineData(UIPatternObjectType.Mount, 1, "Snowpelt", "idle")]
    [InlineData(UIPatternObjectType.Guard, 1, "Fox", "idle")]
    [InlineData(UIPatternObjectType.Npc, 2002, "Smith", "idle")]
    [InlineData(UIPatternObjectType.Model, 31, "Wolf", "idle")]
    [InlineData(UIPatternObjectType.Horcux, 1, "Lantern", null)]
    public void A_thing_is_shown_by_its_table_on_the_layer_of_its_panel(UIPatternObjectType kind, int id, string model, string? clip)
    {
        var stand = At("Stand");
        var shown = Shown(kind switch
        {
            UIPatternObjectType.Wing => Panel.CreatePatternWing(id, stand, 1, true, true),
            UIPatternObjectType.Mount => Panel.CreatePatternMout(id, stand, 1, true, true),
            UIPatternObjectType.Guard => Panel.CreatePatternGuard(id, stand, 1, true, true),
            UIPatternObjectType.Npc => Panel.CreatePatternNPC(id, stand, 1, true, true),
            UIPatternObjectType.Horcux => Panel.CreatePatternHorcux(id, stand, 1, true, true),
            _ => Panel.CreatePatternModel(id, stand, 1, true),
        });
        Assert.Equal(model, ModelOf(shown));
        Assert.True(shown.gameObject!.Transform.LocalScale.x > 0);
        if (clip != null) Assert.Equal(clip, shown.animation!.AnimationName);
        // A part left on another layer than its model would not be drawn with the panel, so the
        // renderers are compared one by one.
        Assert.All(shown.transform!.GetAllInChildren<Renderer>(false), part => Assert.Equal(shown.gameObject!.Layer, part.GameObject.Layer));
        Assert.NotEqual(LayerUtils.Hide, shown.Layer);
    }

    [Fact]
    public void A_god_weapon_changes_its_model_with_its_stars_and_shows_itself_once_unless_it_is_awake()
    {
        var weapon = Shown(Panel.CreatePatternGodWeapon(1, At("Stand"), 1, true, true));
        Assert.Equal("Sword", ModelOf(weapon));
        weapon.SetGodWeaponStarAndLeveL(3, 1);
        Shown(weapon);
        Assert.Equal(("Dawn", "show"), (ModelOf(weapon), weapon.animation!.AnimationName));
        // Five seconds later the show clip must have given way to idle, as it plays once and does
        // not loop.
        Assert.Equal("idle", Shown(weapon, 5).animation!.AnimationName);
        Assert.NotEqual(LayerUtils.Hide, weapon.Layer);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Models_leave_the_scene_with_their_panel(bool autoRelease)
    {
        Shown(Panel.CreatePatternModel(31, At("Stand"), 1, autoRelease));
        var figure = Panel.CreatePatternPlayer(Wanderer, 0, 0, 1, At("Stand"), autoRelease)!;
        // Wings are added so that something attached to a character has to leave as well.
        figure.EquipWithWing(1);
        Shown(figure, 1);
        var entities = GameSceneManager.Instance.entities!;
        EngineObject.Destroy(Panel.GameObject);
        // Leaving takes some frames: each round runs the engine first and updates the entities
        // after it. Both values of autoRelease must end with an empty list.
        for (var frame = 0; frame < 3; frame++, entities.Update(Frame)) Frames(1);
        Assert.Empty(entities.GetAll());
    }

    [Fact]
    public void A_model_plays_what_it_was_told_before_it_was_there()
    {
        var wolf = Panel.CreatePatternModel(31, At("Stand"), 1)!;
        wolf.PlayAnimation("attack_1", WrapMode.Once);
        // The list is filled from left to right, so the first name is read 0.2 seconds after
        // loading begins and the second 3 seconds later, when the single attack is over.
        Assert.Equal(["attack_1", "idle"], [Shown(wolf, 0.2f).animation!.AnimationName, Shown(wolf, 3).animation!.AnimationName]);
    }

    [Fact]
    public void Wings_that_were_hidden_before_they_came_stay_so_and_on_a_new_body_too()
    {
        var figure = Panel.CreatePatternPlayer(Wanderer, 0, 0, 1, At("Stand"), true)!;
        figure.EquipWithWing(1);
        figure.EnableWing(false);
        // The first round checks the wings on the first body, then marks avatar and clothing as
        // dirty; the second round checks them on the body built anew.
        for (var body = 0; body < 2; body++)
        {
            Assert.Equal(LayerUtils.Hide, Shown(figure, 1).CurWingUtils!.ModelTransform!.GameObject.Layer);
            figure.AvatarController!.Dirtry();
            figure.characterSkin!.Dirty(EquipmentType.Clothing);
        }
    }

    [Fact]
    public void A_figure_shows_one_skill_after_another_and_lets_the_same_one_run_on()
    {
        const uint Whirl = 1002, Leap = 1003;
        var figure = Shown(Panel.CreatePatternPlayer(Wanderer, 0, 0, 1, At("Stand"), true), 1);
        figure.InitSkillList([(int)Whirl, (int)Leap]);
        figure.UseSkill(Whirl, null, 0);
        var first = Shown(figure, 0.2f).CurrentSkill;
        Assert.Equal(Whirl, first?.SkillID);
        // Asking for the running skill again must keep the same skill object, not start a new one,
        // whereas another skill replaces it at once.
        figure.UseSkill(Whirl, null, 0);
        Assert.Same(first, Shown(figure, 0.1f).CurrentSkill);
        figure.UseSkill(Leap, null, 0);
        Assert.Equal(Leap, Shown(figure, 0.3f).CurrentSkill?.SkillID);
        Assert.Equal((null, "idle_city"), (Shown(figure, 3).CurrentSkill, figure.animation!.AnimationName));
    }

    [Fact]
    public void Skills_and_shapes_do_not_change_the_size_that_a_panel_has_chosen()
    {
        var figure = Shown(Panel.CreatePatternPlayer(Wanderer, 0, 0, 1, At("Stand"), true), 1);
        var size = figure.transform!.LocalScale;
        // A change of body scale must not reach the transform, whose size belongs to the panel.
        figure.SetBodyScale(0.2f, 3);
        Assert.Equal(size, Shown(figure, 1).transform!.LocalScale);
    }

    /// <summary>
    /// Item 50 is the piece for part 5 and item 60 the one for part 6, with the streamer effects 4
    /// and 2. Passing 12 as headModel gives part 6 a model whose prefab does not exist.
    /// </summary>
    private void HaveOrnaments(int headModel = 11)
    {
        Write("resources/Materials/cloth.mat.xml", """<Material shader="Carvane/Character/Character-MapCapMask"/>""");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,Materials\n11,Players/Hero_clothes,cloth\n12,Players/Lost,");
        Table("Item", "ID,ItemType,DetailedType,Character,DetailedType3\n50,42,5,1,1\n60,42,6,1,1");
        Table("EquipBase", $"ID,Part,Model\n10000005,5,11\n10000006,6,{headModel}");
        Table("OrnamentStreamerNew", "Index,OrnamentEffect\n5_1_1,4\n6_1_1,2");
        Table("CharacterSwitch", $"ID,SkinModel,ModelScal\n9999,{CharacterSwitchData.Get(Wanderer)!.SkinModel},1");
        // Has to come last: the CharacterSwitch row above reads the old table while it is being
        // written, which loads it.
        ConfigManager.UnLoad();
    }

    private static UIOrnamentPlayer OrnamentFigure() => GameSceneManager.Instance.CreateUIOrnamentPlayer(new() { m_dataId = Wanderer })!;

    [Fact]
    public void A_piece_that_is_put_on_while_the_body_is_being_made_is_on_it_in_the_end()
    {
        HaveOrnaments();
        // The second piece comes after 0 to 7 frames, so that it falls into different moments of
        // the building of the body. Each time both pieces must be among the combined renderers.
        for (var step = 0; step < 8; step++)
        {
            var figure = OrnamentFigure();
            figure.EquipWithOrnamentEquipment(50, true);
            Shown(figure, step * Frame).EquipWithOrnamentEquipment(60, true);
            Assert.Equal(2, AvatarSkinningCombineMananger.Instance.GetCombinedObjRenders(Shown(figure).transform)?.Length);
        }
    }

    [Fact]
    public void Ornaments_that_the_player_lacks_are_grey_and_keep_the_set_from_shining()
    {
        HaveOrnaments();
        var figure = OrnamentFigure();
        figure.EquipWithOrnamentEquipment(50, true);
        figure.EquipWithOrnamentEquipment(60, false);
        Shown(figure, 1);
        var pieces = figure.GetMateiralRender(EquipmentType.Clothing)!.Renderers;
        // Piece 60 comes before piece 50 among the renderers. True, false therefore means grey for
        // 60, which was put on as lacking, and normal colour for 50.
        Assert.Equal([true, false], pieces.Select(piece => piece!.SharedMaterial!.IsKeywordEnabled(MaterialManager.GrayColorKeyWord)));
        // One lacking piece is enough for -1. With both owned the set gets 2, the lower of the
        // effects 4 and 2.
        Assert.Equal(-1, figure.GetOrnamentEffectID());
        figure.EquipWithOrnamentEquipment(60, true);
        Assert.Equal(2, figure.GetOrnamentEffectID());
    }

    [Fact]
    public void A_script_s_list_of_ornaments_is_shown_on_a_figure_where_the_settings_put_it()
    {
        HaveOrnaments();
        // After the first number come the position 1, 2, 3 and the rotation 0, 90, 0, which are
        // checked below on the figure's local transform.
        Table("globalSetupText", "Index,Param2\nSeagod_modelPosition,200 1 2 3 0 90 0");
        ConfigManager.UnLoad();
        var list = (LuaTable)Run("return { { m_cfg_id = 50, m_isEquiped = 1 }, { m_cfg_id = 60, m_isEquiped = 0 } }")!;
        var figure = Shown(Panel.CreateOrnamentPlayer(list, 1, At("Stand")), 1);
        Assert.Equal([true, false],
            figure.GetMateiralRender(EquipmentType.Clothing)!.Renderers.Select(piece =>
                piece!.SharedMaterial!.IsKeywordEnabled(MaterialManager.GrayColorKeyWord)));
        var place = figure.gameObject!.Transform;
        Assert.Equal((At("Stand"), new Vector3(1, 2, 3), 90f), (place.Parent, place.LocalPosition, MathF.Round(place.LocalEulerAngles.y)));
    }

    [Fact]
    public void A_piece_without_its_model_leaves_the_next_one_its_own_material()
    {
        HaveOrnaments(headModel: 12);
        var figure = OrnamentFigure();
        figure.EquipWithOrnamentEquipment(50, false);
        figure.EquipWithOrnamentEquipment(60, true);
        // Piece 60 has no model, so the one renderer left is piece 50, which is lacking and must
        // be grey. If materials were matched by position alone, it would get those of the missing
        // piece.
        var clothes = Assert.Single(Shown(figure, 1).GetMateiralRender(EquipmentType.Clothing)!.Renderers);
        Assert.True(clothes!.SharedMaterial!.IsKeywordEnabled(MaterialManager.GrayColorKeyWord));
        // Takes out just the errors about the missing prefab, so others still count.
        Errors.RemoveAll(error => error.Contains("Lost"));
    }

    [Fact]
    public void A_relic_floats_beside_the_wings_of_a_model_and_goes_with_it()
    {
        Table("HallowsBaseNew", $"ID,Model,BaseModel,SoulTranformInfo\n1,{Lantern},{Lantern},1 0.5 0 1");
        var model = Panel.CreatePatternModel(10, At("Stand"), 1)!;
        model.ShowRelic(1);
        var relic = Shown(model, 1).Relics!.Shown!;
        var wings = model.transform!.GetChildByName("slot_wing")!;
        Assert.Equal(("Lantern", model.Layer), (ModelOf(relic), relic.Layer));
        // The first three numbers of SoulTranformInfo are an offset from the wing slot, turned
        // with the model: 1 to the side and 0.5 up.
        Assert.Equal(0, Vector3.Distance(wings.Position + model.transform!.Rotation * new Vector3(1, 0.5f, 0), relic.transform!.Position), 0.1f);
        model.Uninitialize();
        Assert.Null(model.Relics!.Shown);
    }

    [Fact]
    public void A_monster_that_shows_off_stands_shows_itself_once_and_stands_again()
    {
        const int Servant = 76;
        Table("MonsterBase", $"ID,Model,ModelScal\n1,{Servant},1");
        var monster = Shown(Panel.CreatePatternMonster(1, At("Stand"), 1, modelControl: true));
        var seen = new List<string>();
        // 48 steps of 0.25 seconds make 12 seconds. Only changes of clip are kept, and a gap would
        // appear as "nothing" and break the expected list.
        for (var step = 0; step < 48; step++)
        {
            var clip = Shown(monster, 0.25f).IsPlaying("show") ? "show" : monster.IsPlaying("idle") ? "idle" : "nothing";
            if (seen.LastOrDefault() != clip) seen.Add(clip);
        }
        Assert.Equal(["idle", "show", "idle"], seen);
    }

    [Fact]
    public void A_monster_is_clipped_to_its_mask()
    {
        Table("MonsterBase", "ID,Model,ModelScal\n1,31,1");
        var window = At("Stand").GameObject.Add<UIMask>();
        // Lets the mask come up before the monster is created with it.
        Step();
        var monster = Shown(Panel.CreatePatternMonster(1, At("Stand"), 1, mask: window));
        Assert.Equal(1, monster.transform!.GetInChildren<SkinnedRenderer>()!.SharedMaterial!.GetFloat("_VfxType"));
    }

    [Fact]
    public void A_light_sweeps_over_enhanced_clothes_by_the_curve_that_their_level_names()
    {
        HaveOrnaments();
        Table("OrnamentStreamerNew", "Index,EquipStreamerNew_ID\n5_1_1,7");
        Table("EquipStreamerNew", "ID,SwipeIntensity,SwipeCurveIndex\n7,1,1");
        // SwipeCurveIndex 1 picks the second curve, which rises from 0 to 1 in 4 seconds, 0.25 a
        // second. The first is flat at 9, so a wrong index would show no rise.
        GameConfigManager.Instance.SwipeLightCurves = [Curve.Linear((0, 9), (1, 9)), Curve.Linear((0, 0), (4, 1))];
        var figure = OrnamentFigure();
        figure.EquipWithOrnamentEquipment(50, true);
        var before = Sweep(Shown(figure, 1));
        Assert.Equal(before + 0.25f, Sweep(Shown(figure, 1)), 0.01f);
        // Four more seconds are one full round of the curve, so the value must be back where it
        // was.
        Assert.Equal(before + 0.25f, Sweep(Shown(figure, 4)), 0.02f);

        static float Sweep(Character who) => who.GetMateiralRender(EquipmentType.Clothing)!.CurMaterials![0]!.GetFloat("_SwipeDirControl");
    }

    [Fact]
    public void A_new_copy_of_a_player_sits_on_the_dragon_of_a_panel()
    {
        const int Snowpelt = 14;
        Table("DragonBaseNew", $"ID,Mode1,ModelUIScale\n1,{Snowpelt},1");
        // The rider is a clone, which has to build its own body before it can sit.
        var rider = Shown(Panel.CreatePatternPlayer(Wanderer, 0, 0, 1, At("Stand")), 1).Clone(true);
        var dragon = Shown(Panel.CreatePatternDragon(1, 1, rider, At("Stand")));
        Assert.Equal(("idle_mount", dragon.Layer), (Shown(rider).animation!.AnimationName, rider.Layer));
        Assert.True(rider.transform!.IsChildOf(SlotTool.FindSlotTransform(dragon.transform!, SlotTool.Slot.slot_zuoqi)!));

        // The script receives the dragon as its argument and hangs a function on it. Releasing the
        // dragon must let go of that function.
        Run("(...).ShowNotifyFunc = say", dragon);
        Assert.NotNull(dragon.ShowNotifyFunc);
        Panel.ReleasePatternObject(dragon);
        Assert.Null(dragon.ShowNotifyFunc);
    }
}
