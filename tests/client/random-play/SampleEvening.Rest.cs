using HUD.NHUD;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Network;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

// The way back to a quiet moment in the city, and what must always hold there.
internal sealed partial class SampleEvening
{
    private const int FramesToRest = 4000;
    private const uint Slash = 1001;

    // What a cut line leaves in the log.
    private static readonly string[] s_lineErrors =
        ["TcpClient.Connected == false", "SocketClient.OnDisconnected", "Connection refused"];

    private static readonly (string Panel, string Button, string Opened, string Close)[] s_panels =
    [
        (Menu, "Menu/Hero", "HeroPanel", "Box/Close"),
        (Menu, "Menu/Settings", "SettingsPanel", "Box/Close"),
        (Menu, "Chat", "ChatPanel", "Box/Close"),
        ("MiniMapPanel", "Panel", "WorldMapPanel", "Panel/Panel/Close"),
    ];

    private static readonly (string Panel, string Button)[] s_waysOn =
    [
        ("CreateRolePanel", "Box/Create"), ("ChooseRolePanel", "Box/Enter"), ("GameServerPanel", "Box/Rows/Row(Clone)"), ("LoginPanel", "Box/Enter"),
        ("ResultPanel", "Leave"), ("TaskDialoguePanel", "Next"), ("DeadPanel", "Panel/Panel/bgBox/PanelSite/btnGroup/normalBtn"),
    ];

    // The city's door and statue.
    private static readonly string[] s_labels = ["Amber Meadows", "Aldric the First"];

    private readonly string[] _atFirst;

    private string State => $"map {Scene.mapId}, in world {IsInWorld}, connected {Networker.Instance.isConnected}, "
        + $"screen free {Scene.IsScreenFree}, fight waits {Scene.IsCombatWait}, settling {Scene.IsSettling}, dead {Scene.localPlayer?.IsDead()}, "
        + $"by gate {IsByGate}, the other on {_other.Map}{(_other.Self == null ? " (coming)" : "")}, "
        + $"hint {CSGuideManager.Instance.ShownGuideId}, task {TaskManager.Instance.isInTaskAction}, {Mirad.Holds.Describe()}, "
        + $"panels {string.Join(' ', EngineObject.FindAllOfType<UIScene>().Where(static panel => panel.active).Select(static panel => panel.Name))}";

    public void CalmDown()
    {
        Check();
        Rest();
        Check();
        var now = WhatIsThere;
        Assert.True(now.ToHashSet().SetEquals(_atFirst),
            $"New: {string.Join(", ", now.Except(_atFirst))}. Gone: {string.Join(", ", _atFirst.Except(now))}.");
        Assert.Equal(1, Clock.Scale);
        // It counts by the server's clock, which is the machine's and slower than the game's here.
        TaskManager.Instance.CloseDialogTime = 0;
        foreach (var (panel, button, opened, close) in s_panels)
        {
            Tap(panel, button);
            Wait(1.2);
            Assert.True(CanTap(opened, close), $"{opened} doesn't open.");
            Tap(opened, close);
            Wait(1.2);
            Assert.False(CanTap(opened, close), $"{opened} doesn't close.");
        }
        Walks();
        Strikes();
        IsSeenAlike();
        PlaysByItself();
        Check();
    }

    /// <summary>What nobody may leave behind: characters, names over heads, sounds, effects, holds, and widgets that take taps.</summary>
    private static string[] WhatIsThere =>
    [
        // Townsfolk leave when the game runs slowly.
        .. Scene.FindAll(static one => one is not RobotPlayer).CountBy(static one => one.GetType().Name)
            .Select(static kind => $"{kind.Value} {kind.Key}"),
        .. Find<Transform>("TextFollowPanel", "").GetAllInChildren<Text>()
            .Where(static text => text.Tint.a > 0 && text.Value != "" && !s_labels.Contains(text.Value))
            .Where(static text => !Scene.FindAll(one => IsCalled(one, text.Value)).Any())
            .Select(static text => $"over nobody's head: {text.Value}"),
        .. SFXSystem.Instance.Sources.Where(static source => source != null && source.IsPlaying)
            .Select(static source => $"sound {source.Clip?.Name}"),
        .. Enumerable.Range(0, 32 * 18).Select(static at => TakerAt(new(at % 32 * 60 + 30, at / 32 * 60 + 30))).OfType<Transform>().Distinct()
            .Select(PathOf),
        $"{VFXManager.Instance.ActiveCount} effects", $"held {Mirad.Holds.Describe()}",
        .. Enumerable.Range(0, 32).SelectMany(Stage.Current.On).OfType<CanvasPicture>()
            .Except(EngineObject.FindAllOfType<Canvas>().SelectMany(static canvas => canvas.Pictures))
            .Select(static picture => $"a picture of {picture.VertexCount} corners without its canvas"),
    ];

