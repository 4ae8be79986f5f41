/*
 * Plays the whole game against running sample servers and offers RandomPlay a list of deeds: taps,
 * actions in the world, trouble with line and machine, and what the Bystander does. The deeds
 * reach the game as window input, as requests or through its own methods, and change the servers'
 * side through Tell. Time passes only in Step, which runs a frame, lets the other player listen
 * and starts the game anew when it has asked for that. Deeds may leave any state behind, since
 * CalmDown leads back to the city through Rest and compares what is there with the picture taken
 * by the constructor.
 */
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Network;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>A player who tries everything in the sample world, on a bad line and a slow machine, and somebody else who is there too.</summary>
internal sealed partial class SampleEvening : EndToEndTest, IPlayground
{
    private const uint City = 1001, Field = 1002, Trial = 1003;
    private const string Menu = "NewMainMenuPanel";
    /// <summary>
    /// Game seconds that pass in one frame of Wait.
    /// </summary>
    private const float UsualFrame = 0.05f, SlowFrame = 0.3f;

    // Requests, and how the server refuses them. Null: it only ignores them.
    private static readonly (ushort Request, BaseMessage? Refusal)[] s_moods =
    [
        (U2GS_RequestEnterMap.ID, new GS2U_RequestEnterMapResult { m_result = 1 }),
        (U2GS_EnterMap.ID, new GS2U_EnterMapResult { m_result = 1 }),
        (U2GS_UseTeleporter.ID, new GS2U_UseTeleporter { m_errorCode = 1 }),
        (U2GS_RequestSettleAccounts_info.ID, new GS2U_CopyMapSettleAccounts()),
        (U2GS_TaskProgressUpdate.ID, new GS2U_TaskProgressUpdate { m_errorCode = 1 }),
        (U2GS_TaskComplete.ID, new GS2U_TaskComplete { m_errorCode = 1 }),
        (U2GS_CollectStart.ID, new GS2U_CollectStart { m_errorCode = 1 }),
        (U2GS_SelPlayerEnterGame.ID, new GS2U_SelPlayerResult { m_result = 1 }),
        (U2GS_UseSkill.ID, null), (U2GS_SkillHit.ID, null), (U2GS_PlayerReborn.ID, null), (U2GS_MountChangeStatus.ID, null),
        (U2GS_RequestLogin.ID, null), (U2GS_RequestCreatePlayer.ID, null), (U2GS_GetDropItem.ID, null), (U2GS_ChangeMapLine.ID, null),
        (U2GS_KeepAlive.ID, null), (U2GS_Logout.ID, null),
    ];

    // The real one would start this program once more.
    private readonly ScriptedHost _host = new();
    /// <summary>
    /// How many of the host's restart calls Step has already answered.
    /// </summary>
    private int _restarts;
    private float _frame = UsualFrame;

    private Servers _servers = null!;
    private Bystander _other = null!;

    /// <summary>
    /// The servers have to run before the game logs in, and the first picture is taken only after
    /// Rest, because CalmDown compares later rests with it.
    /// </summary>
    public SampleEvening()
    {
        try
        {
            _servers = StartServers().GetAwaiter().GetResult();
            GameStart.Start();
            Create("Ilka");
            _other = new(_servers);
            Rest();
            _atFirst = WhatIsThere;
        }
        catch
        {
            // Nobody else can.
            Dispose();
            throw;
        }
    }

    private static GameSceneManager Scene => GameSceneManager.Instance;
    /// <summary>
    /// It can be null in spite of the mark; ask IsInWorld or look at localPlayer first.
    /// </summary>
    private static LocalPlayer Me => Scene.localPlayer!;
    /// <summary>
    /// The player alone is not enough: the map has to be loaded and the main menu open, too.
    /// </summary>
    private static bool IsInWorld => Scene.localPlayer != null && Scene.IsLoadingAllOk && LuaCallCS.UIIsOpenByName(Menu);

    /// <summary>
    /// RandomPlay picks by index, so adding, removing or moving an entry changes what a seed plays.
    /// An entry that is listed several times is chosen more often: tapping a button has 8 of 38
    /// places.
    /// </summary>
    public IReadOnlyList<Deed> Deeds => field ??= [.. Taps(), .. World(), .. Line(), .. Others()];

