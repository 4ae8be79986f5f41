using MapElement;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;
using static Mirad.Tests.MapText;

namespace Mirad.Tests;

public sealed class ElementTests : SceneTest
{
    [Fact]
    public void A_map_is_built_with_the_fields_and_places_of_its_file()
    {
        Map("town", Element("DynamicMoveBlocker", "Gate", 5, 6, Number("m_id", 12) + Number("nobody", 1) + """
            <m_type type="Enum" valueType="ZuzOzidi.EBlockType" value="obb"/>
            <m_targetOffset type="NonAton" valueType="Elsewhere.Vector3, Elsewhere"><y type="Atom" valueType="System.Single" value="-3.5"/></m_targetOffset>
            """));
        Enter(Town, 2, 2);
        var gate = Assert.IsType<DynamicMoveBlocker>(Scene.FindSceneObject(12));
        Assert.Equal(("Gate", new Vector3(5, 0, 6), new Vector3(0, -3.5f, 0), ZuzOzidi.EBlockType.OBB),
            (gate.Name, gate.Transform.Position, gate.m_targetOffset, gate.m_type));
    }

    [Fact]
    public void The_player_sets_off_a_trigger_that_closes_the_way_behind_it()
    {
        Ways("field", ("StartPoint1", 2, 2), ("WayPoint1", 12, 2));
        Map("field", Element("Trigger", "Step", 6, 2, Number("m_id", 1) + Number("m_totalTriggerCount", 1)
                + """<m_inMessageId type="String" valueType="System.String" value="ActiveMapObject"/>""" + Texts("m_inArgs", "2"))
            + Element("DynamicBlocker", "Gate", 3, 2, Number("m_id", 2) + """
                <m_type type="Enum" valueType="ZuzOzidi.EBlockType" value="AABB"/>
                <m_size type="NonAton" valueType="Mirad.Maths.Vector2"><x type="Atom" valueType="System.Single" value="2"/><y type="Atom" valueType="System.Single" value="20"/></m_size>
                """));
        var player = Enter(Field, 2, 2);
        player.Speed = 300;
        Assert.False(Scene.navigator!.IsBlocked(3, 2, true));
        player.MoveTo(new Vector3(12, 0, 2), 0);
        Play(8);
        Assert.False(Scene.navigator.IsBlocked(3, 2, true));
        Play(10);
        Assert.True(Scene.navigator.IsBlocked(3, 2, true));
    }
}
