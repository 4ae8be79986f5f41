using System.Collections;
using Common;
using Mirad;
using Network.Messages;
using VeRazov;
using StateMachine = Mirad.StateMachine;

namespace Network;

/// <summary>Ways to leave a session: back to the login, restart, or exit.</summary>
public sealed partial class HeartBeaterChecker
{
    private const float LoginFarLayersDistance = 200;
    private static readonly TimeSpan LoginGracePeriod = TimeSpan.FromSeconds(180);

    /// <summary>The message with which the session ends. The player only has to confirm it.</summary>
    private Question? _farewell;

    /// <summary>True while the player reads that message. Nothing revives the session then.</summary>
    private bool IsOver => _farewell is { IsPending: true };

    /// <summary>A publisher's login expires at the end of the day on which it was made.</summary>
    public void OnApplicationReturn()
    {
        if (GameConfigManager.Instance.loginType != LOGIN_TYPE.SDK || App.Platform != PlatformId.Android) return;
        if (GameSceneManager.Instance.localPlayer == null) return;
        var now = WallClock.LocalNow;
        if (now.Date != LoginTime.Date && now - LoginTime > LoginGracePeriod) BackToLogin();
    }

    /// <summary>Returns to the login. While a map is loading, this is only possible if the session is lost.</summary>
    public void BackToLogin()
    {
        if (GameSceneManager.Instance.IsLoadingAllOk || !_session.isConnected || IsConnecting()) GoToLogin();
    }

    private void GoToLogin()
    {
        // On the way into the first map, the login's scene is still active.
        if (Scenes.ActiveName == ClientProxy.LoginScene && !GameSceneManager.IsOnTheWay && GameSceneManager.Instance.localPlayer == null)
        {
            LocalPlayer.ForgetNews();
            ScriptTables.TellPanel("GameServerPanel", "OnClickBack");
            return;
        }
        Root.UILoadingCoro.OrNull()?.StopAllTasks();
        m_curState = RunState.Pause;
        _farewell?.TakeBack();
        Safely.Run(CSGuideManager.Instance.CloseGuide);
        if (_session.m_gameSeverMsgInited) _session.SendMessage(new U2GS_Logout());
        _session.Disconnect();
        _session.GiveUp();
        Safely.Run(() =>
        {
            UIManager.Instance.CloseAllScene(false);
            // The login's script shows the UI again.
            UIManager.Instance.HideAllUIScene(null, "");
            UIManager.Instance.EnableAllSceneCanvas(false);
        });
        GameSceneManager.Instance.StopLoading();
        GameSceneManager.Instance.IsChangedSceneAsset = true;
        Safely.Run(GameSceneState.ReleaseAll);
        SinglePanelManger.Instance.GameLoadingPanel.OrNull()?.StartLoading();
        SinglePanelManger.Instance.GameLoadingPanel.OrNull()?.SetLoadingProgress(0);
        Root.coro!.StartTask(DoBackToLogin());
    }

    /// <summary>Unloads the world and starts the login, one step per frame.</summary>
    public IEnumerator DoBackToLogin()
    {
        try
        {
            foreach (var (progress, step) in StepsToLogin())
            {
                Safely.Run(step);
                if (progress > 0) SinglePanelManger.Instance.GameLoadingPanel.OrNull()?.SetLoadingProgress(progress);
                yield return Root.defaultWaitForEndOfFrame;
            }
        }
        finally
        {
            Scenes.ReleaseUnused();
            GC.Collect();
        }
    }

    private static (float Progress, Action Step)[] StepsToLogin() =>
    [
        (0.2f, () =>
        {
            Safely.Run(BattleUIManager.Instance.Uninitialize);
            Safely.Run(RemoveLocalPlayer);
            GameSceneManager.Instance.UnloadSceneEntitys();
        }),
        (0.4f, GameSceneManager.Instance.LoadNullLevel),
        (0.6f, ClientProxy.LoadLoginScene),
        (0.8f, () =>
        {
            GameSceneManager.Instance.ForgetMap();
            SinglePanelManger.Instance.EnableRefreshResources(true);
            CameraManager.Instance.EnableMainCamera(false);
            CameraManager.Instance.EnableCameraControl(false);
        }),
        (0, () =>
        {
            CameraManager.Instance.LoadCamera();
            CameraManager.Instance.SetCameraLayerCullDistances(LoginFarLayersDistance);
            HUDSchemeManager.Destroy();
        }),
        (1, () =>
        {
            var login = new LuaExecState();
            login.InitLua("gamestate/LoginState.lua");
            StateMachine.Instance.ChangeState(login, true);
        }),
        (0, ClientProxy.PlayLoginMusic),
        // What is open already, such as notices and waits, isn't drawn otherwise.
        (0, () => UIManager.Instance.EnableAllSceneCanvas(true)),
        (0, () => SinglePanelManger.Instance.GameLoadingPanel.OrNull()?.EndLoading()),
    ];

    private static void RemoveLocalPlayer()
    {
        if (GameSceneManager.Instance.localPlayer is not { } player)
        {
            LocalPlayer.ForgetNews();
            return;
        }
        player.BackToLogin();
        GameSceneManager.Instance.entities?.Remove(player.code);
        player.Uninitialize();
    }

    /// <summary>Offers a restart if the server requires newer resources.</summary>
    public void TryForceUpdateRes()
    {
        if (Versions.Compare(m_resVersion.ToString(), GameLocalVersion.Instance.resVersion) <= 0) return;
        BattleUIManager.Instance.OpenConfirmBox(Text("ForceUpdateResTip"), Text("SURE"), PlatformToGame.restarAPP);
    }

    /// <summary>Shows a message whose only button leads to the login.</summary>
    public void ShowGoLogin(string? text)
    {
        m_curState = RunState.Pause;
        _session.GiveUp();
        ShowLastBox(string.IsNullOrEmpty(text) ? Text("GSConnectTimeOut") : text, GoToLogin);
    }

    /// <summary>Called when the server rejects this version. Other result codes are ignored.</summary>
    public void BeginUpdateResource(int code)
    {
        if (code is not (137014 or 137015 or 143007)) return;
        m_curState = RunState.Pause;
        ShowLastBox($"{ErrorMessageData.Get(code)?.ErrorString ?? Text("Sever_Update_text1")} Code:{code}", PlatformToGame.restarAPP);
    }

    /// <summary>Called when the player's time for today is over. Other result codes are ignored.</summary>
    public void ExitGame(int code)
    {
        if (code != 143002) return;
        m_curState = RunState.Pause;
        ShowLastBox($"{ErrorMessageData.Get(code)?.ErrorString ?? LuaCallCS.String0("BranchAuto2359")} Code:{code}", ClientProxy.DoQuit);
    }

    private static string Text(string key) => TextManager.Instance.GetStringByName(key);

    private void ShowLastBox(string text, Action action)
    {
        // The first message tells why the session has ended.
        if (IsOver) return;
        _farewell = SinglePanelManger.Instance.messageBoxPanel.OrNull()?.Open(text, Text("SURE"), "", action, null, false, mustBeAnswered: true);
    }
}
