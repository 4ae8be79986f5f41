using Common;
using Mirad;

namespace UniCinematic;

/// <summary>Plays the cinematics of maps and scripts, one file at a time. A clip can interrupt another, which continues afterwards.</summary>
public sealed partial class CinematicManager : CinematicPlayback
{
    // The last one goes on first.
    private readonly List<CinematicClipData> m_runningCinematicClip = [];
    private GameObject? m_cinematicRoots;
    private Transform? m_cinematicLights;
    private string m_cinematicDataPath = "";
    private bool m_isSpecCinematics;

    // The clip that is ending, so that end callbacks can still ask what kind it was.
    private CinematicClipData? _ending;

    public static CinematicManager Instance => Holder.Instance.Manager;

    /// <summary>The parent of all actors that cinematics create.</summary>
    public GameObject? cinematicRoots => m_cinematicRoots;

    /// <summary>Lights that are on during clips that don't loop.</summary>
    public Transform? cinematicLights { set => m_cinematicLights = value; }

    public static void Create() => Holder.Create();

    public static void Destroy() => Holder.Destroy();

    public void Initialize() => EngineObject.KeepAcrossLoads(m_cinematicRoots = new GameObject(CinematicDef.DefaultCinematicRootName));

    public void Uninitialize() => KivoUtils.DestroyImmediate(m_cinematicRoots);

    /// <summary>Loads this file in place of the current one, unless it is the same. False when it has no clips.</summary>
    public bool LoadCinematic(string cinematicFullPath)
    {
        if (!FileUtilsExtend.FileExist(cinematicFullPath)) return false;
        if (cinematicFullPath == m_cinematicDataPath) return m_cinematicData != null;
        EndAllBut(null);
        Clear();
        m_curModifyModelSetting = FindCoupleSetting(cinematicFullPath);
        m_cinematicDataPath = cinematicFullPath;
        m_cinematicData = CinematicHelper.LoadCinematicData(cinematicFullPath);
        return m_cinematicData != null;
    }

    /// <inheritdoc cref="InitCinematic(int, CinematicCallFunction?, CinematicCallFunction?, bool)"/>
    public bool InitCinematic(string cinematicName, CinematicCallFunction? startFunction, CinematicCallFunction? endFunction,
        bool pushCurrentCinematic)
    {
        m_curModifyFlag = IsCinematicOfCouple(cinematicName);
        return InitCinematic(GetCinemiticIndex(cinematicName), startFunction, endFunction, pushCurrentCinematic);
    }

    /// <summary>Makes a clip the current one, ready to start. False when there is no such clip.</summary>
    /// <param name="pushCurrentCinematic">Continue the current clip after this one.</param>
    public bool InitCinematic(int index, CinematicCallFunction? startFunction, CinematicCallFunction? endFunction, bool pushCurrentCinematic)
    {
        if (ClipAt(index) is not { } clip) return false;
        // A clip interrupted by a loop would never continue, since the loop doesn't end.
        if (clip.isCinematicLoop || !pushCurrentCinematic) EndAllBut(clip);
        if (m_currentCinematicClip != clip) PushCinematic();
        if (m_runningCinematicClip.Remove(clip)) clip.EnableHide(false);
        // Whoever has begun the same clip before still waits for its end.
        Prepare(clip, startFunction, clip.isCinematicLoop ? endFunction : clip.endFunction + endFunction);
        (m_currentCinematicClip, m_isSpecCinematics) = (clip, false);
        return true;
    }

    // The end of one brings back the one that it has interrupted. What follows an end may begin another one, which is none of these.
    private void EndAllBut(CinematicClipData? clip)
    {
        for (var left = m_runningCinematicClip.Count + 1; left > 0 && m_currentCinematicClip is { } other && other != clip; left--)
            EndCinematic(true);
    }

    public override void StartCinematic(int delayFrameTime, bool canSkip)
    {
        base.StartCinematic(delayFrameTime, canSkip);
        if (m_currentCinematicClip is { isCinematicLoop: false }) KivoUtils.SetActiveSelf(m_cinematicLights, true);
    }

    /// <summary>Lets the prepared clip show the players of the scene too.</summary>
    public void SetSpecCinematic() => m_isSpecCinematics = true;

    public override bool IsCurrentCinematicLoop() => (m_currentCinematicClip ?? _ending)?.isCinematicLoop ?? false;

    /// <summary>A clip has the screen, or is only just handing it back. Clips that loop are mere scenery.</summary>
    public bool HasScreen => (m_currentCinematicClip ?? _ending) is { isCinematicLoop: false };

    /// <summary>An interrupted clip goes on after this one, and needs the screen again.</summary>
    public bool GivesWay => m_runningCinematicClip.Any(static clip => !clip.isCinematicLoop);