    // Pets are no entities of the scene.
    private static bool IsCalled(Entity? one, string name) =>
        one is Character who && (HUDTool.GetName(who) == name || who is VeRazov.Player owner && IsCalled(owner.Pet, name));

    /// <summary>Whether a tap on the widget reaches it.</summary>
    private static bool CanTap(string panel, string path) =>
        UIManager.Instance.FindUISceneByName(panel).OrNull()?.Transform.Find(path).OrNull() is { } widget
            && TakerAt(MiddleOf(widget))?.IsChildOf(widget) == true;

    /// <summary>The widget that gets a tap there.</summary>
    private static Transform? TakerAt(Vector2 place)
    {
        var hits = new List<UiHit>();
        EventSystem.CastAll(place, hits);
        return hits.Count > 0 ? hits[0].GameObject!.Transform : null;
    }

    private static string PathOf(Transform widget) => widget.Parent is { } parent ? $"{PathOf(parent)}/{widget.Name}" : "";

    private void Rest()
    {
        _frame = UsualFrame;
        Device.Window.Resize(1920, 1080);
        LuaCallCS.SetAIControl((int)EAutoBattle.Close);
        _other.Stop();
        _servers.Tell(static world => world.Answers.Clear());
        // The game would notice it within half a minute.
        if (_servers.Ask(static world => Hero(world)?.Peer is { Received: null }) && Scene.HeartBeater is { } heart && !heart.IsPaused())
            heart.SetHeartBeatOutTime();
        var asked = 0;
        // What waits for the screen begins only a frame after it is free, and a wish to leave that waited for a cut line may only now be granted.
        for (int frame = 0, calm = 0; calm < 40; frame++)
        {
            Assert.True(frame < FramesToRest, $"The player can't go on: {State}");
            var goesOn = GoOn();
            if (frame >= asked)
            {
                if (_other.Self == null)
                {
                    // The server's mood may have swallowed its login, or its way into a map.
                    _other.Dispose();
                    _other = new(_servers);
                }
                else if (_other.Map != City) _other.GoTo(City);
                if (goesOn && (Scene.mapId != City || IsByGate)) Ask(City);
                // The line may take the wish with it.
                asked = frame + 200;
            }
            // The last character may still be waited for.
            var areAlone = _servers.Ask(static world => world.Players.Count == 2);
            calm = IsCalm && areAlone && _other.Self != null && _other.Map == City ? calm + 1 : 0;
            Step();
            Thread.Sleep(1 + frame / 200);
        }
        // The back key leads out of every panel, and at last asks whether to leave the game.
        for (var presses = 0; SinglePanelManger.Instance.messageBoxPanel is not { active: true }; presses++)
        {
            Assert.True(presses < 10, $"The back key closes nothing: {State}");
            Key(KeyCode.Escape);
            Wait(0.5);
        }
        GoOn();
        Wait(1);
    }

    // The next walk could lead through it.
    private static bool IsByGate => Scene.transferDoor.Exists(static gate => Vector2.Distance(gate.position2d, Me.position2d) < 12);

    // A connection that has just been made is not yet the way back into the world.
    private static bool IsCalm => IsInWorld && Networker.Instance.isConnected && Scene.HeartBeater?.IsConnecting() != true
        && Scene.mapId == City && !IsByGate && Scene.IsScreenFree && !Scene.IsCombatWait && !Me.IsDead() && !Me.IsMoveState()
        && Me.BuffList.Count == 0 && !TaskManager.Instance.isInTaskAction;

    /// <summary>Taps what leads back into the world, wherever the player is. True once it is there.</summary>
    private bool GoOn()
    {
        if (LuaCallCS.UIIsOpenByName("LoginPanel")) Find<InputField>("LoginPanel", "Box/Account").Value = "Someone";
        if (LuaCallCS.UIIsOpenByName("CreateRolePanel"))
            Find<InputField>("CreateRolePanel", "Box/Name").Value = $"Ilka{(int)(Clock.Time * 10) % 1000}";
        if (WayOn() is { } button) Touch(button);
        else if (IsInWorld && TaskManager.Instance.isInTaskAction) PushPad(new(0, 60), 0.1);
        else return IsInWorld && !Me.IsDead();
        return false;
    }

