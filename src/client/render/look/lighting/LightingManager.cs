/*
 * Keeps a LightmapInfo for each scene name, with its texture sets and the placement of its
 * objects, and shows one set through RenderSettings. A switch goes through
 * SwitchSceneLightmapInfo, which picks the scene, to SwitchLightmapDatas, which shows a stored
 * set, starts a gradual mix, or has the set loaded first and comes back when it is there. _wanted
 * holds the latest request, so a load that finishes late doesn't replace a newer choice. Update
 * has to run each frame to advance a mix. When memory is short, loading and switching are skipped.
 */
using System.Collections;
using System.Text;
using Common;

namespace Mirad;

/// <summary>The lightmaps of the scenes: the available sets, the active one, and the part that belongs to each object.</summary>
public sealed partial class LightingManager : Singleton<LightingManager>
{
    private const string lightmapPathFormat = "LightMaps/{0}/{1}/{2}_color_{3}", lightmapAssetsFormat = "LightMaps/{0}/{1}/lightmapAssets.bin";
    private const int NoSet = -1;
    // The centre of a single-colour lightmap.
    private static readonly Vector4 s_middle = new(0, 0, 0.5f, 0.5f);

    private readonly Dictionary<string, LightmapInfo> m_dicLightmapInfo = [];
    /// <summary>
    /// Made on first use and kept through Unload, as it belongs to no scene.
    /// </summary>
    private IReadOnlyList<Texture2D>? m_defaultLightmapDatas;
    private LightmapInfo? m_curLightmapInfo;
    private string m_levelName = "";
    // The set to show, which may still have to be loaded.
    private (string Level, int Index) _wanted;

    // A gradual change from one set to another; a duration of 0 means that none is running.
    private int m_switchTargetLightmapAssetsIndex;
    /// <summary>
    /// The code tests for a duration above 0, so -1 also means that no change is running.
    /// </summary>
    private float m_switchLightmapDatasTime = -1, m_curSwitchTime;

    private static bool IsShortOfMemory => OptimizeManager.Instance.OnLowMemory();
    private static List<MeshRenderer> Lit => SceneLoader.Instance.ListSceneMeshRenders;

    public void Update(float dt)
    {
        UpdateSceneLightInfo();
        UpdateLightmapSwitch(dt);
    }

    public LightmapInfo GetLightmapInfo(string sceneName)
    {
        if (m_dicLightmapInfo.TryGetValue(sceneName, out var known)) return known;
        // Stored before anything is read, and also when memory is short or the file is missing.
        // The file is therefore tried at most once for as long as the entry exists.
        var info = m_dicLightmapInfo[sceneName] = new();
        if (!IsShortOfMemory) LoadLightmapIndexAndScaleOffsetDatas(info, sceneName);
        return info;
    }

    private static void LoadLightmapIndexAndScaleOffsetDatas(LightmapInfo info, string sceneName)
    {
        // All sets of a scene use the file of the first one.
        var path = ResourcesUtils.GetAssetRealPath(string.Format(lightmapAssetsFormat, sceneName, 0));
        if (!FileUtilsExtend.FileExist(path) || FileUtilsExtend.OpenFileStream(path) is not { } stream) return;
        try
        {
            using var file = new BinaryReader(stream);
            for (var left = BinarySerializer.Read_Count(file); left > 0; left--)
            {
                // An object is a 16-bit name length, the name in UTF-8, a byte with the number of
                // placements, and 17 bytes for each: an index and four floats. A negative length
                // is read as an empty name.
                var name = Encoding.UTF8.GetString(file.ReadBytes(Math.Max((int)file.ReadInt16(), 0)));
                int places = file.ReadByte();
                // All placements have to be read, though only the first is kept, or the next name
                // would begin in the wrong place.
                for (var i = 0; i < places; i++)
                {
                    var place = new LightmapIndexScaleOffset(file.ReadByte(),
                        new(file.ReadSingle(), file.ReadSingle(), file.ReadSingle(), file.ReadSingle()));
                    // Objects use the placement of the first lightmap.
                    if (i == 0) info.dicLightmapIndexScaleOffset.Add(name, place);
                }
            }
        }
        catch (Exception e) when (e is IOException or ArgumentException)
        {
            // A repeated object name also ends the reading here, because Add throws for it.
            // Objects read before that keep their placement.
            Log.Error($"{path}: {e.Message}");
        }
    }

