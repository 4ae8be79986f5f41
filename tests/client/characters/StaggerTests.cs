/*
 * Plays out hits, stuns, throws and deaths of monsters in a simulated fight and checks where the
 * victim ends up, in which state and with which animation. The constructor writes the tables the
 * tests share, and a test then adds its own ground, action or tables before it calls Fighter and
 * spawns a monster. Victim spawns the monster and lets it settle, Hit hands it one attack
 * response, and Fight moves time on between the assertions. The times passed to Fight are chosen
 * around clip lengths and table delays, so changing one usually means changing the other.
 */
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>How monsters take hits, and how they die.</summary>
public sealed class StaggerTests : FightTest
{
    private const string Plain = "........................................";

    public StaggerTests() : base(clientRun: true)
    {
        LoadDice();
        Rules("TimeLimit", "300");
        Write("resources/Prefabs/Wolf.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n1,Wolf,Wolf");
        // The rows differ in what the tests need: 31 can be pushed, 32 has CanRepel 0, 33 has
        // MonsterType 4 and serves as the boss, and 34 dies by DieEffect 7 instead of 999.
        Table("MonsterBase", """
            ID,Name,MonsterType,Model,ModelScal,Camp,DieEffect,CanRepel,AttrBase
            31,wolf,0,1,1,2,999,1,1 1000
            32,rock,0,1,1,2,999,0,1 1000
            33,chief,4,1,1,2,999,1,1 1000
            34,puppet,0,1,1,2,7,1,1 1000
            """);
        Table("DieEffect", """
            ID,DieAnimation,DeadVFX,DeadVFXDelay,DieAnimationCurve,IsActor,MinActorTime,AllActorTime,ActorCurve
            999,dead,Ashes,1.5,,,,,
            7,dead,,,0.5 2 0,1,1000,5000,0.4 1 0
            """);
        HaveEffects("Ashes");
    }

    /// <summary>
    /// The half second comes before AddClip because that needs the monster's animation to exist.
    /// The hit clip is added by hand, since the prefab is an empty Node and brings no clips.
    /// </summary>
    private Monster Victim(int id, float x, int kind = 31)
    {
        var wolf = Wolf(id, x, 2, kind: kind);
        Fight(0.5);
        AddClip(wolf, "hit_1", 1);
        return wolf;
    }

    private static void AddClip(Monster wolf, string name, float seconds)
    {
        var clip = new Clip { Name = name };
        // The curve names a node that the empty prefab does not have, so it moves nothing and just
        // gives the clip its length.
        clip.AddCurve("nothing", "x", Curve.Linear((0f, 0f), (seconds, 1f)));
        wolf.animation!.AddAnimationClip(clip);
    }

    /// <summary>
    /// Skips the attacker's cast and gives the victim the response directly, with a direction along
    /// x. Fighter must have run before, because the local player is the attacker.
    /// </summary>
    private static void Hit(Character victim) =>
        victim.OnBeAttackedResponse(Scene.localPlayer!.code, new AttackData { skillid = Slash, dir = new Vector2(1, 0) }, 0);

    /// <summary>
    /// Leaves the first 12 of 40 columns open and fills the rest with the given character. The
    /// expected stop at 5.75 before a wall fits an edge at x = 6, which is half a unit per column.
    /// </summary>
    private static void Edge(char what) => Ground("field", [.. Enumerable.Repeat(Plain[..12].PadRight(Plain.Length, what), 40)]);

