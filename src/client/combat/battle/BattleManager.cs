using VeRazov;
using Network.Messages;

namespace Mirad;

/// <summary>
/// The fight on the current map. This file has its clocks; the others its end, stars, statistics and speech, and the state
/// that several features share. Most of it only runs where the client runs the fight.
/// </summary>
public sealed partial class BattleManager : Singleton<BattleManager>
{
    private const float ComboSeconds = 2;
    private const int Whole = 10000;

    private DungeonBaseNewData? m_baseData;
    private float m_countDown, m_bossCountDown, m_totalCountDown, m_secondUpdateTime, m_hitTime;
    private int m_hitCount;
    private bool m_pause, m_startBossCountDown, m_isMutilMap, m_limitFly, m_forcePushItem, m_isFighting;
    private float m_characterTreatCorr = 1;

    // Coefficients of the damage formula, in ten-thousandths. Those missing in the tables have no effect.
    internal int m_dodgeCoeff, m_hitBaseMin, m_toughCoeff, m_critBaseMax;
    internal int m_chushizhimingDamage, m_chushizhuoyueDamage, m_chushihuixinDamage, m_chushicritDamage, m_chushiblockAmplify;

    private static GameSceneManager Scene => GameSceneManager.Instance;
    private static MapsettingData? Map => Scene.mapsettingData;

    public DungeonBaseNewData? GetBaseData() => m_baseData;
    public bool IsMutilMap => m_isMutilMap;
    /// <summary>Pauses the clocks, but not the checks that run each second.</summary>
    public bool Pause { get => m_pause; set => m_pause = value; }
    public bool StartBossCountDown { get => m_startBossCountDown; set => m_startBossCountDown = value; }
    /// <summary>Seconds on the map.</summary>
    public float TotalCountDown => m_totalCountDown;
    public bool LocalPlayerInitFinish { get; set; }
    public bool LimitFly { get => m_limitFly; set => m_limitFly = value; }
    public bool ForcePushItem { get => m_forcePushItem; set => m_forcePushItem = value; }
    public ulong TotalGainExp { get; set; }
    public int MergeTimes { get; set; }
    public bool IsFighting { get => m_isFighting; set => m_isFighting = value; }
    public bool IsInMonsterBossBirthEffect { get; set; }
    /// <summary>Reset with the map; above 2 the player doesn't search for enemies.</summary>
    public byte DungeonState { get; set; }
    public int DropItemCount { get; set; }
    /// <summary>A factor on the healing of characters.</summary>
    public float CharacterTreatCorr => m_characterTreatCorr;
    /// <summary>The player's recent deaths, by map.</summary>
    public Dictionary<int, ReviveCount> SavaReviveCount { get; } = [];

    /// <summary>Seconds left until the time limit ends the game.</summary>
    public float CountDown
    {
        get => CountsForBoss ? m_bossCountDown : m_countDown;
        set => m_countDown = value;
    }

    private static bool CountsForBoss
    {
        get
        {
            if (Map?.Failed is not { } reasons) return false;
            foreach (sbyte type in reasons)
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
        InitData();
    }

    public override void Uninitialize()
    {
        GameSig.Monster.slot_MonsterEntityInited -= OnMonsterEntityInited;
        ClearData();
    }

    public void InitData()
    {
        if (Map is not { } map) return;
        // On the server's maps the remaining time may already have arrived during loading, so it isn't reset.
        if (Scene.isLocalMode) m_countDown = m_bossCountDown = map.TimeLimit;
        (m_totalCountDown, m_secondUpdateTime, m_hitCount, TotalGainExp, ExpMedicineBuffAddition) = (0, 0, 0, 0, 0);
        m_pause = m_startBossCountDown = m_forcePushItem = false;
        InitEnd();
        InitSoundParam();
        InitBaseData(map);
        InitStarParam();
        InitStarCondition();
        InitTreatCorr();
        Scene.UpdateBossTip();
        Scene.CalcBattleRepress();
        UpdateTheOmenData();
        UpdateRewardState();
        InitAutoSetting();
        InitFormula();
        InitGuides();
        InitLimitFly();
        CurBossAreaIDClient = CurBossAreaIDServer = 0;
        m_attackMe.Clear();
        m_localEnemy.Clear();
    }

    /// <summary>Called when leaving a map, not when entering one: messages about the next map may arrive before it is set up.</summary>
    public void ClearData()
    {
        m_DamageInfoList.Clear();
        m_threatenCharacter.Clear();
        ClearStages();
        ClearInspireData();
        InitWildMapData();
        LocalPlayerInitFinish = IsInMonsterBossBirthEffect = false;
        m_isMutilMap = m_requestServer = m_forcePushItem = m_limitFly = m_isFighting = m_holyWarAltarInStauggle = false;
        (m_bossDrop, m_eqlist) = (null, null);
        (DungeonState, DropItemCount) = (0, 0);
        m_countDown = m_bossCountDown = 0;
    }

    private void InitBaseData(MapsettingData map)
    {
        m_baseData = DungeonBaseNewData.Get(map.ID);
        m_isMutilMap = IsListed("MapAI_ScenesShow_gvg", map.MapAi);
    }

    private void InitLimitFly() => m_limitFly = IsListed("ForbiddenFlyMapID", Scene.mapId);

    private static bool IsListed(string setting, int value) => globalSetupTextData.Get(setting)?.Param2 is [{ } values, ..] && values.Contains(value);

    private void InitTreatCorr()
    {
        if (globalSetupTextData.Get("TreatCorr")?.Param2 is [[var share, _]])
            m_characterTreatCorr = share / (float)Whole;
    }

    private void InitFormula()
    {
        m_dodgeCoeff = Setup("DodgeCoeff", Whole);
        m_hitBaseMin = Setup("HitBaseMin", Whole);
        m_toughCoeff = Setup("ToughCoeff", Whole);
        m_critBaseMax = Setup("CritBaseMax", Whole);
        m_chushizhimingDamage = Setup("ChuShiZhiMingDamage", Whole);
        m_chushizhuoyueDamage = Setup("ChuShiZhuoYueDamage", Whole);
        m_chushihuixinDamage = Setup("ChuShiHuiXinDamage", Whole);
        m_chushicritDamage = Setup("ChuShiCritDamage", Whole);
        m_chushiblockAmplify = Setup("ChuShiBlockamplify", 0);

        static int Setup(string key, int otherwise) => globalSetupData.Get(key)?.Param ?? otherwise;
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
            m_totalCountDown += dt;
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
            if (!m_requestServer) CheckClocks();
            ForgetAttackers();
        }
        CheckPlayerDeadTime();
        BossTalkWithTime((int)TotalCountDown);
    }

    private void CheckClocks()
    {
        if (Scene.isLocalMode)
        {
            CheckGameEnd(null, ECopySuccessType.BossTimeOut);
            CheckGameEnd(null, ECopySuccessType.TimeOut);
        }
        UpdateStarCondition(EStarType.TotalTime, 0);
        UpdateStarCondition(EStarType.BossTime, 0);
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
