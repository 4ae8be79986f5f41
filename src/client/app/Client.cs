/*
 * Ties one running game together. Initialize finds the platform components and creates the network
 * session and three managers; after that ClientProxy calls MainLoop and LateLoop in each frame and
 * Uninitialize when the game quits. Both loops hand a fixed array of steps to
 * ClientProxy.RunParts, so the order of an array is the order of work within the frame.
 */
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

    /// <summary>
    /// MainLoop runs in the frames after this, so the managers it updates must exist by then:
    /// VoIPManager is created here, StateMachine, VFXManager, HUDManager and UIClickEffect in
    /// earlier start-up steps.
    /// </summary>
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
        // A failure to find the login type is logged but does not end Initialize, so the session
        // and the managers are still created.
        try
        {
            PlatformToGame.findLoginType();
        }
        catch (Exception e)
        {
            ClientProxy.LogCaught(e);
        }
    }

    private static readonly Action<float>[] s_main =
    [
        static dt => StateMachine.Instance.Update(dt),
        static dt => VFXHelper.VFXLimitUpdate(dt),
        static _ => VFXManager.Instance.Update(GameTime.CurTime),
        static dt => VoIPManager.Instance.Update(dt),
        static dt => UIManager.Instance.UpdateESComponentState(dt),
        static _ => UIClickEffect.Instance.Update(),
        static dt => SFXManager.Instance.Update(dt),
        static dt => UIManager.Instance.Update(dt),
        static _ => HUDManager.Instance.HandleHudChangedCharacters(),
        static dt => AvatarManager.Instance.Update(dt),
    ];

    private static readonly Action<float>[] s_late =
    [
        static dt => Networker.sharedInstance.Update(dt),
        static dt => HUDSys.Refrash(dt),
        static dt => GameObjectPoolManager.Instance.Update(dt),
    ];

    /// <param name="deltaTime">Scaled seconds since the last frame.</param>
    public void MainLoop(float deltaTime)
    {
        // The clock moves before the parts run, because VFXManager is updated with CurTime and
        // must get the time of this frame.
        GameTime.CurTime += deltaTime;
        ClientProxy.RunParts(s_main, deltaTime);
    }

    /// <summary>The second half of a frame: dispatches the server's messages and positions the overhead displays.</summary>
    public void LateLoop(float deltaTime) => ClientProxy.RunParts(s_late, deltaTime);

    public void Uninitialize()
    {
        Safely.Run(Launcher.PlatformToolPlugin.StopPointer);
        ResourcesManager.sharedInstance.Release();
    }
}