    public void Wait(double seconds)
    {
        // One second takes 20 usual frames or 4 slow ones; zero seconds run no frame at all.
        for (double passed = 0; passed < seconds; passed += _frame) Step(1, _frame);
        Thread.Sleep(2); // Sockets take their own time.
    }

    protected override void Step(int frames = 1, float seconds = 0.1f)
    {
        for (var i = 0; i < frames; i++)
        {
            base.Step(1, seconds);
            // There is no other yet while the constructor is still busy with the game.
            _other?.Listen();
        }
        // Goes on only when the game is quitting or has asked for a restart that was not counted
        // yet.
        if (!App.IsQuitting && _host.CallsOf("restarAPP").Length == _restarts) return;
        // Counted before the restart, so that a step taken during it does not answer the same call
        // again. Several calls within one frame make one restart.
        _restarts = _host.CallsOf("restarAPP").Length;
        Restart();
        // The last objects may have asked for a manager while they ended.
        Singletons.DestroyAll();
        GameStart.Start();
        // Ends at the login panel and not in the world; GoOn finds the rest of the way.
        Until(() =>
        {
            // A repair tells when it is done, and then has the game start once more.
            if (SinglePanelManger.IsCreated && SinglePanelManger.Instance.messageBoxPanel is { active: true } box)
                Touch(box.Transform.Find("OkBtn")!);
            return LuaCallCS.UIIsOpenByName("LoginPanel");
        });
    }

    private IEnumerable<Deed> Taps()
    {
        // More often than anything else.
        for (var i = 0; i < 8; i++) yield return new("tap a button", TapAnyButton);
        yield return new("tap anywhere", dice => Press(new(dice.Next(Screen.Width), dice.Next(Screen.Height))));
        for (var i = 0; i < 2; i++) yield return new("tap somebody", dice =>
        {
            if (AnyOf(Scene.FindAll(_ => true), dice) is { } one) Press(CameraManager.Instance.mainCamera!.WorldToScreen(one.position + Vector3.Up));
        });
        // The upper bound is left out, so each axis gets -80 to 79, held for up to three seconds.
        yield return new("pad", dice => PushPad(new(dice.Next(-80, 80), dice.Next(-80, 80)), dice.NextDouble() * 3));
        yield return new("back key", _ => Key(KeyCode.Escape));
        yield return new("chat", dice =>
        {
            // Each tap is made only where it would arrive, but the text and the return key come in
            // any case, even with no field open.
            if (CanTap(Menu, "Chat")) Touch(Find<Transform>(Menu, "Chat"));
            Wait(0.5);
            if (CanTap("ChatPanel", "Box/Words")) Touch(Find<Transform>("ChatPanel", "Box/Words"));
            Device.Window.Push(new InputEvent(InputEventKind.Text) { Text = dice.Next(2) == 0 ? "hello" : "[!0]<b>" });
            Step();
            Key(KeyCode.Return);
        });
    }

