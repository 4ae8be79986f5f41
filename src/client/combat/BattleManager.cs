/*
 * Gathers what the client knows about the running fight in one shared instance. Part of it is
 * plain state that other code writes and reads, such as the drops, the map info and the end type;
 * the rest are queries and commands that go to Unbuilt.Report. The setters only store, so whoever
 * changes a value must also start whatever should follow from it.
 */
using VeRazov;
using Network.Messages;

namespace Mirad;

/// <summary>The fight on the present map: its clocks, its score and its end.</summary>
public partial class BattleManager : Singleton<BattleManager>
{
    public override void Initialize() => Unbuilt.Report();
    public bool AutoReborn { get; set; }

    /// <summary>
    /// The answer is "0" whatever the index.
    /// </summary>
    public string GetSettlleKey(int index)
    {
        Unbuilt.Report();
        return "0";
    }

    public List<DamageSaveInfo> GetDamageList()
    {
        Unbuilt.Report();
        // A new empty list for each call: callers can loop over it without a null check, but what
        // they add to it is not kept here.
        return [];
    }
    public bool LocalPlayerInitFinish { get; set; }
    public bool LimitFly => Unbuilt.Report<bool>();
    public bool AutoUseHP => Unbuilt.Report<bool>();
    public bool IsEndByDeath => Unbuilt.Report<bool>();
    public bool IsInMonsterBossBirthEffect => Unbuilt.Report<bool>();
    public bool HolyWarAltarInStruggle => Unbuilt.Report<bool>();
    public int AttackManorId => Unbuilt.Report<int>();
    public int DefenceManorId => Unbuilt.Report<int>();
    public int CurrentManorId => Unbuilt.Report<int>();
    public int HeavyScore => Unbuilt.Report<int>();
    /// <summary>
    /// Null until somebody assigns it, as are the two drop lists below, so readers have to check.
    /// </summary>
    public GS2U_WildMapInfo? WildMapInfo { get; set; }
    public List<itemInfo>? BossDrop { get; set; }
    public List<EqInfo>? EquipDrop { get; set; }
    /// <summary>
    /// Stored apart from the drop lists; adding to them does not change it.
    /// </summary>
    public int DropItemCount { get; set; }
    public ulong m_charmPlayerID, m_cherishPlayerID;
    public int m_guildIcon;
    /// <summary>The boss whose area the player is in.</summary>
    public int CurBossAreaIDClient { get; set; }

    public override void Uninitialize() => Unbuilt.Report();
    public void OnUpdate(float dt) => Unbuilt.Report();
    public void InitDamageInfo(ulong code) => Unbuilt.Report();
    public void AddAttackMe(ulong code) => Unbuilt.Report();
    public void AddLocalEnemy(ulong code) => Unbuilt.Report();
    public void AddThreatenCharacter(ulong code) => Unbuilt.Report();
    public void SetSpeakType(EnterMapSpeakType type) => Unbuilt.Report();
    public void EnterMapSpeak(EnterMapSpeakType type) => Unbuilt.Report();
    public bool IsStageReached(int stage) => Unbuilt.Report<bool>();
    public void UpdateStarCondition(EStarType type, long value) => Unbuilt.Report();
    public void CreateGuidePlayer(int id) => Unbuilt.Report();
    public ECopySuccessType FBEndType { get; set; }
    public bool IsPaused => Unbuilt.Report<bool>();
    /// <summary>
    /// Takes the character that died, and returns its verdict as a BattleState instead of storing
    /// it in FBEndType.
    /// </summary>
    public BattleState CheckGameEnd(Character dead) => Unbuilt.Report<BattleState>();
    public void GameOverSpeak(bool won) => Unbuilt.Report();
}
