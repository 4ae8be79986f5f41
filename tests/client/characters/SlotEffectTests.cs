/*
 * Hangs effects on the named places of a small wolf model and checks where they sit and when they
 * go. The constructor writes the prefabs and rows, sets up the effect pool and manager before the
 * wolf is loaded, and lets it play until its body is there. Tests on worn pieces first clear what
 * the loading bound, then call LoadSlotVfx() and follow the ids from GetSlotVfxIDs().
 */
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

public sealed class SlotEffectTests : SceneTest
{
    private readonly Monster _wolf;

    public SlotEffectTests()
    {
        Write("resources/Prefabs/PlaceHolder/PlaceHolder_Character.tree.xml", "<Node name=\"Body\"/>");
        Write("resources/Prefabs/PlaceHolder/PlaceHolder_VFXffect.tree.xml", "<Node/>");
        Write("resources/Prefabs/Wolf.tree.xml", """
            <Node>
              <Node name="chest"><Node name="slot_hit" pos="0 1 0"/></Node>
              <Node name="hand"><Node name="slot_handR01"/></Node>
              <Node name="slot_w_t"/>
            </Node>
            """);
        foreach (var effect in (ReadOnlySpan<string>)["hit", "glow", "edge", "late"])
            Write($"resources/Prefabs/VFX/{effect}.tree.xml", "<ParticleSystem/>");
        PackagedResources.Refresh();
        Table("MonsterBase", """
            ID,Name,Model,ModelScal,SpeedRadius,MonsterType
            31,wolf,1,1,300,6
            """);
        // A slot column names the effect for that place. Row 1 fills three places; row 2 has one
        // effect only, for slot_hit.
        Table("Model", """
            ID,Name,Model,ModelLow,slot_hit,slot_handR01,slot_w_t,compulsion
            1,wolf,Wolf,Wolf,glow,edge,edge,slot_hit
            2,rare wolf,Wolf,Wolf,late,,,
            """);
        GameObjectPoolManager.Instance.CreatePool("VFX");
        VFXManager.Create();
        Enter(Field, 2, 2);
        _wolf = Scene.LoadMonster(new CharacterUtils.MonsterInitInfo
        {
            m_id = CharacterUtils.GenerateCode(1, ObjectType.Monster), m_dataId = 31,
            m_x = 4, m_z = 2, m_hp = 10, m_maxHP = 10
        })!;
        Play(40);
    }

    private static string PlaceOf(uint id) => VFXManager.Instance.Get(id)!.transform!.Parent!.Name;

    [Fact]
    public void An_effect_plays_where_the_model_has_the_place_else_at_its_root()
    {
        Assert.Equal("slot_hit", PlaceOf(_wolf.PlayVFX("hit", "slot_hit", true)));
        // The wolf has no slot_tail, so the effect hangs on the root. An empty effect name gives
        // the id 0 and plays nothing.
        Assert.Equal(_wolf.transform!.Name, PlaceOf(_wolf.PlayVFX("hit", "slot_tail", true)));
        Assert.Equal(0u, _wolf.PlayVFX("", "slot_hit"));
        var point = _wolf.PlayPointVFX("hit", new Vector3(7, 0, 3));
        Assert.True(VFXManager.Instance.Get(point)!.transform!.Position == new Vector3(7, 0, 3));
    }

    /// <summary>
    /// The same row serves both types: clothing fills all three places, a weapon leaves slot_hit
    /// out.
    /// </summary>
    [Theory]
    [InlineData(EquipmentType.Clothing, new[] { "slot_hit", "slot_handR01", "slot_w_t" })]
    [InlineData(EquipmentType.Weapon, new[] { "slot_w_t", "slot_handR01" })]
    public void What_is_worn_shows_its_effects_until_it_changes(EquipmentType type, string[] places)
    {
        _wolf.StopAllBindVfxs();
        _wolf.LoadSlotVfx(ModelData.Get(1), type, false, "");
        Play(5);
        // The ids are copied before the stop, so that each can still be looked up afterwards.
        var shown = _wolf.GetSlotVfxIDs((int)type)!.ToArray();
        Assert.Equal(places.Order(), shown.Select(PlaceOf).Order());
        _wolf.StopSlotVfxs(type);
        Assert.All(shown, id => Assert.Null(VFXManager.Instance.Get(id)));
    }

    [Fact]
    public void Effects_that_are_still_loading_when_the_piece_changes_do_not_come()
    {
        _wolf.StopAllBindVfxs();
        _wolf.LoadSlotVfx(ModelData.Get(2), EquipmentType.Clothing, false, "");
        // No frame has passed since the load, so the effect is still on its way. It must not turn
        // up in the time that follows; null counts as none.
        _wolf.StopSlotVfxs(EquipmentType.Clothing);
        Play(10);
        Assert.Empty(_wolf.GetSlotVfxIDs((int)EquipmentType.Clothing) ?? []);
    }

    [Fact]
    public void An_effect_row_can_be_limited_to_some_places()
    {
        _wolf.StopAllBindVfxs();
        // Only slot_hit is both in the list and in row 1: slot_effect01 has no effect there, and
        // the other two places of the row are not listed.
        _wolf.LoadSlotVfx(ModelData.Get(1), EquipmentType.Clothing, false, "slot_hit,slot_effect01");
        Play(5);
        Assert.Equal(["slot_hit"], _wolf.GetSlotVfxIDs((int)EquipmentType.Clothing)!.Select(PlaceOf));
    }
}
