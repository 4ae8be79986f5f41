using Common;
using Network;
using ZuzOzidi;
using ZuzOzidi.VFX;

namespace Mirad;

/// <summary>The running game: its platform interface, its session with the server, and its main loop.</summary>
public sealed class Client
{
    private PlatformInterface? m_platformSDK;
    public PlatformToGame? m_platToGame;
    private Networker? m_netSession;

    public void Initialize()
    {
        InitSDK();
        m_netSession = Networker.sharedInstance;
        m_netSession.Initialize();
        GameSceneManager.Create();
        GameSettingManager.Create();
        VoIPManager.Create();
    }

    private void InitSDK()
    {
        var o = Host.Receiver;
        m_platformSDK = KivoUtils.RequireComponent<PlatformInterface>(o);
        m_platToGame = KivoUtils.RequireComponent<PlatformToGame>(o);
        try
        {
            PlatformToGame.findLoginType();
        }
        catch (Exception e)
        {
            ClientProxy.LogCaught(e);
        }
    }

    /// <param name="deltaTime">Scaled seconds since the last frame.</param>
    public void MainLoop(float deltaTime)
    {
        GameTime.CurTime += deltaTime;
        StateMachine.Instance.Update(deltaTime);
        VFXHelper.VFXLimitUpdate(deltaTime);
        VFXManager.Instance.Update(GameTime.CurTime);
        VoIPManager.Instance.Update(deltaTime);
        UIManager.Instance.UpdateESComponentState(deltaTime);
        UIClickEffect.Instance.Update();
        SFXManager.Instance.Update(deltaTime);
        UIManager.Instance.Update(deltaTime);
        HUDManager.Instance.HandleHudChangedCharacters();
        AvatarManager.Instance.Update(deltaTime);
    }

    /// <summary>The second half of a frame: dispatches the server's messages and positions the overhead displays.</summary>
    public void LateLoop(float deltaTime)
    {
        Networker.sharedInstance.Update(deltaTime);
        HUDSys.Refrash(deltaTime);
        GameObjectPoolManager.Instance.Update(deltaTime);
    }

    public void Uninitialize()
    {
        Safely.Run(Launcher.PlatformToolPlugin.StopPointer);
        ResourcesManager.sharedInstance.Release();
    }
}
