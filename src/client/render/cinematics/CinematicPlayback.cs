using Common;
using Mirad;
using VisualEffect;
using ZuzOzidi;

namespace UniCinematic;

/// <summary>Holds the clips of some files and plays one at a time. This file covers a clip's life, from preparing to cleaning up.</summary>
public abstract partial class CinematicPlayback
{
    protected List<CinematicClipData>? m_cinematicData;
    protected CinematicClipData? m_currentCinematicClip;

    /// <summary>Updates to skip before the next frame.</summary>
    protected int m_cinematicDelayFrameTime = -1;

    /// <summary>Seconds of the clip that have passed.</summary>
    protected float m_frameTime;
    protected bool m_enableSkipCinematic, m_isCinematicsSkip, m_isCinematicsPause, m_useUnscaleDeltaTime;
    private bool _warpsTime;
    protected CameraSyncType m_cameraSyncSmooth = CameraSyncType.Undefine;

    private readonly Dictionary<(byte[] Command, int Position), string> m_dicCinematicStrData = [];

    // Effects started by commands, which are stopped at the end of the clip.
    private readonly List<uint> m_vfxList = [];
    private readonly List<string> m_sfxList = [];
    private readonly List<CVisualEffectType> m_postProcessList = [];

    public CinematicClipData? currentCinematicClip => m_currentCinematicClip;
    public Camera? cinematicCamera => m_currentCinematicClip?.cinematicCamera;
    public int cineamticClipNum => m_cinematicData?.Count ?? 0;

    protected static GameSceneManager Scene => GameSceneManager.Instance;
    protected static CameraManager Cameras => CameraManager.Instance;

    /// <summary>Getting the panel also activates it.</summary>
    protected static CinematicPanel? Panel => SinglePanelManger.Instance.cinematicPanel;

    /// <summary>The first clip of this name, or -1.</summary>
    public int GetCinemiticIndex(string? name) => m_cinematicData?.FindIndex(clip => clip.clipName == name) ?? -1;

    public bool IsCinematicEnd() => m_currentCinematicClip == null;

    /// <summary>Also true while another clip plays.</summary>
    public bool IsCinematicEnd(string? cinematicName) => m_currentCinematicClip == null || m_currentCinematicClip.clipName != cinematicName;

    public virtual bool IsCurrentCinematicLoop() => m_currentCinematicClip?.isCinematicLoop ?? false;

    /// <param name="frameTime">How many updates to skip before the next frame.</param>
    public void SetCinematicDelayTime(int frameTime) => m_cinematicDelayFrameTime = frameTime;

    protected CinematicClipData? ClipAt(int index) => index >= 0 && index < cineamticClipNum ? m_cinematicData![index] : null;

    /// <summary>Makes a clip ready to start, without making it the current one.</summary>
    protected void Prepare(CinematicClipData clip, CinematicCallFunction? startFunction, CinematicCallFunction? endFunction)
    {
        Unblock();
        // A clip may have interrupted one in slow motion.
        if (_warpsTime) ScaleTime(1, false, false);
        (m_cameraSyncSmooth, m_useUnscaleDeltaTime, m_frameTime) = (CameraSyncType.Undefine, false, 0);
        (clip.startFunction, clip.endFunction) = (startFunction, endFunction);
        clip.Rewind();
    }

    protected void Unblock()
    {
        m_enableSkipCinematic = m_isCinematicsSkip = m_isCinematicsPause = false;
        m_cinematicDelayFrameTime = -1;
    }

    /// <param name="delayFrameTime">How many updates to skip before the first frame.</param>
    public virtual void StartCinematic(int delayFrameTime, bool canSkip)
    {
        if (m_currentCinematicClip is not { } clip) return;
        (m_isCinematicsSkip, m_cinematicDelayFrameTime, m_frameTime) = (false, delayFrameTime, 0);
        (clip.cinematicsFrameTime, clip.canSkip) = (0, canSkip);
        clip.startFunction?.Invoke();
    }

