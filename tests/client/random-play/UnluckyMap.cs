/*
 * Plays the game at random while the test itself answers for the server. The constructor writes
 * the world, arrives at Home and then lists the Deeds: the player's own, the turns of the world,
 * and either a fight run by the client or the news of the server. Time goes by through Wait, which
 * moves the clock and the game frame by frame and lets the server answer after each frame. Travel
 * changes maps with newly written tables, and GoHome brings the player back from wherever the play
 * has led.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network;
using Network.Messages;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>A world with an honest server that has bad luck: whatever it says is valid, but it comes at the worst moment.</summary>
internal sealed partial class UnluckyMap : MapScreenTest, IPlayground
{
    private const int Home = Town, Valley = Field, Wood = Field + 1, MaxSecondsToArrive = 60;

    private static readonly EMapAI[] s_kinds = [.. Enum.GetValues<EMapAI>().Where(kind => kind > 0)];
    private static readonly EMapAI1[] s_variants = Enum.GetValues<EMapAI1>();

    private readonly RawImage _idlePlay;
    private Loop? _loop;
    private Vector2 _arrival;
    /// <summary>
    /// Either 1 or 3: the deed of the slow machine subtracts it from 4, which swaps the two. Pass
    /// and Fight must both count by it to agree on the time.
    /// </summary>
    private int _tenthsPerFrame = 1;

    public UnluckyMap(bool clientRun) : base(clientRun)
    {
        LoadDice();
        // Idle play can be shown on one map after another, so the image has to outlive the loads.
        EngineObject.KeepAcrossLoads(_idlePlay = new GameObject("Idle play").Add<RawImage>());
        WriteWorld();
        UniCinematic.CinematicManager.Create();
        CSGuideManager.Create();
        CSGuideManager.Instance.RigistCallBack();
        MapId = Home;
        Arrive();
        CameraManager.Instance.EnableCameraControl(true);
        Me.Speed = Pace;
        Learn(Me, s_skills);
        Manager.InitSkill();
        Meet(new(Me.code) { Place = new(10, 10) });
        Wait(2);
        // Taken after two seconds of play, so that what the arrival leaves behind counts as part
        // of the start.
        _atFirst = Traces();
        // Turns are not wrapped as a whole, because some of them may also come during a load; the
        // others are wrapped one by one in Turns.
        Deeds = [.. PlayersDeeds().Select(WhenArrived), .. Turns(), .. (clientRun ? OwnFight() : News()).Select(WhenArrived)];
    }

    public IReadOnlyList<Deed> Deeds { get; }

    public void Wait(double seconds) => Pass(seconds);

    protected override void Pass(double seconds)
    {
        // Fight(0.1) makes exactly one frame, long or short, so Answer follows each frame. With 3
        // tenths per frame, Pass(1) counts 10, 7, 4, 1: four frames, or 1.2 seconds. Time is
        // rounded up, never down.
        for (var tenths = Math.Ceiling(seconds * 10); tenths > 0; tenths -= _tenthsPerFrame)
        {
            Fight(0.1);
            Answer();
        }
    }

    /// <summary>Lets the game run as players have it, but nobody answers it.</summary>
    protected override void Fight(double seconds)
    {
        // Made on the first call and kept across loads, so that one Client lives through the
        // changes of map.
        if (_loop == null) EngineObject.KeepAcrossLoads(_loop = new GameObject("Loop").Add<Loop>());
        // Enabled only while Fight runs, so a Step from elsewhere, such as the deed "long frame",
        // goes by without the client's loop.
        _loop.Enabled = true;
        for (var tenths = (int)Math.Ceiling(seconds * 10); tenths > 0; tenths -= _tenthsPerFrame)
        {
            // The clock moves first and by the same amount as the frame, so the game sees the new
            // time within that frame.
            Now = Now.AddSeconds(_tenthsPerFrame / 10.0);
            Step(1, _tenthsPerFrame / 10f);
        }
        _loop.Enabled = false;
    }

    private sealed class Loop : Behaviour
    {
        private readonly Client _client = new();

        protected override void OnFrame() => _client.MainLoop(Clock.Delta);

        protected override void OnLateFrame()
        {
            ResourcesManager.sharedInstance.Update(Clock.Delta);
            _client.LateLoop(Clock.Delta);
        }
    }

    /// <summary>
    /// The check runs when the deed is done, not when it is listed. On the way or offline the deed
    /// does nothing and uses no dice.
    /// </summary>
    private static Deed WhenArrived(Deed deed) => deed with
    {
        Do = dice =>
        {
            if (Scene.HasArrived && !IsOffline) deed.Do(dice);
        },
    };

    /// <summary>
    /// Draws again until the place is free. Both axes go from 3 up to 17, y stands for z, and the
    /// rocks count as 0.5 wider: (8.6, 8) is outside the rock that begins at x 9, but is refused
    /// because 8.6 is above 8.5.
    /// </summary>
    private static Vector2 Spot(Random dice)
    {
        while (true)
        {
            var spot = new Vector2(3 + dice.NextSingle() * 14, 3 + dice.NextSingle() * 14);
            if (!IsRock(spot.x, spot.y, 0.5f)) return spot;
        }
    }

    /// <summary>
    /// The player is in the list, so it is never empty. Two draws may give the same character, so
    /// in the deed "death" somebody can be both killer and victim.
    /// </summary>
    private static Character Anybody(Random dice)
    {
        Character[] all = [Me, .. Scene.remotePlayers, .. Scene.monsters];
        return all[dice.Next(all.Length)];
    }

    private IEnumerable<Deed> PlayersDeeds()
    {
        yield return new("walk", dice => Me.SetMoveTarget(Spot(dice), null));
        yield return new("pad", dice =>
        {
            var middle = OnScreen(At("InputControlPanel/DirectionPoint"));
            Finger(InputEventKind.FingerDown, middle);
            Finger(InputEventKind.FingerMove, middle + new Vector2(dice.Next(-80, 80), 60), dice.NextDouble());
            Finger(InputEventKind.FingerUp, middle);
        });
        yield return new("tap", dice => Tap(new Vector2(dice.Next(Screen.Width), dice.Next(Screen.Height))));
        yield return new("strike", _ => Me.UseSkill(Slash, null, 0));
        yield return new("skill", dice => Me.UseSkill(s_skills[dice.Next(s_skills.Length)], Anybody(dice)));
        yield return new("skill is let go", _ => Me.FinishSkill());
        yield return new("fight by itself", dice => Me.SetAIControl(dice.Next(2) == 0));
        yield return new("somebody is chosen", dice => Anybody(dice).OnSelect(false));
        yield return new("something is chosen", dice =>
        {
            Character[] all = [.. Scene.collections, .. Scene.dropItems, .. Scene.npcs, .. Scene.transferDoor];
            // A map may have none of these, and an index into an empty array would throw.
            if (all.Length > 0) all[dice.Next(all.Length)].OnSelect(false);
        });
        yield return new("less is drawn", dice =>
        {
            if (Anybody(dice) is var one && one != Me) one.vfxLOD = dice.Next(2) == 0 ? VFXLODLevel.Hide : VFXLODLevel.Default;
        });
        // ToList makes a copy, so a bite that changes the list of monsters can't break the loop
        // over it.
        yield return new("pack bites", _ => Scene.monsters.ToList().ForEach(wolf => wolf.UseSkill(Bite, [Me.code], 0)));
        yield return new("mount", _ => NetSender.Instance.SendMountChangeStatus(Me.MountState == 0));
        yield return new("map of the world", dice =>
        {
            if (dice.Next(3) == 0) Manager.CloseWorldMap();
            else Manager.OpenWorldMap(dice.Next(2) == 0);
        });
        yield return new("way out", dice =>
        {
            if (dice.Next(2) == 0) Manager.CloseExitBattle();
            else Manager.ExitBattle();
        });
        // This deed spends time itself, up to 29 seconds, during which the server keeps answering.
        yield return new("fight by itself for long", dice =>
        {
            LuaCallCS.SetAIControl((int)EAutoBattle.Auto);
            Wait(dice.Next(30));
        });
        yield return new("items are shown", ShowItems);
        yield return new("items are put away", _ => PutItemsAway());
        yield return new("idle play", _ =>
        {
            if (Scene.IsOnHookShown) Scene.UnLoadAiHostScene();
            else Scene.LoadAiHostScene(_idlePlay, 8, 8);
        });
        // Listed twice, which makes it more likely in an even draw. The first one drawn enters
        // photo mode; later ones change a setting or, one time in three, reset them.
        for (var i = 0; i < 2; i++) yield return new("photo", dice =>
        {
            if (!Me.HasFlag(ECharacterFlag.InPhotoState)) Scene.InitPhotoSetting();
            else if (dice.Next(3) == 0) Scene.ResetPhotoSetting();
            else Scene.PhotoSetting(dice.Next(GameSceneManager.SettingIndexCount), dice.Next(2) == 0);
        });
    }

    /// <summary>What the world and its scripts may do at any time, also on the way into a map.</summary>
    private IEnumerable<Deed> Turns()
    {
        yield return WhenArrived(new("dialogue", _ => Scene.DoWaitDialogue([5, 6])));
        yield return new("lines end", _ => Script("over = true"));
        yield return WhenArrived(new("cinematic", _ => Scene.TryStartCinematic("Intro")));
        yield return WhenArrived(new("script's cinematic", _ => LuaCallCS.PlayCinematic("Legend", null)));
        yield return new("cinematic is skipped", _ => LuaCallCS.EndCurrentCinematic());
        yield return new("long frame", _ => Step(1, 1.5f));
        yield return new("the machine is slow, or no longer", _ => _tenthsPerFrame = 4 - _tenthsPerFrame);
        yield return new("other window", dice => Hardware.Current.Window.Resize(dice.Next(2) == 0 ? 1920 : 1440, 1080));
        yield return new("the line is cut", _ => Scene.HeartBeater?.SetHeartBeatOutTime());
        yield return new("the line is back", _ => Reconnect());
        // These need no check of arrival, because Travel returns at once when a load is under way.
        for (var i = 0; i < 3; i++)
            yield return new("map", dice => Travel(dice.Next(2) == 0 ? Valley : Wood, s_kinds[dice.Next(s_kinds.Length)], Spot(dice)));
        yield return WhenArrived(new("guide step", _ => CSGuideManager.Instance.ShowGuide(1)));
        yield return new("guide step is done", _ => CSGuideManager.Instance.FinishCur());
        yield return WhenArrived(new("victory", _ => Scene.CopyMapIsWin(1, (int)ECopySuccessType.MonsterNumDead)));
        yield return WhenArrived(new("defeat", _ => Scene.CopyMapIsWin(0, (int)ECopySuccessType.TimeOut)));
        yield return new("weather", dice => WeatherManager.Instance.ImpWeahterEffect(dice.Next(1, 4), dice.Next(3)));
    }

    private IEnumerable<Deed> OwnFight()
    {
        // Wolves take ids 1 to 4 and bosses 5 and 6, so neither kind draws an id of the other.
        yield return new("wolf", dice => Beast(dice.Next(1, 5), Wolves, Spot(dice)));
        yield return new("boss", dice => Beast(dice.Next(5, 7), Boss, Spot(dice)));
        yield return new("friend", dice =>
        {
            var place = Spot(dice);
            Scene.CreateFriendMonster(Wolves, new(place.x, 0, place.y));
        });
        yield return new("buff", dice =>
        {
            var holder = Anybody(dice);
            BuffManager.Instance.AddLocalBuff(holder.code, holder.code, dice.Next(1, LastBuff + 1));
        });
        yield return new("blow", dice => Anybody(dice).SetBattleHP(dice.Next(1, 900), HPUpdateType.Skill));
        yield return new("death", dice => CombatUtils.TriggerDead(Anybody(dice), Anybody(dice)));
        yield return new("special map", dice => Travel(Valley, EMapAI.NormalMain, Spot(dice), s_variants[dice.Next(s_variants.Length)]));
        yield return new("pet", dice => Me.CreatePet(dice.Next(2) == 0 ? 0 : Fox));

        void Beast(int id, int kind, Vector2 place) => Wolf(id, place.x, place.y, fights: true, kind: kind);
    }

    private void Travel(int map, EMapAI kind, Vector2 place, EMapAI1 variant = EMapAI1.Normal)
    {
        // Leaving here also protects the tables: WriteMaps would otherwise change them under the
        // map that is being loaded. For a new load they must be written first, since they hold the
        // kind of the map.
        if (GameSceneManager.IsOnTheWay) return;
        WriteMaps(kind, variant);
        Forget();
        _arrival = place;
        Scene.LoadScene(map, false, place.x, place.y);
    }

    private void GoHome()
    {
        // A load to another map is waited out first, and only then does the way home begin, so
        // both must fit into 60 rounds of one second. An error on the way fails the test at once.
        for (var seconds = 0; !Scene.HasArrived || Scene.mapId != Home; seconds++)
        {
            Assert.Empty(Errors);
            Assert.True(seconds < MaxSecondsToArrive, $"The player doesn't get home: {State}");
            if (Scene.HasArrived) Travel(Home, EMapAI.NormalMain, new(10, 10));
            Wait(1);
        }
    }
}
