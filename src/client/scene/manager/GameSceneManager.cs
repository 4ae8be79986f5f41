using Common;
using Mirad.Engine;
using Network;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// The scene: the current map, everything on it, and the change from one map to the next.
/// It exists as long as the program; this file has its start and its update, and each concern has a file of its own.
/// </summary>
public partial class GameSceneManager : Singleton<GameSceneManager>
{
    private const int CharacterLists = 27;

    /// <summary>What belongs to one map. <see cref="UnloadMap"/> replaces it, before the next map is loaded.</summary>
    private sealed partial class OfMap;

    private OfMap _map = new();

    /// <summary>What belongs to one character's time in the game.</summary>
    private sealed partial class OfLogin;

    private OfLogin _login = new();

    private Transform? m_root;
    private EntityContainer? m_entityContainer;
    private readonly Dictionary<int, List<Character>> m_characters = [];
    private readonly Messenger m_msger = new(0);
    private HeartBeaterChecker? m_heartBeater;

    public override void Initialize()
    {
        InitBaseNode();
        Navigator.Host = new GameNavigatorHost(this);
        if (ClientProxy.UseSkillEditor)
        {
            Log.Error("-----------------------------正在使用技能编辑模式-----------------------------"); // "Running in skill editor mode"
            return;
        }
        m_heartBeater = new HeartBeaterChecker();
        m_heartBeater.Initialize(true);
        RegisterNetMessageHandler();
        m_postRemoveCache.handler = PostCache;
        GameSig.Scene.slot_CharacterDeadFinish += OnCharacterDeadFinish;
        GameSig.Scene.slot_CharacterHPUpdate += OnCharacterHPUpdate;
        GameSig.Scene.slot_CharacterCreate += OnCharacterCreate;
        GameSig.Player.slot_PlayerEntityInited += OnPlayerInit;
        m_gameProloadAssets = ResourcesUtils.LoadCommonPreloadVFXSounds();
        InitPhotoSetting();
        InitMapAISetting();
    }

    /// <summary>Makes sure that the root for entities exists; enough for a scene without a game.</summary>
    public void InitBaseNode()
    {
        if (m_root != null) return;
        var root = GameObject.Find("[SceneEntitysRoot]");
        if (root == null) root = new GameObject("[SceneEntitysRoot]");
        m_root = root.Transform;
        m_root.SetParent(Root.ProgramRoot);
        m_entityContainer = new EntityContainer();
        m_entityContainer.Initialize(m_root);
        for (var type = 0; type < CharacterLists; type++) m_characters.TryAdd(type, []);
    }

    public override void Uninitialize()
    {
        GameSig.Scene.slot_CharacterDeadFinish -= OnCharacterDeadFinish;
        GameSig.Scene.slot_CharacterHPUpdate -= OnCharacterHPUpdate;
        GameSig.Scene.slot_CharacterCreate -= OnCharacterCreate;
        GameSig.Player.slot_PlayerEntityInited -= OnPlayerInit;
    }

    /// <summary>The character leaves the game.</summary>
    public void BackToLogin() => _login = new();

    /// <summary>One frame of the world. While something pauses it, only the visuals of the entities are updated.</summary>
    public virtual void Update(float deltaTime)
    {
        m_heartBeater?.Update();
        // A movie covers everything, also cinematics.
        var isCutScene = Movie.IsPlaying || UpdateCutScene(deltaTime);
        var rests = isCutScene || UpdateGuideTalk() || CSGuideManager.Instance.Working;
        if (rests && !IsAtRest) localPlayer?.EndCastLook();
        _map.IsAtRest = rests;
        HoldSwings(AreCastsAtRest);
        if (IsAtRest) m_entityContainer!.UpdateSkin(deltaTime, !isCutScene);
        else ClientProxy.RunParts(s_world, deltaTime);
        // What has ended in this frame has given the panels back, and they would be drawn before the next clears the screen.
        BeginWhatWaits();

        SceneLoader.Instance.UpdateSceneBlock(deltaTime);
        DatingActionManager.Instance.Update(deltaTime);
        if (IsGuildCampScene) GuildCampAiManager.Instance.Update(deltaTime);
    }

    private static readonly Action<float>[] s_world =
    [
        static dt => Instance.m_msger.Tick(dt),
        static _ => Instance.m_postRemoveCache.Tick(),
        static _ => Instance.m_postCreateCache.Tick(),
        static dt => Instance.m_entityContainer!.Update(dt),
        static dt => Instance.UpdateSceneTip(dt),
        static _ => Instance.UpdateDialogue(),
        static dt => Instance.UpdateAiHostGC(dt),
        static dt => BattleManager.Instance.OnUpdate(dt),
        static dt => MaterialManager.Instance.UpdateEffect(dt),
        static _ => SkillManager.Instance.UpdatePreloadSkill(),
    ];
}
