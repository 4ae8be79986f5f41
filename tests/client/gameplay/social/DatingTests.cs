/*
 * Plays the dating action that the scripts start for a couple, from taking places to the finish
 * note, and the sign that a married couple bears. The constructor writes the tables and creates
 * DatingActionManager before the player and the partner come in. Start then calls the manager as
 * the scripts do, Fight lets the time run, and Noted shows what was reported back to the scripts.
 */
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>An action of 15 seconds, for which he stands at (4, 4) and she at (5, 4).</summary>
public sealed class DatingTests : FightTest
{
    private const int Bow = 2;

    private readonly LocalPlayer _player;
    private readonly RemotePlayer _partner;

    public DatingTests() : base(clientRun: false)
    {
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc
            {Field},field,20,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml
            {Town},field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml
            """);
        Table("LoveEnga", $"ID,PointInte\n{Field},{Bow} 15 0 7");
        // The firework starts after 4000 milliseconds, has scale 2 and burns for 6000, so it is
        // seen from second 4 to 10.
        Table("LoveDating", """
            ID,MaleAnimations,FemaleAnimations,Vfxs,VfxPos,VfxParam
            7,"{4,4,90,bow,1,1500}{4,4,0,wave,0,soon}","{5,4,270,bow,0,1500}",Social/firework,6 6 0,4000 2 6000
            """);
        HaveEffects("Social/firework", "UI/HD/UI_baitang_zhi1");
        Scripts("CPDateManager = { DatingActionFinish = note 'finish' }");
        DatingActionManager.Create();
        _player = Fighter();
        _partner = Stranger(9, 5, 4);
        _partner.SetBaseProp(CharacterBaseAttribute.Sex, 1u);
    }

    private static DatingActionManager Dating => DatingActionManager.Instance;
    /// <summary>
    /// Knows the firework by its scale of 2 from the table.
    /// </summary>
    private static bool FireworkBurns => VFXManager.Instance.Find(effect => effect.ScaleSize == 2 && effect.State == VFXState.Playing) != null;

    private void Start() => LuaCallCS.ActiveDatingAction(Field, Bow, _partner.code);

    [Theory]
    [InlineData(1u, true)]
    [InlineData(0u, false)]
    public void The_couple_takes_its_places_and_plays_under_fireworks_until_the_time_is_over(uint partnersSex, bool playsClips)
    {
        _partner.SetBaseProp(CharacterBaseAttribute.Sex, partnersSex);
        Start();
        Fight(3);
        // A second start must not begin the time anew: the finish is expected by 15.5 seconds,
        // whereas a restart at 3 would put it at 18.
        Start();
        Assert.Equal((new Vector2(4, 4), playsClips, playsClips, false),
            (_player.position2d, _player.IsDating(), _partner.IsDating(), FireworkBurns));
        // Facing along x is the 90 degrees of his first entry; the 0 of the second must not turn
        // him.
        Assert.Equal(1, _player.GetFacingDirection2d().x, 0.01f);
        Fight(2);
        Assert.True(FireworkBurns);
        Fight(9.5);
        Assert.Equal(("", false), (Noted, FireworkBurns));
        Fight(1);
        Assert.Equal(($"finish{Bow}", false, false), (Noted, _player.IsDating(), _partner.IsDating()));
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 12)]
    public void A_partner_who_leaves_or_never_comes_ends_the_action_for_good(bool leaves, int seconds)
    {
        _partner.RayCastToGroundXOZ(new(9, 9));
        Start();
        // A partner who goes ends the action within a second. One who stays away at (9, 9) ends it
        // within 12, before the 15 of the action are over.
        if (leaves) Scene.PostRemove(_partner.code);
        Fight(seconds);
        // Resuming must neither revive the action nor report a second finish.
        Dating.OnResume();
        Assert.Equal(($"finish{Bow}", false), (Noted, Dating.IsDatingAction));
    }

    [Fact]
    public void A_couple_that_has_left_for_another_map_is_not_led()
    {
        // Both are in the town, but Start still names the field, so the map decides.
        Enter(Town, 2, 2);
        Stranger(9, 5, 4);
        Start();
        Assert.False(Dating.IsDatingAction);
    }

    [Fact]
    public void A_lost_line_keeps_nobody_from_the_places()
    {
        Table("Character_Ambit", "Index,ID,Quality\n1_0,1,0");
        Start();
        Fight(0.3);
        LuaCallCS.HeartResume();
        // The partner comes in again under the same id after the resumed connection, and the
        // action that was begun goes on with it.
        Stranger(9, 5, 4);
        Fight(3);
        Assert.Equal((new Vector2(4, 4), true), (_player.position2d, _player.IsDating()));
    }

    [Fact]
    public void A_married_couple_bears_its_sign_while_both_are_there()
    {
        LuaCallCS.SetWeddingInfo(_partner.code, "Ilka", 2);
        Fight(0.1);
        Assert.True(_player.HasVFXFlag(ECharacterVFXFlag.Marry) && _partner.HasVFXFlag(ECharacterVFXFlag.Marry));
        Assert.Equal((2, 0), (Dating.GetPlayerRelationship(_player.code), Dating.GetPlayerRelationship(Stranger(10, 1, 1).code)));
        Scene.PostRemove(_partner.code);
        Fight(0.1);
        // The sign needs both in sight; the relationship itself is forgotten on the way back to
        // the login.
        Assert.False(_player.HasVFXFlag(ECharacterVFXFlag.Marry));
        _player.BackToLogin();
        Assert.Equal(0, Dating.GetPlayerRelationship(_player.code));
    }
}
