using VeRazov;
using Network;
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

    /// <summary>
    /// What belongs to one map. Leaving it gives the next one new state, before it is entered: messages about it may arrive while it loads.
    /// </summary>
    private sealed partial class OfMap
    {
        public DungeonBaseNewData? Dungeon;
        public float CountDown, BossCountDown, TotalCountDown, NextSecondIn, ComboLeft;
        public int HitCount, DropItemCount;
        public bool Pause, StartBossCountDown, IsMutilMap, LimitFly, ForcePushItem, IsFighting, LocalPlayerInitFinish, IsInMonsterBossBirthEffect;
        public ulong GainedExp;
        public int MergeTimes;
        public byte DungeonState;
    }

    private OfMap _map = new();

    /// <summary>What belongs to one character's time in the game.</summary>
    private sealed partial class OfLogin
    {
        public readonly Dictionary<int, ReviveCount> ReviveCounts = [];
    }

    private OfLogin _login = new();

    private float m_characterTreatCorr = 1;

    // Coefficients of the damage formula, in ten-thousandths. Those missing in the tables have no effect.
    internal int m_dodgeCoeff, m_hitBaseMin, m_toughCoeff, m_critBaseMax;
    internal int m_chushizhimingDamage, m_chushizhuoyueDamage, m_chushihuixinDamage, m_chushicritDamage, m_chushiblockAmplify;

    private static GameSceneManager Scene => GameSceneManager.Instance;
    private static MapsettingData? Map => Scene.mapsettingData;

    public DungeonBaseNewData? GetBaseData() => _map.Dungeon;
    public bool IsMutilMap => _map.IsMutilMap;
    /// <summary>Pauses the clocks, but not the checks that run each second.</summary>
    public bool Pause { get => _map.Pause; set => _map.Pause = value; }
    public bool StartBossCountDown { get => _map.StartBossCountDown; set => _map.StartBossCountDown = value; }
    /// <summary>Seconds on the map.</summary>
    public float TotalCountDown => _map.TotalCountDown;
    public bool LocalPlayerInitFinish { get => _map.LocalPlayerInitFinish; set => _map.LocalPlayerInitFinish = value; }
    public bool LimitFly { get => _map.LimitFly; set => _map.LimitFly = value; }
    public bool ForcePushItem { get => _map.ForcePushItem; set => _map.ForcePushItem = value; }
    public ulong TotalGainExp { get => _map.GainedExp; set => _map.GainedExp = value; }
    public int MergeTimes { get => _map.MergeTimes; set => _map.MergeTimes = value; }
    public bool IsFighting { get => _map.IsFighting; set => _map.IsFighting = value; }
    public bool IsInMonsterBossBirthEffect { get => _map.IsInMonsterBossBirthEffect; set => _map.IsInMonsterBossBirthEffect = value; }
    /// <summary>Reset with the map; above 2 the player doesn't search for enemies.</summary>
    public byte DungeonState { get => _map.DungeonState; set => _map.DungeonState = value; }
    public int DropItemCount { get => _map.DropItemCount; set => _map.DropItemCount = value; }
    /// <summary>A factor on the healing of characters.</summary>
    public float CharacterTreatCorr => m_characterTreatCorr;
    /// <summary>The player's recent deaths, by map.</summary>
    public Dictionary<int, ReviveCount> SavaReviveCount => _login.ReviveCounts;

    /// <summary>Seconds left until the time limit ends the game.</summary>
    public float CountDown
    {
        get => CountsForBoss ? _map.BossCountDown : _map.CountDown;
        set => _map.CountDown = value;
    }

    private static bool CountsForBoss
    {
        get
        {
            if (Map?.Failed is not { } reasons) return false;
            foreach (var type in reasons)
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
        _map = new();
    }

    /// <summary>The character leaves the game.</summary>
    public void BackToLogin() => _login = new();

    public void InitData()
    {
        if (Map is not { } map) return;
        // The server's maps send the remaining time.
        if (Scene.isLocalMode) _map.CountDown = _map.BossCountDown = map.TimeLimit;
        InitBaseData(map);
        InitStarCondition();
        InitTreatCorr();
        Scene.UpdateBossTip();
        Scene.CalcBattleRepress();
        UpdateTheOmenData();
        UpdateRewardState();
        InitAutoSetting();
        InitFormula();
        InitLimitFly();
    }

    private void InitBaseData(MapsettingData map)
    {
        _map.Dungeon = DungeonBaseNewData.Get(map.ID);
        _map.IsMutilMap = IsListed("MapAI_ScenesShow_gvg", map.MapAi);
    }

    private void InitLimitFly() => _map.LimitFly = IsListed("ForbiddenFlyMapID", Scene.mapId);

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
            // The result counts the seconds of the fight, and not those of the cheers. The server's clock then tells when to leave.
            if (!Scene.isLocalMode || CurState == BattleState.Playing) UpdateClocks(dt);
            UpdateHitTime(dt);
        }
        _map.NextSecondIn -= dt;
        if (_map.NextSecondIn <= 0) UpdateSecond();
        if (Scene.IsCityScene) return;
        UpdateSwitchThreatenCharacter(dt);
        UpdateGameOverSpeak();
    }

    private void UpdateClocks(float dt)
    {
        if (StartBossCountDown) _map.BossCountDown -= dt;
        _map.CountDown -= dt;
        _map.TotalCountDown += dt;
    }

    private void UpdateSecond()
    {
        _map.NextSecondIn = 1;
        if (!Scene.IsCityScene)
        {
            if (!_map.RequestServer) CheckClocks();
            else if (Networker.Instance.Kept.GivesResultUp()) NetSender.Instance.SendRequestEnterMap(0, 0);
            ForgetAttackers();
        }
        CheckPlayerDeadTime();
        // Two checks are slightly more than a second apart, so now and then there are two seconds between them.
        while (_map.NextTalkSecond <= TotalCountDown) BossTalkWithTime(_map.NextTalkSecond++);
    }

    private void CheckClocks()
    {
        if (Scene.isLocalMode)
        {
            CheckGameEnd(null, ECopySuccessType.BossTimeOut);
            CheckGameEnd(null, ECopySuccessType.TimeOut);
            CheckSurvival();
        }
        UpdateStarCondition(EStarType.TotalTime, 0);
        UpdateStarCondition(EStarType.BossTime, 0);
    }

    /// <summary>The player's hits in a row.</summary>
    public int HitCount
    {
        get => _map.HitCount;
        set
        {
            _map.HitCount = value;
            if (value != 0) _map.ComboLeft = ComboSeconds;
            BattleUIManager.Instance.UpdateComboNum(value);
        }
    }

    private void UpdateHitTime(float dt)
    {
        _map.ComboLeft = Math.Max(_map.ComboLeft - dt, 0);
        if (_map.ComboLeft == 0 && _map.HitCount != 0) HitCount = 0;
    }
}