    /// <summary>Requests the end of the clip, if it can be skipped. True when the next update will skip it.</summary>
    public bool SkipCinematic()
    {
        if (m_currentCinematicClip is { canSkip: true }) (m_enableSkipCinematic, m_isCinematicsPause) = (true, false);
        return m_enableSkipCinematic;
    }

    public abstract void EndCinematic(bool forceEnd);

    /// <summary>Forgets all clips.</summary>
    public virtual void Clear()
    {
        foreach (var clip in m_cinematicData ?? []) Drop(clip);
        (m_cinematicData, m_currentCinematicClip) = (null, null);
        m_dicCinematicStrData.Clear();
    }

    /// <summary>Removes a clip without calling its callbacks.</summary>
    protected void Drop(CinematicClipData clip)
    {
        // The command that would restore the usual speed may come later than the end.
        if (_warpsTime) ScaleTime(1, false, false);
        ReturnCamera(clip);
        clip.Clear();
    }

    protected void ReturnCamera(CinematicClipData clip)
    {
        if (!clip.isControlCamera) return;
        (clip.isControlCamera, clip.cinematicCamera) = (false, null);
        if (m_cameraSyncSmooth == CameraSyncType.Undefine) Cameras.ResetCameraControl(true, 0);
        Cameras.ResetCinemaitcCamera();
    }

    /// <summary>Calls the clip's end callback, once. An exception in it doesn't keep the clip from ending.</summary>
    protected static void CallEnd(CinematicClipData clip)
    {
        var end = clip.endFunction;
        clip.endFunction = null;
        try
        {
            end?.Invoke();
        }
        catch (Exception failure)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, failure);
        }
        SceneLoader.Instance.EnableUpdateSceneBlock(true);
    }

    /// <summary>Stops what the commands have left running.</summary>
    /// <param name="skipCinematic">Also stop what would end by itself: sounds, shakes and a closing fade.</param>
    public void DestoryCustomCmdObject(bool skipCinematic)
    {
        ReleaseEffects(skipCinematic);
        if (Panel.OrNull() is { } panel)
        {
            panel.SwitchToEndDialog();
            panel.EndDialog();
            panel.SetActive(false);
            panel.Close();
        }
        if (skipCinematic) Cameras.StopAllCameraShake();
        PopDialogManager.Instance.StopAll();
    }

    protected void ReleaseEffects(bool all)
    {
        foreach (var type in m_postProcessList)
            if (all || type != CVisualEffectType.Fade) VisualEffectManager.Instance.EnableVisualEffect(type, false);
        if (m_postProcessList.Count > 0) Cameras.EnableAssistCamera(Holder.Cinematic, false);
        if (m_postProcessList.Contains(CVisualEffectType.Screen)) Scene.ShowLight();
        if (m_postProcessList.Contains(CVisualEffectType.ColorCorrection)) WeatherManager.Instance.ShowColors();
        m_postProcessList.Clear();
        ReleaseVFX();
        ReleaseSFX(all);
    }

    public void ReleaseVFX()
    {
        foreach (var id in m_vfxList) VFXManager.Instance.Remove(id);
        m_vfxList.Clear();
    }

    public void ReleaseSFX(bool skipCinematic)
    {
        // Otherwise they play out, and a script ends those that loop: they may belong to the fight that follows.
        if (skipCinematic) m_sfxList.ForEach(static path => SFXManager.Instance.StopSound(path));
        m_sfxList.Clear();
    }

    /// <summary>Starts an effect that lasts until the end of the clip at most. Null when there is none.</summary>
    /// <param name="vfxPath">The complete path of its template.</param>
    public VFXBase? PlayVFX(string vfxPath)
    {
        if (vfxPath.Length == 0 || VFXManager.Instance.Load(vfxPath, withRootPath: false) is not { } effect)
            return null;
        Start(effect);
        m_vfxList.Add(effect.id);
        return effect;
    }

    protected abstract void Start(VFXBase effect);
}
