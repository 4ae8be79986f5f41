using Common;
using Mirad;

namespace UniCinematic;

/// <summary>One film of a file, and how far its play has come.</summary>
public sealed class CinematicClipData(string clipName, CinematicTrack[] tracks)
{
    public readonly string clipName = clipName;
    public bool isCinematicLoop;
    public bool canSkip = true;

    /// <summary>The next frame to be played, or <see cref="CinematicDef.INIT"/> or <see cref="CinematicDef.END"/>.</summary>
    public int cinematicsFrameTime = CinematicDef.INIT;

    /// <summary>For each track, which of its key frames it is heading for.</summary>
    public readonly int[] currentFramePos = new int[tracks.Length];

    /// <summary>The main camera, for as long as the clip has borrowed it.</summary>
    public Camera? cinematicCamera;
    public bool isControlCamera;
    public CinematicCallFunction? startFunction, endFunction;

    private readonly Dictionary<string, CinematicObject?> trackObjects = [];

    public CinematicTrack[] Tracks => tracks;
    public int clipTrackNum => tracks.Length;
    public GameObject? cameraObject => cinematicCamera.OrNull()?.GameObject;

    /// <summary>The first under a name stays. Null says that the track's actor could not be made, so that nobody tries in each frame.</summary>
    public void Add(string name, CinematicObject? actor) => trackObjects.TryAdd(name, actor);

    public bool Has(string name) => trackObjects.ContainsKey(name);

    public CinematicObject? Get(string name) => trackObjects.GetValueOrDefault(name);

    /// <summary>Back to the first frame. Actors and camera stay.</summary>
    public void Rewind()
    {
        cinematicsFrameTime = CinematicDef.INIT;
        Array.Clear(currentFramePos);
    }

    /// <summary>Sends the actors away. The clip can be played again.</summary>
    public void Clear()
    {
        (cinematicCamera, isControlCamera) = (null, false);
        foreach (var actor in trackObjects.Values) actor?.Destory();
        trackObjects.Clear();
        Rewind();
    }

    public void EnableHide(bool enable)
    {
        foreach (var actor in trackObjects.Values) actor?.EnableHide(enable);
    }

    public void Update()
    {
        try
        {
            foreach (var actor in trackObjects.Values) actor?.Update();
        }
        catch (Exception failure)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, failure);
        }
    }
}