    /// <summary>Gets a set ready over the next frames.</summary>
    /// <param name="switchThisLightmap">Shows it as soon as it is loaded.</param>
    /// <param name="lightmapLoadCall">Only called if the set had to be loaded.</param>
    public void LoadLightmapInfo(string sceneName, int lightmapAssetsIndex, bool switchThisLightmap = false, Action? lightmapLoadCall = null)
    {
        if (IsShortOfMemory) return;
        // Set before the load starts, as DoLoadLightmaps compares it afterwards to see whether the
        // set is still the one to show.
        if (switchThisLightmap) _wanted = (sceneName, lightmapAssetsIndex);
        if (!GetLightmapInfo(sceneName).dicLightmapDatas.ContainsKey(lightmapAssetsIndex))
            Root.coro.OrNull()?.StartTask(DoLoadLightmaps(sceneName, lightmapAssetsIndex, switchThisLightmap, lightmapLoadCall));
        else if (switchThisLightmap) SwitchSceneLightmapInfo(sceneName, lightmapAssetsIndex, 0);
    }

    private IEnumerator DoLoadLightmaps(string sceneName, int lightmapAssetsIndex, bool switchThisLightmap, Action? lightmapLoadCall)
    {
        // The load below is synchronous, so it is put off until the current frame is done.
        yield return Wait.EndOfFrame;
        var path = string.Format(lightmapPathFormat, sceneName, lightmapAssetsIndex, sceneName, 0);
        var texture = ResourcesManager.sharedInstance.SyncLoadAsset(path, AssetsUtils.m_extExr) as Texture2D;
        // A failed load is stored as an empty set. Without an entry, the switch below would ask
        // for the same set again and again.
        AddLightmapData(sceneName, lightmapAssetsIndex, texture == null ? [] : [texture]);
        if (switchThisLightmap && _wanted == (sceneName, lightmapAssetsIndex)) SwitchSceneLightmapInfo(sceneName, lightmapAssetsIndex, 0);
        lightmapLoadCall?.Invoke();
    }

    /// <summary>A set that is already stored isn't replaced.</summary>
    public void AddLightmapData(string sceneName, int lightmapAssetsIndex, IReadOnlyList<Texture2D> datas) =>
        GetLightmapInfo(sceneName).dicLightmapDatas.TryAdd(lightmapAssetsIndex, datas);

    /// <summary>Stores the current lightmaps for a persistent scene, and turns them off.</summary>
    public void KeepLightmaps(string level)
    {
        // The order matters: storing creates the entry that is then marked as persistent, and the
        // release comes last because it empties RenderSettings.Lightmaps. If set 0 is already
        // stored, that one is kept.
        AddLightmapData(level, 0, RenderSettings.Lightmaps);
        SetLightmapInfoPersistent(level);
        ReleaseLightmaps();
    }

    public void SetLightmapInfoPersistent(string levelName)
    {
        if (m_dicLightmapInfo.TryGetValue(levelName, out var info)) info.isPersistentInfo = true;
    }

    /// <param name="seconds">0 for at once.</param>
    public void SwitchSceneLightmapInfo(string level, int index, float seconds)
    {
        // For an unknown level this becomes null while m_levelName stays, and nothing can be
        // switched until a known level is chosen.
        m_curLightmapInfo = m_dicLightmapInfo.GetValueOrDefault(level);
        if (m_curLightmapInfo == null) return;
        m_levelName = level;
        SwitchLightmapDatas(index, seconds);
    }

    /// <summary>Within the scene that shines now.</summary>
    public void SwitchSceneLightmapInfo(int lightmapAssetsIndex, float seconds) => SwitchSceneLightmapInfo(m_levelName, lightmapAssetsIndex, seconds);

    public void SwitchLightmapDatas(int switchLightmapAssetsIndex, float seconds)
    {
        if (IsShortOfMemory || m_curLightmapInfo == null) return;
        // The local copy is what the callback below compares, since _wanted may have moved on by
        // the time the set is loaded.
        var wanted = _wanted = (m_levelName, switchLightmapAssetsIndex);
        if (seconds > 0)
        {
            if (!m_curLightmapInfo.dicLightmapDatas.ContainsKey(switchLightmapAssetsIndex))
            {
                // Loads without showing, because showing would be immediate. The callback starts
                // the whole call again, so the change takes its full time from the moment the set
                // is there.
                LoadLightmapInfo(m_levelName, switchLightmapAssetsIndex, false, () =>
                {
                    if (_wanted == wanted) SwitchSceneLightmapInfo(wanted.Level, wanted.Index, seconds);
                });
                return;
            }
            EnableMixLightmap(true, switchLightmapAssetsIndex, seconds);
            // Takes the first step at once, so that the materials have a texture to mix as soon as
            // the keyword is on.
            UpdateLightmapSwitch(Clock.Delta);
            return;
        }
        // Also the normal end of a gradual change: UpdateLightmapSwitch calls this method with 0
        // seconds, the mixing stops, and the target becomes the real lightmap.
        StopMixing();
        if (m_curLightmapInfo.dicLightmapDatas.TryGetValue(switchLightmapAssetsIndex, out var set)) RenderSettings.Lightmaps = set;
        else LoadLightmapInfo(m_levelName, switchLightmapAssetsIndex, true);
    }

