using Common;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// When the game is lost or won, and the one request that settles it. A death that does both loses it.
public sealed partial class BattleManager
{
    private enum ECheckType : byte { None = 0, Start = 1, TotalDamage = 2, MonsterNum = 3 }

    private readonly Dictionary<uint, int> m_killMonsterNum = [];
    private int m_monsterNum;
    private SettleAccountInfo? m_settleInfo;

    // Both sides know these bytes in binary digits; the request is scrambled with one of them.
    private static readonly string[] m_key = ["10110101", "01101011", "11010110", "00101101", "11100011", "01011100", "10011010", "01110001"];

    public string GetSettlleKey(int index) => m_key[index];

    /// <summary>Why the game has ended; None while it goes on.</summary>
    public ECopySuccessType FBEndType { get; set; }

    /// <summary>Stays as it is once the game has ended.</summary>
    public BattleState CurState { get; private set; }

    /// <summary>The settlement has been sent.</summary>
    public bool RequestServer { get; set; }

    public bool IsEndByDeath => FBEndType == ECopySuccessType.LocalDead;

    private void InitEnd()
    {
        m_killMonsterNum.Clear();
        m_monsterNum = 0;
        m_settleInfo = null;
        (CurState, FBEndType, RequestServer) = (BattleState.Playing, ECopySuccessType.None, false);
    }

    public int KillMonsterNum
    {
        get => m_monsterNum;
        private set
        {
            m_monsterNum = value;
            Progress("KillMonsterBack")?.Call(value);
        }
    }

    /// <summary>Somebody has died: is the game over?</summary>
    public BattleState CheckGameEnd(Character dead)
    {
        if (dead.IsMonster())
        {
            KillMonsterNum++;
            m_killMonsterNum[dead.dataId] = m_killMonsterNum.GetValueOrDefault(dead.dataId) + 1;
        }
        foreach (sbyte type in Map?.Failed ?? [])
            if (CurState == BattleState.Playing && CheckFailed(dead, (ECopySuccessType)type)) End(BattleState.Failed, (ECopySuccessType)type);
        // A win drops its chest, and does so once.
        if (CurState != BattleState.Playing) return CurState;
        var success = (ECopySuccessType)(Map?.Success ?? 0);
        return CheckSuccess(dead, success) ? End(BattleState.Success, success) : CurState;
    }

    /// <summary>Looks at one reason alone. Without somebody who died, a game can only be lost.</summary>
    public BattleState CheckGameEnd(Character? character, ECopySuccessType type)
    {
        if (CurState != BattleState.Playing) return CurState;
        if (Map?.Failed?.Contains((sbyte)type) == true && CheckFailed(character, type)) return End(BattleState.Failed, type);
        bool won = character != null && Scene.IsLastMonsterWave && Map?.Success == (int)type && CheckSuccess(character, type);
        return won ? End(BattleState.Success, type) : CurState;
    }

    private BattleState End(BattleState state, ECopySuccessType type)
    {
        // The first end counts.
        if (CurState != BattleState.Playing) return CurState;
        CurState = state;
        SendRequestSettleAccounts(type, 0);
        return state;
    }

    private bool CheckFailed(Character? character, ECopySuccessType type)
    {
        var player = Scene.localPlayer;
        switch (type)
        {
            case ECopySuccessType.TimeOut or ECopySuccessType.BossTimeOut: return Scene.currentMapAI == EMapAI.NormalMain && CountDown <= 0;
            case ECopySuccessType.LocalDead: return player?.IsDead() == true && !Scene.remotePlayers.Exists(other => CombatUtils.IsFriend(player, other));
            case ECopySuccessType.BossReachPoint: return character is Monster monster && monster.IsReachEndPoint();
            case ECopySuccessType.MonsterNumLimit: return Limit is { } most && Scene.monsters.Count(monster => CombatUtils.IsEnemy(player, monster)) >= most;
            case ECopySuccessType.FriendDead when Map?.FriendId != null && !IsFriendAlive:
                // It is lost when the film of the death is over, or at once.
                if (character is not Monster friend || !friend.TryPlayDeadCinematicEffect(Lose)) Lose();
                return false;
            default: return false;
        }

        void Lose()
        {
            End(BattleState.Failed, ECopySuccessType.FriendDead);
            TaskManager.Instance.BattleFail();
        }
    }

    private static int? Limit => Map?.SuccessParam is [[var first, ..], ..] ? first : null;
    private static bool IsFriendAlive => Scene.monsters.Exists(monster => CombatUtils.IsFriendMonster(monster) && !monster.IsDead());

