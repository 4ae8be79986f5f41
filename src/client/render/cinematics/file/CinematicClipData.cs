using Common;
using Mirad;
using VeRazov;

namespace UniCinematic;

/// <summary>One clip of a file, and its playback state.</summary>
public sealed class CinematicClipData(string clipName, CinematicTrack[] tracks)
{
    public readonly string clipName = clipName;
    public bool isCinematicLoop;
    public bool canSkip = true;

    /// <summary>It had a skip button when another clip interrupted it.</summary>
    public bool offersSkip;

    /// <summary>The next frame to be played, or <see cref="CinematicDef.INIT"/> or <see cref="CinematicDef.END"/>.</summary>
    public int cinematicsFrameTime = CinematicDef.INIT;

    /// <summary>For each track, the index of its next key frame.</summary>
    public readonly int[] currentFramePos = new int[tracks.Length];

    /// <summary>The main camera, while the clip has borrowed it.</summary>
    public Camera? cinematicCamera;
    public bool isControlCamera;

    public CinematicCallFunction? startFunction, endFunction;

    /// <summary>Called at the end too. A script that begins the clip again replaces it.</summary>
    public LuaFunction? scriptEnd;

    private readonly Dictionary<string, CinematicObject?> trackObjects = [];

    // The commands that would give these back may come later than the end.
    private readonly Dictionary<object, Action> _borrowed = [];

    public CinematicTrack[] Tracks => tracks;
    public int clipTrackNum => tracks.Length;
    public GameObject? cameraObject => cinematicCamera.OrNull()?.GameObject;

    /// <summary>Keeps an actor already stored under the name. Null marks one that couldn't be created, so that it isn't tried every frame.</summary>
    public void Add(string name, CinematicObject? actor) => trackObjects.TryAdd(name, actor);

    public bool Has(string name) => trackObjects.ContainsKey(name);

    public CinematicObject? Get(string name) => trackObjects.GetValueOrDefault(name);

    /// <summary>Returns to the first frame. Actors and camera are kept.</summary>
    public void Rewind()
    {
        cinematicsFrameTime = CinematicDef.INIT;
        Array.Clear(currentFramePos);
    }

    /// <summary>Remembers what a command has changed on the map, until another one gives it back or the clip ends.</summary>
    /// <param name="giveBack">Null when it has been given back.</param>
    public void Borrow(object what, Action? giveBack)
    {
        if (giveBack == null) _borrowed.Remove(what);
        else _borrowed[what] = giveBack;
    }

    /// <summary>After the last frame: what is still hidden is meant to be, and a later clip shows it.</summary>
    public void LeaveHidden()
    {
        foreach (var what in _borrowed.Keys.ToList())
        {
            if (what is Transform) _borrowed.Remove(what);
            // A pooled character may meanwhile be another one.
            else if (what is Character character && character.IsHiddenBy(Holder.Cinematic)) character.SetRender(false, -1);
        }
    }

    /// <summary>Removes the actors, and gives back what the clip has changed. It can be played again.</summary>
    public void Clear()
    {
        (cinematicCamera, isControlCamera) = (null, false);
        // Borrowed characters first, before those who may carry them.
        foreach (var actor in trackObjects.Values.OrderByDescending(static actor => actor?.localReplace)) actor?.Destory();
        trackObjects.Clear();
        foreach (var giveBack in _borrowed.Values) Safely.Run(giveBack);
        _borrowed.Clear();
        Rewind();
    }

    public void EnableHide(bool enable)
    {
        foreach (var actor in trackObjects.Values) actor?.EnableHide(enable);
    }

    /// <summary>Called in each frame of the game: shadows are drawn anew in each, while the clip may have fewer frames or be held.</summary>
    public void UpdateSkins()
    {
        foreach (var actor in trackObjects.Values) actor?.UpdateSkin();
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
