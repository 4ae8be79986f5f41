using VeRazov;
using Network.Messages;

namespace Mirad;

/// <summary>
/// The fight on the present map. This file keeps its clocks; the others its end, its stars, who has done what, what is said, and the state
/// that several parts of the game share. Most of it only acts where the client runs the fight.
/// </summary>
public sealed partial class BattleManager : Singleton<BattleManager>
{
    private const float ComboSeconds = 2;

    private DungeonBaseNewData? m_baseData;
    private float m_countDown, m_bossCountDown, m_secondUpdateTime, m_hitTime;
    private int m_hitCount;

    // How the damage formula is tuned, in ten thousandths. Whatever the tables leave out has no effect.
    internal int m_dodgeCoeff, m_hitBaseMin, m_toughCoeff, m_critBaseMax;
    internal int m_chushizhimingDamage, m_chushizhuoyueDamage, m_chushihuixinDamage, m_chushicritDamage, m_chushiblockAmplify;

    private static GameSceneManager Scene => GameSceneManager.Instance;
    private static MapsettingData? Map => Scene.mapsettingData;

    public DungeonBaseNewData? GetBaseData() => m_baseData;
    public bool IsMutilMap { get; private set; }
    /// <summary>Stops the clocks, but not what is checked each second.</summary>
    public bool Pause { get; set; }
    public bool StartBossCountDown { get; set; }
    /// <summary>Seconds on the map.</summary>
    public float TotalCountDown { get; private set; }
    public bool LocalPlayerInitFinish { get; set; }
    public bool LimitFly { get; set; }
    public bool ForcePushItem { get; set; }
    public ulong TotalGainExp { get; set; }
    public int MergeTimes { get; set; }
    public bool IsFighting { get; set; }
    public bool IsInMonsterBossBirthEffect { get; set; }
    /// <summary>Cleared with the map; above 2 the player doesn't look for enemies.</summary>
    public byte DungeonState { get; set; }
    public int DropItemCount { get; set; }
    /// <summary>A factor on the healing of characters.</summary>
    public float CharacterTreatCorr { get; private set; } = 1;
    /// <summary>The player's recent deaths, by map.</summary>
    public Dictionary<int, ReviveCount> SavaReviveCount { get; } = [];

    /// <summary>Seconds left, on the clock that ends the game.</summary>
    public float CountDown
    {
        get => CountsForBoss ? m_bossCountDown : m_countDown;
        set => m_countDown = value;
    }

    private static bool CountsForBoss
    {
        get
        {
            foreach (sbyte type in Map?.Failed ?? [])
            {
                if (type == (int)ECopySuccessType.TimeOut) return false;
                if (type == (int)ECopySuccessType.BossTimeOut) return true;
            }
            return false;
        }
    }

    public override void Initialize()
    {
        GameSig.Monster.slot_MonsterEntityInited -= OnMonsterEntityInited;
        GameSig.Monster.slot_MonsterEntityInited += OnMonsterEntityInited;
        if (Map is not { } map) return;
        m_countDown = m_bossCountDown = Scene.isLocalMode ? map.TimeLimit : 0;
        (TotalCountDown, m_hitCount, TotalGainExp) = (0, 0, 0);
        Pause = StartBossCountDown = ForcePushItem = false;
        m_baseData = DungeonBaseNewData.Get(map.ID);
        IsMutilMap = globalSetupTextData.Get("MapAI_ScenesShow_gvg")?.Param2 is [{ } crowds, ..] && crowds.Contains(map.MapAi);
        LimitFly = globalSetupTextData.Get("ForbiddenFlyMapID")?.Param2 is [{ } forbidden, ..] && forbidden.Contains(Scene.mapId);
        InitEnd();
        InitStars();
        InitSoundParam();
        InitState();
        InitLessons();
        ExpMedicineBuffAddition = 0;
        Scene.UpdateBossTip();
        Scene.CalcBattleRepress();
        TakeSetup();
    }

    private void TakeSetup()
    {
        const int Whole = 10000;
        m_dodgeCoeff = Setup("DodgeCoeff", Whole);
        m_hitBaseMin = Setup("HitBaseMin", Whole);
        m_toughCoeff = Setup("ToughCoeff", Whole);
        m_critBaseMax = Setup("CritBaseMax", Whole);
        m_chushizhimingDamage = Setup("ChuShiZhiMingDamage", Whole);
        m_chushizhuoyueDamage = Setup("ChuShiZhuoYueDamage", Whole);
        m_chushihuixinDamage = Setup("ChuShiHuiXinDamage", Whole);
        m_chushicritDamage = Setup("ChuShiCritDamage", Whole);
        m_chushiblockAmplify = Setup("ChuShiBlockamplify", 0);

        CharacterTreatCorr = globalSetupTextData.Get("TreatCorr")?.Param2 is [[var treat, _]] ? treat / (float)Whole : 1;

        static int Setup(string key, int otherwise) => globalSetupData.Get(key)?.Param ?? otherwise;
    }

    public override void Uninitialize()
    {
        GameSig.Monster.slot_MonsterEntityInited -= OnMonsterEntityInited;
        m_DamageInfoList.Clear();
        ClearStages();
        LocalPlayerInitFinish = IsMutilMap = RequestServer = ForcePushItem = LimitFly = false;
        DungeonState = 0;
        m_countDown = m_bossCountDown = 0;
    }

    private void OnMonsterEntityInited(Monster monster)
    {
        if (monster.IsMonsterBoss()) StartBossCountDown = true;
        if (CombatUtils.IsFriendMonster(monster)) UpdateStarCondition(EStarType.FriendNum, 0);
    }

    public void OnUpdate(float dt)
    {
        BattleUIManager.Instance.UpdateUI(dt);
        if (!Pause)
        {
            if (StartBossCountDown) m_bossCountDown -= dt;
            m_countDown -= dt;
            TotalCountDown += dt;
            UpdateHitTime(dt);
        }
        m_secondUpdateTime -= dt;
        if (m_secondUpdateTime <= 0) UpdateSecond();
        if (Scene.IsCityScene) return;
        UpdateSwitchThreatenCharacter(dt);
        UpdateGameOverSpeak();
    }

    private void UpdateSecond()
    {
        m_secondUpdateTime = 1;
        if (!Scene.IsCityScene)
        {
            if (!RequestServer)
            {
                if (Scene.isLocalMode && CheckGameEnd(null, ECopySuccessType.BossTimeOut) == BattleState.Playing) CheckGameEnd(null, ECopySuccessType.TimeOut);
                UpdateStarCondition(EStarType.TotalTime, 0);
                UpdateStarCondition(EStarType.BossTime, 0);
            }
            ForgetAttackers();
        }
        CheckPlayerDeadTime();
        BossTalkWithTime((int)TotalCountDown);
    }

    /// <summary>The player's hits in a row.</summary>
    public int HitCount
    {
        get => m_hitCount;
        set
        {
            m_hitCount = value;
            if (value != 0) m_hitTime = ComboSeconds;
            BattleUIManager.Instance.UpdateComboNum(value);
        }
    }

    private void UpdateHitTime(float dt)
    {
        m_hitTime = Math.Max(m_hitTime - dt, 0);
        if (m_hitTime == 0 && m_hitCount != 0) HitCount = 0;
    }
}