    private bool CheckSuccess(Character dead, ECopySuccessType type)
    {
        const int Boss = 4;
        var player = Scene.localPlayer;
        bool won = type switch
        {
            ECopySuccessType.BossDead => dead.IsMonsterBoss() && (dead as Monster)?.MonsterBaseData is null or { MonsterType: Boss },
            ECopySuccessType.MonsterAllDead => Scene.currentMapAI != EMapAI.GuardGuild && Scene.IsLastMonsterWave
                && !Scene.AwaitsMonsters && !IsAnyEnemyLeft(player, dead),
            ECopySuccessType.PVP => !IsLeft(Scene.remotePlayers) && !IsLeft(Scene.mirrorPlayers) && !IsLeft(Scene.mirrorMonster),
            ECopySuccessType.MonsterNumDead => Map?.SuccessParam is { } wanted
                && wanted.TrueForAll(kind => kind is [var id, var count, ..] && m_killMonsterNum.GetValueOrDefault((uint)id) >= count),
            ECopySuccessType.FriendLive => TotalCountDown >= Limit && Map?.FriendId != null && IsFriendAlive,
            ECopySuccessType.SelfLive => TotalCountDown >= Limit && player?.IsDead() == false,
            _ => false,
        };
        if (won && type == ECopySuccessType.BossDead) KillAllMonster(dead);
        else if (won && type != ECopySuccessType.PVP) DropResultItem();
        return won;

        bool IsLeft(List<Character> others) => others.Exists(other => other != dead && !other.IsDead() && CombatUtils.IsEnemy(player, other));
    }

    private static bool IsAnyEnemyLeft(Character? player, Character dead)
    {
        foreach (ulong code in player?.GetTargetList((int)Force.Enemy) ?? [])
            if (Scene.FindEntity(code) is Character enemy && enemy != dead && !enemy.IsDead()) return true;
        return false;
    }

    /// <summary>A boss takes its followers along.</summary>
    private static void KillAllMonster(Character except)
    {
        if (!Scene.isLocalMode || Scene.localPlayer is not { } player) return;
        foreach (var monster in Scene.monsters.ToList())
            if (monster != except && !monster.IsDead() && CombatUtils.IsEnemy(player, monster))
                monster.HandleDeadMsg(new GS2U_Dead { m_killerCode = player.code });
    }

    private void SendRequestSettleAccounts(ECopySuccessType type, byte bagOrRewards)
    {
        FBEndType = type;
        if (!Scene.isLocalMode || Scene.IsGuideScene || RequestServer || m_baseData is not { } dungeon) return;
        RequestServer = true;
        NetSender.Instance.SendSettleAccountsEx();
        if (type is ECopySuccessType.TimeOut or ECopySuccessType.BossTimeOut) TaskManager.Instance.BattleFail();
        m_settleInfo = new SettleAccountInfo
        {
            settleType = (byte)type, starInfo = GetStarInfo(), checkData = GetCheckData(), bagOrRewards = bagOrRewards, m_dungeonID = dungeon.ID,
            m_instanceID = ulong.TryParse(LuaConfigManager.Instance.GetCfg("FBManager")?.Get<string>("m_mapInstanceID"), out ulong instance) ? instance : 0,
        };
        NetSender.Instance.SendRequestSettleAccounts(m_settleInfo);
    }

    private List<CheckData> GetCheckData() =>
    [
        new() { m_checkType = (byte)ECheckType.Start, m_checkValue = (uint)TotalCountDown },
        new() { m_checkType = (byte)ECheckType.TotalDamage, m_checkValue = (uint)m_DamageInfoList.Values.Sum(record => record.Hurt) },
        new() { m_checkType = (byte)ECheckType.MonsterNum, m_checkValue = (uint)KillMonsterNum },
    ];

    /// <summary>The player leaves before the end.</summary>
    public void ExitMap()
    {
        if (Scene.isLocalMode) SendRequestSettleAccounts(ECopySuccessType.LocalDead, 1);
        TaskManager.Instance.BattleFail();
    }

    public List<itemInfo>? BossDrop { get; set; }
    public List<EqInfo>? EquipDrop { get; set; }

    /// <summary>Puts a chest before the player, out of which falls what the server has granted.</summary>
    private void DropResultItem()
    {
        const int Coins = 10;
        if (Scene.currentMapAI != EMapAI.NormalMain || BossDrop == null || Scene.localPlayer is not { } player) return;
        var facing = player.GetFacingDirection2d();
        var chest = player.position2d + facing;
        VFXManager.Instance.Play("common/Fx_Common_baoxiang", chest.GetTerrainPosition());
        KivoUtils.WaitDo(() =>
        {
            var drops = (BossDrop ?? []).Select(item => new DropObject(item.m_itemID, (int)item.m_count, DropType.IT_Item))
                .Concat((EquipDrop ?? []).Select(equipment => new DropObject((uint)equipment.m_cfg_id, DropType.IT_Equip, equipment.m_character)))
                .Concat(Enumerable.Range(0, Coins).Select(_ => new DropObject(VeRazov.DropItem.GoldID, 1, DropType.IT_Item))).ToList();
            BossDrop?.Clear();
            EquipDrop?.Clear();
            var places = DropManager.Instance.GetDropPos(drops.Count, chest, facing, 1);
            DropManager.Instance.DropItem(chest, drops, places);
            ListPool<Vector2>.Release(places);
        }, 1);
    }
}