    /// <param name="previewFrameTime">The frame to show; below 0 the elapsed time decides.</param>
    /// <param name="skiptime">If above 0, the second to jump to, without playing the sounds before it.</param>
    public void UpdateCinematic(float deltaTime, int previewFrameTime = CinematicDef.PREVIEW, float skiptime = -1)
    {
        if (!TakesTurn(deltaTime)) return;
        _isCatchingUp = skiptime > 0;
        m_frameTime = _isCatchingUp ? skiptime : m_frameTime + (m_useUnscaleDeltaTime ? Clock.UnscaledDelta : deltaTime);
        var target = previewFrameTime >= 0 ? previewFrameTime
            : (int)MathF.Ceiling(m_frameTime / CinematicDef.DefaultDelayTime - CinematicDef.Tolerance);
        if (previewFrameTime >= 0) m_frameTime = previewFrameTime * CinematicDef.DefaultDelayTime;
        var clip = m_currentCinematicClip!;
        try
        {
            PlayUntil(clip, target);
        }
        catch (Exception failure)
        {
            // Forces the end, since a looping clip would restart and fail again.
            EndCinematic(true);
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, $"CinematicName:{clip.clipName} \n StackTrace {failure}");
        }
    }

    private void PlayUntil(CinematicClipData clip, int target)
    {
        while (clip == m_currentCinematicClip && (m_isCinematicsSkip || clip.cinematicsFrameTime < target && !IsHeld))
        {
            if (PlayFrame(clip)) continue;
            if (!clip.isCinematicLoop) clip.LeaveHidden();
            EndCinematic(false);
            return;
        }
    }

    /// <param name="forceEnd">Also ends a looping clip, which otherwise restarts.</param>
    public override void EndCinematic(bool forceEnd)
    {
        if (m_currentCinematicClip is not { } clip)
        {
            PopCinematic();
            return;
        }
        var (wasAskedToSkip, skips) = (m_enableSkipCinematic, m_isCinematicsSkip);
        clip.cinematicsFrameTime = CinematicDef.END;
        if (clip.isCinematicLoop && !forceEnd && !skips)
        {
            ResetCinematic();
            return;
        }
        DestoryCustomCmdObject(wasAskedToSkip);
        Drop(clip);
        Unblock();
        KivoUtils.SetActiveSelf(m_cinematicLights, false);
        // Cleared before the callbacks run, since they may start the next cinematic at once.
        (m_currentCinematicClip, _ending) = (null, clip);
        CallEnd(clip);
        _ending = null;
        if (skips) clip.isCinematicLoop = false;
        if (m_currentCinematicClip == null) PopCinematic();
    }

    /// <summary>Begins the current clip again.</summary>
    public void ResetCinematic()
    {
        if (m_currentCinematicClip is not { } clip) return;
        Prepare(clip, clip.startFunction, clip.endFunction);
        clip.cinematicsFrameTime = 0;
        ReleaseEffects(all: true);
    }

    public void PushCinematic()
    {
        if (m_currentCinematicClip is not { } clip || m_runningCinematicClip.Contains(clip)) return;
        clip.EnableHide(true);
        clip.offersSkip = Panel.OrNull()?.OffersSkip == true;
        DestoryCustomCmdObject(true);
        m_runningCinematicClip.Add(clip);
    }

    public void PopCinematic()
    {
        if (m_runningCinematicClip is not [.., var clip]) return;
        m_runningCinematicClip.RemoveAt(m_runningCinematicClip.Count - 1);
        Unblock();
        m_currentCinematicClip = clip;
        m_frameTime = Math.Max(clip.cinematicsFrameTime, 0) * CinematicDef.DefaultDelayTime;
        clip.EnableHide(false);
        Repeat(clip);
        if (clip.offersSkip) Panel.OrNull()?.EnableSkip();
    }

    /// <summary>Ends the current clip and unloads the file.</summary>
    public void Dispose()
    {
        m_runningCinematicClip.Clear();
        EndCinematic(false);
        Clear();
    }

    public override void Clear()
    {
        base.Clear();
        m_runningCinematicClip.Clear();
        m_cinematicDataPath = "";
    }

    public override CinematicObject? CreateCinematicObject(ModelDataType dataType, int dataID, int dataIndex, string modelPath, bool islocalObject) =>
        LendPartner(dataID) ?? TakeUnderRoot(CinematicObject.Create(dataType, dataID, dataIndex, modelPath, islocalObject, IsCurrentCinematicLoop()));

    internal CinematicObject? TakeUnderRoot(CinematicObject? actor)
    {
        if (m_cinematicRoots != null) actor?.skin.OrNull()?.Transform.SetParent(m_cinematicRoots.Transform);
        return actor;
    }

    protected override Camera? BorrowCamera()
    {
        // Interrupted clips borrow it again when they continue.
        foreach (var clip in m_runningCinematicClip) ReturnCamera(clip);
        // The clip before may have handed it back by a command, which doesn't count for this one.
        m_cameraSyncSmooth = CameraSyncType.Undefine;
        return Cameras.GetCinematicCamera(m_isSpecCinematics);
    }

    protected override void SetCameraControl(CameraSyncType type, float seconds)
    {
        Cameras.ResetCameraControl(type == CameraSyncType.ShotCut, seconds);
        if (type == CameraSyncType.ToLocalPlayer) Cameras.SetCameraControl(CameraControlModifyType.None, 0);
    }

    protected override void MoveActor(CinematicObject? actor, in Goal goal, int framesLeft)
    {
        if (!m_isCinematicsPause) base.MoveActor(actor, goal, framesLeft);
    }

    protected override void Start(VFXBase effect)
    {
        effect.SetScaleSize(1);
        effect.Play(false, true);
    }

    // The manager already has a base class, so it can't derive from Singleton itself.
    private sealed class Holder : Singleton<Holder>
    {
        public CinematicManager Manager { get; } = new();

        public override void Initialize() => Manager.Initialize();

        public override void Uninitialize() => Manager.Uninitialize();
    }
}