    private static Transform? WayOn()
    {
        if (SinglePanelManger.Instance.messageBoxPanel is { active: true } box)
        {
            // Where there is a choice, the second button stays in the game as it is.
            var no = box.Transform.Find("NoBtn")!;
            return no.GameObject.ActiveSelf ? no : box.Transform.Find("OkBtn");
        }
        if (CSGuideManager.Instance.ShownGuideId is > 0 and var hint && GuideGroups.Instance.Get(hint) is { } step)
            return GuideStep.Widget(UIManager.Instance.FindUISceneByName(step.ui), step.com)?.Transform;
        return s_waysOn.Where(static way => CanTap(way.Panel, way.Button)).Select(static way => Find<Transform>(way.Panel, way.Button))
            .FirstOrDefault();
    }

    private void Walks()
    {
        var start = Me.position2d;
        PushPad(new(0, start.y > MapSource.Middle.y - 10 ? -60 : 60), 1);
        Wait(0.5);
        Assert.True(Vector2.Distance(start, Me.position2d) > 1, "The control pad is dead.");
        // Somebody who stands where the pad led may begin to talk.
        Rest();
        var target = MapSource.Middle + new Vector2(2, Me.position2d.y > MapSource.Middle.y - 10 ? -14 : -6);
        Assert.True(Me.SetMoveTarget(target, null), "The player refuses to walk.");
        // From anywhere in the city.
        for (var seconds = 0; seconds < 30 && Vector2.Distance(target, Me.position2d) > 0.5f; seconds++) Wait(1);
        Assert.True(Vector2.Distance(target, Me.position2d) < 0.5f, $"The player stands at {Me.position2d} and not at {target}.");
        Wait(0.5);
    }

    private void Strikes()
    {
        var before = _servers.Ask(static world => Hero(world)!.Cast);
        Me.UseSkill(Slash, null, 0);
        Wait(1);
        Assert.NotSame(before, _servers.Ask(static world => Hero(world)!.Cast));
    }

    /// <summary>The automatic battle kills somebody, and a tapped task leads on.</summary>
    private void PlaysByItself()
    {
        Ask(Field);
        // This panel opens with the player's last choice.
        Manage("reach the field", static () => Scene.mapId == Field && LuaCallCS.UIIsOpenByName("UseSkillPanel"));
        LuaCallCS.SetAIControl((int)EAutoBattle.Auto);
        var monsters = Alive();
        Manage("kill anybody", () => monsters.Except(Alive()).Any());
        var tasks = TaskManager.Instance;
        var task = tasks.GetCurrentTaskID();
        var progress = tasks.GetCurProgress(task);
        Manage("go on with the task", () =>
        {
            if (!tasks.isInTaskAction && CanTap(Menu, "Task")) Touch(Find<Transform>(Menu, "Task"));
            return task == 0 || tasks.GetCurrentTaskID() != task || tasks.GetCurProgress(task) != progress;
        });
        Rest();

        void Manage(string what, Func<bool> isDone)
        {
            for (var seconds = 0; !isDone(); seconds++)
            {
                Assert.True(seconds < 150, $"The player doesn't {what}: {State}");
                if (WayOn() is { } button) Touch(button);
                Wait(1);
            }
        }

        ulong[] Alive() => _servers.Ask(static world =>
            Hero(world)!.Map.Monsters.Where(static monster => monster.Hp > 0).Select(static monster => monster.Code).ToArray());
    }

    /// <summary>The player and the other see each other as they are.</summary>
    private void IsSeenAlike()
    {
        Assert.True(_other.Seen.TryGetValue(Me.code, out var me), "The others don't see the player.");
        Assert.Equal((Me.position2d.x, Me.position2d.y, Me.IsOnMount()), (me!.m_x, me.m_y, me.m_mountStatus == 1), Near);
        var other = Scene.FindEntity(_other.Code);
        Assert.True(other != null, "The player doesn't see the other.");
        var self = _other.Self!;
        Assert.Equal((self.m_x, self.m_y, self.m_mountStatus == 1), (other!.position.x, other.position.z, ((Character)other).IsTryOnMount()), Near);

        static bool Near((float X, float Z, bool Rides) a, (float X, float Z, bool Rides) b) =>
            Math.Abs(a.X - b.X) < 1 && Math.Abs(a.Z - b.Z) < 1 && a.Rides == b.Rides;
    }

    private static bool IsOfLine(string error) => s_lineErrors.Any(error.Contains);

    private void Check()
    {
        Errors.RemoveAll(IsOfLine);
        Assert.Empty(Errors);
        Assert.DoesNotContain(ServerLog, line => !line.Contains(" is refused: "));
    }
}