    /// <summary>
    /// The victims start at x = 4, so a push of 3 ends at 7 unless something stops it: the wall
    /// near 6, the CanRepel 0 of kind 32, or the boss type of kind 33, which even-bosses overrules.
    /// </summary>
    [Theory]
    [InlineData(31, "3 0.5", '.', 7)]
    [InlineData(31, "3 0.5", '#', 5.75f)]
    [InlineData(32, "3 0.5", '.', 4)]
    [InlineData(33, "3 0.5", '.', 4)]
    [InlineData(33, "even-bosses 3 0.5", '.', 7)]
    public void A_hit_pushes_whom_it_may_as_far_as_there_is_room(int kind, string push, char beyond, float endsAt)
    {
        Edge(beyond);
        Action(1001, $"8 Hit\narea Circle 4\nknockback {push}");
        Fighter();
        var wolf = Victim(1, 4, kind);
        Hit(wolf);
        Fight(0.9);
        Assert.Equal(endsAt, wolf.position.x, 0.3f);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_monster_at_a_cliff_flies_over_it_sinks_and_dies_and_the_next_one_dies_as_usual(bool isStunned)
    {
        Edge('~');
        var player = Fighter();
        var wolf = Victim(1, 5.5f);
        Hit(wolf);
        Fight(0.6);
        Assert.InRange(wolf.position.y, 0.4f, 5);
        // The stun arrives in mid-air and must neither stop the flight nor keep the monster from
        // dying at its end.
        if (isStunned) wolf.SetHardControl(EHardControlType.Dizzy, true);
        Fight(2.2);
        // At 2.8 s after the hit the monster has sunk below the ground but still counts as alive.
        // It then vanishes without the Ashes that DieEffect 999 shows for a usual death.
        Assert.False(wolf.IsDead());
        Assert.Equal(10, wolf.position.x, 0.6f);
        Assert.InRange(wolf.position.y, -4, -2);
        Fight(1);
        Assert.Empty(Scene.monsters);
        Assert.Empty(Effects("Ashes"));

        var next = Victim(2, 4);
        // The scene hands out the same object again, so what the fall left in it must be reset for
        // the second death to look normal.
        Assert.Same(wolf, next);
        CombatUtils.TriggerDead(next, player);
        // Row 999 delays Ashes by 1.5 s: at 1.2 s the corpse still lies there without them, and at
        // 2 s they have taken its place.
        Fight(1.2);
        Assert.Equal((1, 0), (Scene.monsters.Count, Effects("Ashes").Count));
        Fight(0.8);
        Assert.Equal((0, 1), (Scene.monsters.Count, Effects("Ashes").Count));
    }

    [Fact]
    public void A_corpse_flies_back_floats_when_it_is_hit_and_lies_until_the_hits_end()
    {
        // The curve rises to its peak halfway and returns to 0, so the corpse is up soon after the
        // second hit and down again later.
        GameConfigManager.Instance.m_deadCurve = [Curve.Linear((0, 0), (0.5f, 0.5f), (1, 0))];
        var player = Fighter();
        var puppet = Victim(1, 4, kind: 34);
        Hit(puppet);
        CombatUtils.TriggerDead(puppet, player);
        Fight(0.8);
        Assert.Equal(6, puppet.position.x, 0.1f);
        Assert.Equal(0, puppet.position.y, 0.11f);
        Hit(puppet);
        Fight(0.2);
        Assert.Equal(1, puppet.position.y, 0.1f);
        Fight(0.7);
        Assert.Equal(0, puppet.position.y, 0.11f);
        // The corpse is still there 0.9 s after the second hit and gone 1.4 s after it.
        Assert.Single(Scene.monsters);
        Fight(0.5);
        Assert.Empty(Scene.monsters);
    }

    [Theory]
    [InlineData(0, 1.5)]
    [InlineData(3000, 3)]          // a buff holds it longer
    [InlineData(3000, 3, false)]   // where the server runs the fight, it also ends the buff
    public void A_stun_from_a_hit_ends(int buffed, double seconds, bool clientRun = true)
    {
        IsClientRun = clientRun;
        Rules("TimeLimit", "300");
        Action(1001, "8 Hit\narea Circle 4\nreaction Dizzy");
        Table("BuffBase", $"ID,TimePara,EffectType\n1,{buffed} {buffed} 1 1,{(int)EBuffEffectType.Swim}");
        var player = Fighter();
        var wolf = Victim(1, 4);
        Hit(wolf);
        if (buffed > 0) BuffManager.Instance.AddLocalBuff(wolf.code, player.code, 1);
        // Looks 0.2 s before the expected end and 0.3 s after it: with 1.5 the wolf is held at 1.3
        // s and idle at 1.8 s.
        Fight(seconds - 0.2);
        Assert.True(wolf.HasHardControl());
        if (!clientRun) BuffManager.Instance.DeleteLocalBuff(wolf.code, 1);
        Fight(0.5);
        Assert.True(wolf.IsEntityState((uint)EntityState.Idle));
    }

    [Fact]
    public void Who_is_thrown_gets_up_once()
    {
        Action(1001, "8 Hit\narea Circle 4\nreaction Float");
        Fighter();
        var wolf = Victim(1, 4);
        AddClip(wolf, "jifei", 0.3f);
        AddClip(wolf, "standup", 0.3f);
        Hit(wolf);
        // Flight and getting up take 0.3 s each, so standup is playing at 0.5 s. At 1 s both clips
        // are over but the Float control still lasts, which is when a second standup would show.
        Fight(0.5);
        Assert.True(wolf.animation!.IsPlaying("standup"));
        Fight(0.5);
        Assert.True(wolf.HasHardControl(EHardControlType.Float));
        Assert.False(wolf.animation!.IsPlaying("standup"));
    }

    /// <summary>
    /// The dead clip lasts one second, so fallen is also the share of the fall that is skipped. A
    /// kill at 0.3 s comes three quarters through the 0.4 s flight and gives 0.5; one at 0.7 s
    /// comes 0.3 s into standup and gives 0.9.
    /// </summary>
    [Theory]
    [InlineData(null, 0)]
    [InlineData(0.1, 0)]    // The flight has just begun.
    [InlineData(0.3, 0.5f)]
    [InlineData(0.7, 0.9f)] // on its way up again
    [InlineData(0.7, 0, 33)] // The camera looks at a boss's fall.
    public void Who_is_killed_after_a_throw_falls_on_from_there(double? thrown, float fallen, int kind = 31)
    {
        Action(1001, "8 Hit\narea Circle 4\nreaction Float");
        var player = Fighter();
        var wolf = Victim(1, 4, kind);
        AddClip(wolf, "jifei", 0.4f);
        AddClip(wolf, "standup", 1);
        AddClip(wolf, "dead", 1);
        if (thrown != null) Hit(wolf);
        Fight(thrown ?? 0.1);
        CombatUtils.TriggerDead(wolf, player);
        Fight(0.1);
        Assert.Equal(fallen, wolf.animation!.animation!["dead"]!.Time, 0.01f);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_hit_does_not_end_the_stun_of_a_monster_s_own_tree(bool isStunnedFirst)
    {
        Action(1001, "8 Hit\narea Circle 4\nreaction Dizzy");
        Fighter();
        var boss = Victim(1, 4, 33);
        if (!isStunnedFirst) Hit(boss);
        // Ticks the tree's action once by hand, so this stun is set by the tree and not by the
        // hit.
        new CharacterBT.Act_SetFlag
        {
            Owner = boss, CheckType = (int)CharacterBT.FlagType.HardControl, Value = (int)EHardControlType.Dizzy, SetTrue = true
        }.Tick(0);
        if (isStunnedFirst) Hit(boss);
        // Two seconds outlast a stun that comes from the hit alone, which leaves kind 31 idle by
        // 1.8 s in the test above.
        Fight(2);
        Assert.True(boss.HasHardControl(EHardControlType.Dizzy));
    }

    [Theory]
    [InlineData(EntityState.UseSkill)]
    [InlineData(EntityState.Move)]
    [InlineData(EntityState.UseSkill, true)]
    [InlineData(EntityState.Move, true)]
    public void A_hit_in_the_same_frame_does_not_cancel_what_the_player_or_the_server_orders(EntityState ordered, bool byServer = false)
    {
        IsClientRun = !byServer;
        Rules("TimeLimit", "300");
        Action(1001, "8 Hit\narea Circle 4");
        var player = Fighter();
        var wolf = Victim(1, 4);
        player.IsBattleState = true;
        // With byServer the wolf gets the order and the player strikes it; otherwise the wolf
        // strikes the player, who gave the order in a fight run by the client.
        var (who, attacker) = byServer ? ((Character)wolf, (Character)player) : (player, wolf);
        if (ordered == EntityState.Move) who.MoveTo(new Vector3(20, 0, 2), 0);
        else who.UseSkill(Slash);
        // No time passes between the order and the hit, so the two compete within one frame.
        who.OnBeAttackedResponse(attacker.code, new AttackData { skillid = Slash, dir = new Vector2(1, 0) }, 0);
        Fight(0.1);
        Assert.True(who.IsEntityState((uint)ordered));
    }

    [Fact]
    public void A_slain_animal_that_comes_back_stands_from_its_first_picture()
    {
        // The dead clip ends at scale 0.5 while idle holds 1, so a body that kept the pose of the
        // corpse would show 0.5.
        Write("resources/Prefabs/Bear.tree.xml", """
            <Animation playsAutomatically="0">
              <MeshRenderer name="body" mesh="Stock/cube"/>
              <Clip name="idle"><K p="body" v="scale" k="0:1 1:1"/></Clip>
              <Clip name="dead"><K p="body" v="scale" k="0:1 0.5:0.5"/></Clip>
            </Animation>
            """);
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n1,Bear,Bear");
        var player = Fighter();
        CombatUtils.TriggerDead(Wolf(1, 4, 2), player);
        Fight(3);
        Assert.Empty(Scene.monsters);
        // Read right after the spawn with no Fight in between, so the pose must be right before
        // time moves on.
        Assert.Equal(Vector3.One, Wolf(2, 4, 2).characterSkin!.Root!.Find("body")!.LocalScale);
    }
}