    public void EnableMixLightmap(bool enable, int switchLightmapAssetsIndex, float seconds)
    {
        // Turning off still works when memory is short, so the materials don't keep the keyword.
        if (enable && IsShortOfMemory) return;
        (m_switchTargetLightmapAssetsIndex, m_switchLightmapDatasTime, m_curSwitchTime) = (switchLightmapAssetsIndex, seconds, 0);
        foreach (var renderer in Lit)
        {
            if (renderer == null || renderer.SharedMaterial is not { } material) continue;
            if (enable) material.EnableKeyword(MaterialManager.MixLightmapKeyWords);
            else material.DisableKeyword(MaterialManager.MixLightmapKeyWords);
        }
    }

    // A gradual change would otherwise replace what is shown after it, even in another scene.
    private void StopMixing()
    {
        if (m_switchLightmapDatasTime > 0) EnableMixLightmap(false, NoSet, -1);
    }

    public void UpdateLightmapSwitch(float dt)
    {
        if (m_switchLightmapDatasTime <= 0 || m_curLightmapInfo == null || Lit.Count == 0 || IsShortOfMemory) return;
        // Tested before the time is added, so the finished mix is shown for one step before the
        // real switch. With a duration of 1 and steps of 0.4 the share goes 0.4, 0.8, 1.2, and the
        // fourth call switches.
        if (m_curSwitchTime >= m_switchLightmapDatasTime)
        {
            SwitchLightmapDatas(m_switchTargetLightmapAssetsIndex, 0);
            return;
        }
        m_curSwitchTime += dt;
        var done = m_curSwitchTime / m_switchLightmapDatasTime;
        foreach (var renderer in Lit)
        {
            if (renderer == null || renderer.SharedMaterial is not { } material) continue;
            material.Set(MaterialManager.ShaderPropId_MixLightmap,
                GetLightmapDatasTexture(m_switchTargetLightmapAssetsIndex, renderer.LightmapIndex));
            material.Set(MaterialManager.ShaderGlobalPropId_MixlightmapIntensity, done);
        }
    }

    /// <summary>
    /// Gives null for a set that isn't stored and for an index outside it, such as -1 or any index
    /// into an empty set.
    /// </summary>
    public Texture2D? GetLightmapDatasTexture(int lightmapAssetsIndex, int lightmapIndex) =>
        m_curLightmapInfo?.dicLightmapDatas.GetValueOrDefault(lightmapAssetsIndex) is { } set && lightmapIndex >= 0 && lightmapIndex < set.Count
            ? set[lightmapIndex]
            : null;

    /// <summary>Sets an object's part of the lightmaps; false when the scene has none for it.</summary>
    public bool SetLightmapIndexScaleOffset(string levelName, string objName, MeshRenderer? renderer)
    {
        if (renderer == null) return false;
        // Matches the plain lightmap, which is a single texture at index 0. The scale of 0 sends
        // each coordinate to the middle: 0.8 * 0 + 0.5 = 0.5. The result is false although the
        // renderer has been changed.
        if (IsShortOfMemory)
        {
            (renderer.LightmapIndex, renderer.LightmapScaleOffset) = (0, s_middle);
            return false;
        }
        // Doesn't load anything: GetLightmapInfo must have been called for the level before, or
        // the object gets no placement.
        if (!m_dicLightmapInfo.TryGetValue(levelName, out var info)
            || !info.dicLightmapIndexScaleOffset.TryGetValue(objName, out var place)) return false;
        (renderer.LightmapIndex, renderer.LightmapScaleOffset) = place;
        return true;
    }

    public void Unload()
    {
        // Removing entries while going through a Dictionary is allowed in modern .NET; adding one
        // here would throw.
        foreach (var (name, info) in m_dicLightmapInfo)
            if (!info.isPersistentInfo) m_dicLightmapInfo.Remove(name);
        ReleaseLightmaps();
        m_curLightmapInfo = null;
        m_levelName = "";
        Shader.DisableKeyword(MaterialManager.GlobalScenePointLightKeyWords);
    }

    /// <summary>
    /// Clearing _wanted keeps a load that is still under way from showing its set afterwards.
    /// Stored sets remain and can be shown again.
    /// </summary>
    public void ReleaseLightmaps()
    {
        StopMixing();
        _wanted = default;
        RenderSettings.Lightmaps = [];
    }

    /// <summary>Uniform light for devices without enough memory for lightmaps.</summary>
    public void ApplyDefaultLightmaps() => RenderSettings.Lightmaps = m_defaultLightmapDatas ??= [MakePlainLightmap()];

    private static Texture2D MakePlainLightmap()
    {
        // Lightmaps store half the brightness, so this grey is white light.
        var plain = new Texture2D(1, 1) { Name = "plain light" };
        // 128 of 255 is about 0.5, which doubles to about 1.
        plain.SetPixel(0, 0, new Color32(128, 128, 128, 255));
        plain.Changed();
        return plain;
    }
}
