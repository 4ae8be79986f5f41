/*
 * Checks when the arrows that point the way appear on a map and when they go. The constructor
 * writes the tables, the prefab and a route, and refreshes the packaged resources before it
 * creates the pool and the effects manager. Each test then enters the map, plays some frames and
 * counts the arrows that are switched on, once after an enemy has come and once after the server's
 * verdict.
 */
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

public sealed class SceneTipTests : SceneTest
{
    public SceneTipTests()
    {
        Table("Mapsetting", """
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,DirectionTip
            2001001,field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,1
            """);
        Write("resources/Prefabs/VFX/Dungeon/Fx_Scene_Dungeon_way.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("MonsterBase", """
            ID,Name,Camp
            31,wolf,2
            """);
        GameObjectPoolManager.Instance.CreatePool("VFX");
        VFXManager.Create();
        Ways("field", ("WayPoint1", 2, 2), ("WayPoint2", 12, 2), ("WayPoint3", 12, 12));
    }

    /// <summary>
    /// Children that are switched off do not count, so arrows that are merely hidden read as none.
    /// The container has to exist already, so enter a map first.
    /// </summary>
    private static Vector3[] Arrows =>
    [
        .. Enumerable.Range(0, Scene.moveDirectionVfxsObj!.Transform.ChildCount).Select(Scene.moveDirectionVfxsObj.Transform.Child)
            .Where(arrow => arrow.GameObject.ActiveInHierarchy).Select(arrow => arrow.Position),
    ];

    [Fact]
    public void Arrows_lead_on_once_no_enemy_is_left()
    {
        Enter(Field, 2, 2);
        Play(3);
        // The first one would lie under the player; the others go round the corner.
        Assert.Equal(7, Arrows.Length);
        Assert.Equal(new Vector3(4, 0.05f, 2), Arrows[0]);
        Assert.Contains(Arrows, arrow => arrow.x > 11.9f && arrow.z > 3.9f);

        Scene.LoadMonster(new CharacterUtils.MonsterInitInfo
        {
            m_id = CharacterUtils.GenerateCode(1, ObjectType.Monster), m_dataId = 31, m_camp = 2,
            m_x = 6, m_z = 6, m_hp = 10, m_maxHP = 10
        });
        Play(2);
        Assert.Empty(Arrows);
    }

    /// <summary>
    /// Both cases pass the same ECopySuccessType, so won alone decides whether arrows show
    /// afterwards.
    /// </summary>
    [Theory, InlineData(1, true), InlineData(0, false)]
    public void Arrows_lead_on_if_the_server_declares_a_victory(int won, bool leadOn)
    {
        Enter(Field, 2, 2);
        Play(3);
        Scene.CopyMapIsWin(won, (int)ECopySuccessType.TimeOut);
        Play(3);
        Assert.Equal(leadOn, Arrows.Length > 0);
    }
}
