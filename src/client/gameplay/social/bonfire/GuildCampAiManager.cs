using Common;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>The party in the guild's camp: the seats around the fire, and the servants who bring the food.</summary>
public sealed partial class GuildCampAiManager : Singleton<GuildCampAiManager>
{
    private const int SecondsOfDay = 86400, FirePoint = 0;
    private const float SecondsBetweenLooks = 1;

    /// <summary>What belongs to one visit to the camp.</summary>
    private sealed partial class OfMap
    {
        public bool IsEntered;
        public float NextLookIn;
    }

    private OfMap _map = new();

    /// <summary>What belongs to one character's time in the game: the hours of its guild's feast.</summary>
    private sealed class OfLogin
    {
        public int startTime, endtTime;
    }

    private OfLogin _login = new();
    private bool m_isTime;
    private Transform? bbqModel;
    private VFXBase? bbqvfx;

    /// <summary>The feast is on.</summary>
    public bool isTime => m_isTime;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    /// <summary>Start and end of the feast, in seconds of the server's day. If either is 0 there is no feast.</summary>
    public void SetBonfireTime(int start, int end) => (_login.startTime, _login.endtTime) = (start, end);

    /// <summary>The character leaves the game.</summary>
    public void BackToLogin() => _login = new();

    public void EnterScene()
    {
        _map.IsEntered = true;
        CallServants();
    }

    public void Update(float dt)
    {
        if (!_map.IsEntered) EnterScene();
        if (!_map.KnowsSeats && (_map.NextLookIn -= dt) <= 0)
        {
            _map.NextLookIn = SecondsBetweenLooks;
            Safely.Run(LoadSetInfo);
        }
        CreateActorEntity();
        m_isTime = IsTime();
        CheckArrival();
        CheckAllPlayerBBQ();
        if (isTime) ElemeByTudi(dt);
    }

    private bool IsTime()
    {
        var now = LuaScriptManager.GetInstance().serverTime % SecondsOfDay;
        return _login is { startTime: not 0, endtTime: not 0 } feast && feast.startTime <= now && now <= feast.endtTime;
    }

    public void ExitScene()
    {
        UnLoadBBQModel();
        foreach (var thing in _map.Plates.Values.Concat(_map.Desks.Values)) GameAssetsLoader.Release(thing);
        // The scene has already removed the servants themselves.
        _map = new();
    }

    /// <summary>Is the player on its way to a seat?</summary>
    public bool IsAwaited => _map.Coming != null;

    /// <summary>The player goes elsewhere, which cancels the walk to a seat.</summary>
    public void CancelBBQ()
    {
        _map.Coming = null;
        LuaScriptManager.Instance.OrNull()?.CallPushWithVoid("GuildBonfire.MoveCancleGoSeat");
    }

    public Vector3 GetFirePos() => AutoRobotManager.Instance.placeInfos.GetValueOrDefault(FirePoint);

    /// <summary>Replaces the fire; an empty path or "null" only removes it.</summary>
    public void RefreshBBQModel(string? modelPath, string? vfxPath)
    {
        UnLoadBBQModel();
        if (modelPath is null or "" or "null" || (bbqModel = LoadWeapon(modelPath)) == null) return;
        KivoUtils.Reset(bbqModel);
        bbqModel.Position = GetFirePos();
        if (string.IsNullOrEmpty(vfxPath)) return;
        bbqvfx = VFXManager.Instance.Load(vfxPath);
        bbqvfx?.SetPosition(bbqModel.Position);
        bbqvfx?.Play(false);
    }

    public void UnLoadBBQModel()
    {
        if (bbqModel != null) GameAssetsLoader.Release(bbqModel);
        if (bbqvfx != null) VFXManager.Instance.Remove(bbqvfx);
        (bbqModel, bbqvfx) = (null, null);
    }

    /// <summary>Loads a prop by its row in the model table.</summary>
    public static Transform? LoadWeapon(int mid) => ModelData.Get(mid) is { } row ? LoadWeapon("Prefabs/Characters/Weapons/" + row.Weaponr) : null;

    public static Transform? LoadWeapon(string path)
    {
        var model = GameAssetsLoader.LoadModelFromPool(path);
        if (model != null) KivoUtils.SetLayer(model, LayerUtils.RemotePlayer, recursive: true);
        return model;
    }
}
