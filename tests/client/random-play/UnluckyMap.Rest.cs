/*
 * Brings the random play to rest and checks that nothing of it is left. CalmDown settles the game,
 * compares it with the server's records, clears the map, goes home and settles again; then it
 * holds the new Traces against those in _atFirst. Last it opens the map, walks and strikes a wolf,
 * to prove that the game can still be played. A client run has no such records to compare, so it
 * is cleared and revived through the game's own objects.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network;
using Network.Messages;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

// What has to hold when everything has come to its end.
internal sealed partial class UnluckyMap
{
    /// <summary>
    /// Counts the rounds of the loop in Settle, each of which waits one second.
    /// </summary>
    private const int MaxSecondsToEnd = 60;

    /// <summary>
    /// Lines from Traces, in the same order, because CalmDown pairs them by position.
    /// </summary>
    private readonly string[] _atFirst;

    public void CalmDown()
    {
        Settle();
        Wait(6);
        Assert.Empty(Errors);
        Assert.Equal(1, Clock.Scale);
        // This has to come before Clear, which empties the very records that are compared.
        if (!IsClientRun) Compare();
        Clear();
        // TapTakers samples the screen by its size, so another window size would change the
        // traces.
        Hardware.Current.Window.Resize(1920, 1080);
        GoHome();
        Settle();
        Wait(2);
        Assert.Empty(Errors);
        foreach (var (before, now) in _atFirst.Zip(Traces())) Assert.True(before == now, $"Something is left:\n{now}\n{before} (at first)");
        Assert.True(Me.HasFlag(ECharacterFlag.Active) && !Me.IsDead(), "The player can't act.");
        foreach (var panel in (string[])["InputControlPanel", "UseSkillPanel"]) Assert.True(Shows(panel), $"{panel} is gone.");
        OpenMap();
        WalkAbout();
        StrikeWolf();
    }

    private static bool IsCalm => Scene.HasArrived && Scene.IsScreenFree && !Scene.IsCombatWait && !Me.IsDead();

    private static string State => $"screen free {Scene.IsScreenFree}, fight waits {Scene.IsCombatWait}, dead {Me.IsDead()}, "
        + $"pause {BattleManager.Instance.Pause}, loading {Scene.LoadingFlag}, settling {Scene.IsSettling}, held {Mirad.Holds.Describe()}";

    private void Settle()
    {
        // A server that refuses or keeps silent could leave the game waiting for ever.
        _mood = Mood.Helpful;
        _tenthsPerFrame = 1;
        PutItemsAway();
        LuaCallCS.SetAIControl((int)EAutoBattle.Close);
        Manager.CloseWorldMap();
        Manager.CloseExitBattle();
        Manager.CloseBattleDamage();
        Scene.ResetPhotoSetting();
        if (Scene.IsOnHookShown) Scene.UnLoadAiHostScene();
        // What waits for the screen begins only a frame after it is free.
        for (int seconds = 0, calm = 0; calm < 2; seconds++, calm = IsCalm ? calm + 1 : 0)
        {
            Assert.Empty(Errors);
            Assert.True(seconds < MaxSecondsToEnd, $"Something never ends: {State}");
            // The game notices a cut line only in its next frame.
            if (IsOffline) Reconnect();
            Script("over = true");
            CSGuideManager.Instance.FinishCur();
            Wait(1);
            if (!Scene.HasArrived) continue;
            // Travelling home frees a scene that is still settling, and a dead player in a client
            // run. Otherwise a player whom the server has as dead is revived where the server
            // says.
            if (Scene.IsSettling || IsClientRun && Me.IsDead()) Travel(Home, EMapAI.NormalMain, new(10, 10));
            else if (Own.Health == 0) Revive(Own, new(10, 10));
            // The server's records revive nobody in a client run, so the player is raised here
            // directly and gets full health.
            if (!IsClientRun || !Me.IsDead()) continue;
            Me.OnRevive();
            Me.SetBattleHP(FullHealth, HPUpdateType.Normal);
        }
    }

    /// <summary>Everybody is as the server has them.</summary>
    private void Compare()
    {
        foreach (var one in _people.Values)
        {
            var shown = Scene.FindEntity(one.Code) as Character;
            // Only dead players keep a record, for Die removes monsters. Their body may lie there
            // or be gone already; both are right.
            if (one.Health == 0)
            {
                Assert.True(shown == null || shown.IsDead(), $"{shown} should be dead.");
                continue;
            }
            Assert.True(shown?.IsDead() == false, $"{one.Code} should be there, and alive.");
            // Comparing one text for the whole state makes a failure show all the values at once.
            // The buff ids are sorted, so the order in which either side keeps them doesn't
            // matter.
            Assert.Equal(Describe((long)one.Health, one.Rides, one.Shape, one.Buffs.Keys),
                Describe(shown.BattleHp, shown.MountState > 0, shown.TransformID, shown.BuffList.Select(buff => buff.m_instanceID)));
            // The player itself says where it is.
            if (one == Own) continue;
            Assert.True(Vector2.Distance(one.Place, shown.position2d) < 1, $"{shown} stands at {shown.position2d} and not at {one.Place}.");
        }

        static string Describe(long health, bool rides, uint shape, IEnumerable<ulong> buffs) =>
            $"health {health}, rides {rides}, shape {shape}, buffs {string.Join(' ', buffs.Order())}";
    }

    /// <summary>Everybody and everything leaves.</summary>
    private void Clear()
    {
        if (IsClientRun)
        {
            foreach (var monster in Scene.monsters.ToArray()) Scene.PostRemove(monster.code);
            Me.ClearBuff();
            Me.CreatePet(0);
            Me.SyncMountState(0);
            return;
        }
        foreach (var buff in Own.Buffs.Keys.ToList()) EndBuff(Own, buff);
        Flag(Own, 0);
        Ride(Own, false);
        Deliver();
        (Own.Pet, Own.Team, Own.Flies) = (0, 0, false);
        // The pet, team and wings were only changed in the record so far; this message brings them
        // to the game.
        Tell(Own);
        // Both loops run over copies, since Leave and Remove take entries out of _people and
        // _things.
        foreach (var one in _people.Values.Where(one => one != Own).ToList()) Leave(one);
        foreach (var thing in _things.ToList()) Remove(thing);
        Wait(3);
        // A door may have sent it back again and again.
        Me.SetMoveTarget(Me.position2d, null);
    }

    /// <summary>What nobody may leave behind.</summary>
    private string[] Traces()
    {
        // Each line is compared as text, so lists without a fixed order are sorted. The camera's
        // distance is rounded to one decimal, which makes 6.96 and 7.04 equal, while its angle has
        // to match exactly.
        var eye = CameraManager.Instance.mainCamera!;
        return
        [
            "People: " + string.Join(", ", Scene.FindAll(_ => true).Select(one => $"{one.GetType().Name} {one.code}").Order()),
            $"Over heads: {Line("TextFollowPanel")}",
            $"Buffs: {string.Join(' ', Me.BuffList.Select(buff => buff.m_buffId))}",
            $"Body: size {Me.BodyScale}, mount {Me.MountState}, shape {Me.TransformID}, layer {Me.Layer}, seen {Me.HasFlag(ECharacterFlag.Render)}",
            $"Effects: {string.Join(' ', VFXManager.Instance.FindAll(_ => true).Select(one => one.transform.OrNull()?.Name ?? "?"))}",
            $"Sounds: {string.Join(' ', SFXSystem.Instance.Sources.Where(source => source.IsPlaying).Select(source => source.Clip?.Name))}",
            $"Held: {Mirad.Holds.Describe()}",
            $"Camera: mask {eye.CullingMask:X}, angle {eye.FieldOfView}, on {eye.IsActiveAndEnabled}, "
                + $"away {Vector3.Distance(eye.Transform.Position, Me.position):F1}",
            $"Taps go to: {TapTakers()}",
            $"A new item cell: {NewCell()}",
        ];
    }

    /// <summary>The widgets that take taps at points all over the screen.</summary>
    private static string TapTakers()
    {
        List<UiHit> hits = [];
        HashSet<string> takers = [];
        // The points lie 60 pixels apart: 1920 by 1080 gives 32 columns and 18 rows. Only the
        // first hit at a point counts, so an invisible widget left on top of the others shows up
        // as a new taker.
        for (var x = 30; x < Screen.Width; x += 60)
        {
            for (var y = 30; y < Screen.Height; y += 60)
            {
                hits.Clear();
                EventSystem.CastAll(new(x, y), hits);
                if (hits.Count > 0) takers.Add(PathOf(hits[0].GameObject.Transform));
            }
        }
        return string.Join(' ', takers.Order());

        static string PathOf(Transform widget) => widget.Parent == null ? widget.Name : $"{widget.Parent.Name}/{widget.Name}";
    }

    private void OpenMap()
    {
        Manager.OpenWorldMap(true);
        Wait(0.5);
        Assert.True(Shows("WorldMapPanel/Panel"), "The map doesn't open.");
        Manager.CloseWorldMap();
        Wait(0.5);
        Assert.False(Shows("WorldMapPanel/Panel"), "The map doesn't close.");
    }

    private void WalkAbout()
    {
        // Whichever target is chosen, it lies at least 5 away in x, so a player who merely stands
        // still can't pass the check below.
        var target = Me.position2d.x > 10 ? new Vector2(5, 5) : new Vector2(15, 15);
        Assert.True(Me.SetMoveTarget(target, null), "The player refuses to walk.");
        Wait(8);
        Assert.True(Vector2.Distance(target, Me.position2d) < 0.5f, $"The player stands at {Me.position2d} and not at {target}.");
        var middle = OnScreen(At("InputControlPanel/DirectionPoint"));
        Finger(InputEventKind.FingerDown, middle);
        Finger(InputEventKind.FingerMove, middle + new Vector2(80, 0), 1);
        Finger(InputEventKind.FingerUp, middle, 0.5);
        // The player stood less than 0.5 from the target, so a distance above 1.5 means that the
        // pad has moved it by more than 1.
        Assert.True(Vector2.Distance(target, Me.position2d) > 1.5f, "The control pad is dead.");
    }

    private void StrikeWolf()
    {
        var code = MonsterCode(9);
        var place = Me.position2d + new Vector2(1, 0);
        if (IsClientRun) Wolf(9, place.x, place.y);
        else Meet(new(code) { Place = place, Kind = Wolves });
        Wait(0.5);
        Me.SetDirection(Vector3.Right);
        // AnswerCast refuses each fifth cast. Starting again from 0 makes this the first, which is
        // let through; a leftover 4 would have it refused.
        _casts = 0;
        Tap("UseSkillPanel/Panel/Panel/Normal/Button_SkillBase");
        Wait(1.5);
        // Exactly one blow of 100 must land: 1000 becomes 900.
        Assert.Equal(FullHealth - 100, ((Character)Scene.FindEntity(code)!).BattleHp);
        if (IsClientRun) Scene.PostRemove(code);
        else Leave(_people[code]);
        Wait(0.5);
    }
}
