using Common;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Network;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>A player who tries everything in the sample world, on a bad line and a slow machine.</summary>
internal sealed class SampleEvening : EndToEndTest, IPlayground
{
    private const uint City = 1001, Field = 1002, Trial = 1003;

    // What a cut line leaves in the log.
    private static readonly string[] s_lineErrors = ["TcpClient.Connected == false", "SocketClient.OnDisconnected", "Connection refused"];

    private readonly Servers _servers;

    public SampleEvening()
    {
        _servers = StartServers().GetAwaiter().GetResult();
        GameStart.Start();
        Create("Ilka");
    }

    private static GameSceneManager Scene => GameSceneManager.Instance;
    private static LocalPlayer Me => Scene.localPlayer!;
    private static bool IsInWorld => Scene.localPlayer != null && Scene.IsLoadingAllOk && LuaCallCS.UIIsOpenByName("NewMainMenuPanel");

    public IReadOnlyList<Deed> Deeds => field ??= [.. Taps(), .. World()];

    public void Wait(double seconds)
    {
        for (double passed = 0; passed < seconds; passed += 0.05) Step(1, 0.05f);
        Thread.Sleep(2); // Sockets take their own time.
    }

    private IEnumerable<Deed> Taps()
    {
        // More often than anything else.
        for (var i = 0; i < 6; i++) yield return new("tap a button", TapAnyButton);
        yield return new("tap anywhere", dice => Press(new Vector2(dice.Next(1280), dice.Next(720))));
        yield return new("pad", dice =>
        {
            var pad = new Vector2(190, 170);
            Push(InputEventKind.FingerDown, pad);
            Step();
            Push(InputEventKind.FingerMove, pad + new Vector2(dice.Next(-80, 80), dice.Next(-80, 80)));
            Wait(dice.NextDouble() * 3);
            Push(InputEventKind.FingerUp, pad);
        });
        yield return new("back key", _ =>
        {
            Device.Window.Push(new InputEvent(InputEventKind.KeyDown) { Key = KeyCode.Escape });
            Device.Window.Push(new InputEvent(InputEventKind.KeyUp) { Key = KeyCode.Escape });
        });
        yield return new("type", dice => Device.Window.Push(new InputEvent(InputEventKind.Text) { Text = dice.Next(2) == 0 ? "hello" : "[!0]<b>" }));
    }

    private IEnumerable<Deed> World()
    {
        yield return new("map", dice => Ask(dice.Next(3) switch { 0 => City, 1 => Field, _ => Trial }));
        yield return new("death", _ => _servers.Tell(static world =>
        {
            if (world.Players.FirstOrDefault() is { } me && me.Map.Monsters.FirstOrDefault() is { } wolf) me.Map.ApplyDamage(me, wolf, 0, me.Hp, 0);
        }));
        yield return new("the line is cut", _ => _servers.Tell(static world => world.Players.FirstOrDefault()?.Peer?.Close()));
        yield return new("long frame", _ => Step(1, 1.5f));
        yield return new("other window", dice => Device.Window.Resize(dice.Next(2) == 0 ? 1280 : 960, 720));
        yield return new("cast", dice => Scene.localPlayer?.UseSkill((uint)dice.Next(1001, 1005), null, 0));
    }

    private void TapAnyButton(Random dice)
    {
        var buttons = EngineObject.FindAllOfType<Button>().Where(button => button.IsActiveAndEnabled && button.Interactable).ToArray();
        if (buttons.Length > 0) Tap(buttons[dice.Next(buttons.Length)].Transform);
    }

    private void Push(InputEventKind kind, Vector2 place) => Device.Window.Push(new InputEvent(kind) { Position = place });

    private void Press(Vector2 place)
    {
        Push(InputEventKind.FingerDown, place);
        Push(InputEventKind.FingerUp, place);
        Step();
    }

    private static void Ask(uint map)
    {
        if (IsInWorld) Networker.Instance.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = map });
    }

    public void CalmDown()
    {
        Check();
        Until(() => GoOn() && Networker.Instance.isConnected && Scene.IsScreenFree && !Scene.IsCombatWait);
        GoHome();
        Wait(3);
        // A wish to leave that waited for a cut line may only now be granted.
        GoHome();
        foreach (var panel in (string[])["HeroPanel", "SettingsPanel", "ChatPanel", "WorldMapPanel"]) LuaCallCS.TryCloseUIScene(panel);
        Wait(1);
        Check();
        Assert.Equal(1, Clock.Scale);
        Assert.True(Me.HasFlag(ECharacterFlag.Active), "The player can't act.");
        var start = Me.position2d;
        var target = MapSource.Middle + new Vector2(2, start.y > MapSource.Middle.y - 10 ? -14 : -6);
        Assert.True(Me.SetMoveTarget(target, null), "The player refuses to walk.");
        Wait(6);
        Assert.True(Vector2.Distance(start, Me.position2d) > 1, "The player doesn't walk.");
        var place = _servers.Ask(static world => world.Players.Single());
        Assert.True(place.DistanceTo(Me.position.x, Me.position.z) < 1,
            $"The server has the player at ({place.X}, {place.Z}), the game at {Me.position}.");
    }

    private void GoHome()
    {
        var frames = 0;
        Until(() =>
        {
            // Asked again from time to time, since the line may take a wish with it.
            if (frames++ % 200 == 0 && Scene.mapId != City) Ask(City);
            return GoOn() && Scene.mapId == City && Scene.IsScreenFree;
        });
    }

    private void Check()
    {
        Errors.RemoveAll(error => s_lineErrors.Any(error.Contains));
        Assert.Empty(Errors);
        Assert.Empty(ServerLog);
    }

    /// <summary>Does what leads back into the world, wherever the player is.</summary>
    private bool GoOn()
    {
        if (IsInWorld && !Me.IsDead() && !Scene.IsSettling && !LuaCallCS.UIIsOpenByName("TaskDialoguePanel")) return true;
        if (SinglePanelManger.Instance.messageBoxPanel is { active: true } box) Tap(box.Transform.Find("OkBtn")!);
        else if (LuaCallCS.UIIsOpenByName("CreateRolePanel"))
        {
            Find<InputField>("CreateRolePanel", "Box/Name").Value = $"Ilka{(int)(Clock.Time * 10) % 1000}";
            Tap("CreateRolePanel", "Box/Create");
        }
        else if (LuaCallCS.UIIsOpenByName("ChooseRolePanel")) Tap("ChooseRolePanel", "Box/Enter");
        else if (LuaCallCS.UIIsOpenByName("GameServerPanel"))
        {
            if (Find<Transform>("GameServerPanel", "Box/Rows") is { ChildCount: > 0 } rows) Tap(rows.Child(0));
        }
        else if (LuaCallCS.UIIsOpenByName("LoginPanel"))
        {
            Find<InputField>("LoginPanel", "Box/Account").Value = "Someone";
            Tap("LoginPanel", "Box/Enter");
        }
        else if (LuaCallCS.UIIsOpenByName("ResultPanel")) Tap("ResultPanel", "Leave");
        else if (LuaCallCS.UIIsOpenByName("TaskDialoguePanel")) Press(new Vector2(640, 100));
        else if (IsInWorld && Me.IsDead()) Networker.Instance.SendMessage(new U2GS_PlayerReborn { m_reviveID = 1 });
        return false;
    }

    public override void Dispose()
    {
        Errors.RemoveAll(error => s_lineErrors.Any(error.Contains));
        base.Dispose();
        _servers.DisposeAsync().AsTask().GetAwaiter().GetResult();
    }
}