    private IEnumerable<Deed> World()
    {
        yield return new("map", dice => Ask(dice.Next(3) switch { 0 => City, 1 => Field, _ => Trial }));
        yield return new("go to somebody", dice => WalkTo(AnyOf(Scene.FindAll(_ => true), dice)?.position2d));
        // One of the skills 1001 to 1004.
        yield return new("cast", dice => Scene.localPlayer?.UseSkill((uint)dice.Next(1001, 1005), null, 0));
        yield return new("cast at somebody", dice =>
        {
            if (AnyOf([.. Scene.monsters, .. Scene.remotePlayers], dice) is { } target) Me.UseSkill((uint)dice.Next(1001, 1005), [target.code], 0);
        });
        yield return new("choose an enemy and fight it", dice =>
        {
            // With no monster there, nobody is chosen and the casts still follow.
            AnyOf(Scene.monsters, dice)?.OnSelect(false);
            for (var casts = dice.Next(1, 6); casts > 0; casts--)
            {
                // Asked anew for each cast, since the player may have left the world during the
                // wait.
                if (IsInWorld) Me.UseSkill((uint)dice.Next(1001, 1005), null, 0);
                Wait(dice.NextDouble() * 2);
            }
        });
        yield return new("ride", dice => Send(new U2GS_MountChangeStatus { m_mountStatus = (byte)dice.Next(2) }));
        yield return new("fight by itself", dice => LuaCallCS.SetAIControl(dice.Next(1, 4)));
        for (var i = 0; i < 2; i++) yield return new("tasks and fights go on by themselves", dice =>
        {
            if (dice.Next(2) == 0) Ask(Field);
            for (var seconds = dice.Next(60); seconds > 0; seconds--)
            {
                // What blocks the way goes first. Otherwise the task is tapped at each tenth
                // second, and the automatic battle is switched on again at each twentieth, whether
                // something was tapped or not.
                if (WayOn() is { } button) Touch(button);
                else if (seconds % 10 == 0 && CanTap(Menu, "Task")) Touch(Find<Transform>(Menu, "Task"));
                if (IsInWorld && seconds % 20 == 0) LuaCallCS.SetAIControl((int)EAutoBattle.Auto);
                Wait(1);
            }
        });
        yield return new("death", _ => _servers.Tell(world =>
        {
            // The blow takes exactly the health that is left, in the name of the map's first
            // monster. Without a monster nothing happens.
            if (Hero(world) is { } me && me.Map.Monsters.FirstOrDefault() is { } wolf) me.Map.ApplyDamage(me, wolf, 0, me.Hp, 0);
        }));
        yield return new("trial", dice =>
        {
            Ask(Trial);
            Wait(4);
            // The place that calls the monsters.
            WalkTo(MapSource.Middle + new Vector2(0, -2));
            Wait(dice.Next(6));
            // The request may have been refused, or the way there may take longer than the wait.
            if (Scene.mapId != Trial || Scene.localPlayer == null) return;
            // In one of three cases the player falls, if there is a monster to do it; otherwise
            // all monsters do. They are copied first, because a death may change the list during
            // the loop.
            if (dice.Next(3) == 0 && Scene.monsters.Count > 0) CombatUtils.TriggerDead(Me, Scene.monsters[0]);
            else foreach (var monster in Scene.monsters.ToArray()) CombatUtils.TriggerDead(monster, Me);
        });
    }

    private IEnumerable<Deed> Line()
    {
        yield return new("the line is cut", dice =>
        {
            for (var times = dice.Next(1, 4); times > 0; times--)
            {
                _servers.Tell(static world => Hero(world)?.Peer?.Close());
                // The game notices it now, or with the next request.
                if (dice.Next(2) == 0 && Scene.HeartBeater is { } heart && !heart.IsPaused()) heart.SetHeartBeatOutTime();
                Wait(dice.NextDouble());
            }
        });
        // The connection stays open but nobody handles what arrives. Rest knows this state by the
        // missing handler and lets the heartbeat run out.
        yield return new("the line falls silent", _ => _servers.Tell(static world => Hero(world)?.Peer?.Received = null));
        yield return new("the server is in a mood", dice =>
        {
            var (request, refusal) = s_moods[dice.Next(s_moods.Length)];
            // A request without a refusal falls through to silence, so it is silenced in two of
            // three cases and late in one. The answer stays in force until Rest clears it or the
            // servers are replaced.
            var answer = dice.Next(3) switch
            {
                0 => Answer.Late(dice.NextDouble() * 3),
                1 when refusal != null => Answer.No(refusal),
                _ => Answer.Silence,
            };
            _servers.Tell(world => world.Answers[request] = answer);
        });
        yield return new("the servers start anew", _ =>
        {
            _servers = RestartServers(_servers).GetAwaiter().GetResult();
            // The old one is bound to the servers it was made with.
            _other = new(_servers);
        });
        yield return new("long frame", _ => Step(1, 1.5f));
        // The exact comparison holds because _frame only ever gets one of these two constants.
        yield return new("the machine is slow, or no longer", _ => _frame = _frame == SlowFrame ? UsualFrame : SlowFrame);
        yield return new("look elsewhere", dice =>
        {
            Device.Window.Push(new InputEvent(InputEventKind.FocusLost));
            Wait(dice.NextDouble());
            Device.Window.Push(new InputEvent(InputEventKind.FocusGained));
        });
        yield return new("low memory", _ => Device.Window.Push(new InputEvent(InputEventKind.LowMemory)));
        // Rest brings back 1920 by 1080.
        yield return new("other window", dice => Device.Window.Resize(dice.Next(2) == 0 ? 1920 : 1440, 1080));
    }

    private IEnumerable<Deed> Others()
    {
        yield return new("the other walks", dice =>
        {
            // Up to three units along each axis, both ends included.
            if (_other.Self is { } one) _other.WalkTo(new(one.m_x + dice.Next(-3, 4), one.m_y + dice.Next(-3, 4)));
        });
        yield return new("the other rides", dice => _other.Ride(dice.Next(2) == 0));
        // Strikes at code 0 when the player is in no map.
        yield return new("the other strikes", _ => _other.Strike(Scene.localPlayer?.code ?? 0));
        yield return new("the other travels", dice => _other.GoTo(dice.Next(2) == 0 ? City : Field));
    }

    /// <summary>
    /// An empty list gives null and draws no number from the dice.
    /// </summary>
    private static T? AnyOf<T>(IReadOnlyList<T> all, Random dice) where T : class => all.Count > 0 ? all[dice.Next(all.Count)] : null;

    /// <summary>
    /// Null while the player has no character on the server, for instance after a cut line, so
    /// callers that can't rule this out have to check.
    /// </summary>
    private static Sample.Player? Hero(GameServer world) => world.Players.FirstOrDefault(static player => player.Hero.Account != Bystander.Account);

    private void TapAnyButton(Random dice)
    {
        var buttons = EngineObject.FindAllOfType<Button>().Where(static button => button.IsActiveAndEnabled && button.Interactable).ToArray();
        if (AnyOf(buttons, dice) is { } button) Touch(button.Transform);
    }

    private void Touch(Transform widget)
    {
        // Taps a place on the screen, so a widget that covers this one gets the tap instead.
        // Without a camera for its canvas nothing is tapped.
        if (Canvas.Above(widget)?.ViewCamera != null) Press(MiddleOf(widget));
    }

    private void PushPad(Vector2 way, double seconds)
    {
        var pad = new Vector2(190, 170);
        Push(InputEventKind.FingerDown, pad);
        // The finger gets a frame of its own on the pad before it moves, and it stays down until
        // the time is over.
        Step();
        Push(InputEventKind.FingerMove, pad + way);
        Wait(seconds);
        Push(InputEventKind.FingerUp, pad + way);
        Step();
    }

    /// <summary>
    /// Finger down and up arrive in the same frame.
    /// </summary>
    private void Press(Vector2 place)
    {
        Push(InputEventKind.FingerDown, place);
        Push(InputEventKind.FingerUp, place);
        Step();
    }

    private void Push(InputEventKind kind, Vector2 place) => Device.Window.Push(new InputEvent(kind) { Position = place });

    private void Key(KeyCode key)
    {
        Device.Window.Push(new InputEvent(InputEventKind.KeyDown) { Key = key });
        Device.Window.Push(new InputEvent(InputEventKind.KeyUp) { Key = key });
        Step();
    }

    private static void WalkTo(Vector2? place)
    {
        if (IsInWorld && place is { } there) Me.SetMoveTarget(there, null);
    }

    /// <summary>
    /// Only a wish: the map changes when the server grants it, and outside the world nothing is
    /// sent.
    /// </summary>
    private static void Ask(uint map) => Send(new U2GS_RequestEnterMap { m_mapDataID = map });

    private static void Send(BaseMessage message)
    {
        if (IsInWorld) Networker.Instance.SendMessage(message);
    }

    public override void Dispose()
    {
        // A cut line is part of the play, so its errors are taken out before the base class cleans
        // up.
        Errors.RemoveAll(IsOfLine);
        base.Dispose();
        _host.Dispose();
        _other?.Dispose();
        // The servers go last, after the game and the other player. The constructor may call this
        // half done, so either may still be null.
        _servers?.DisposeAsync().AsTask().GetAwaiter().GetResult();
    }
}
