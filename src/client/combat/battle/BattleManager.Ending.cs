/*
 * Counts the dead, decides when a fight is over and reports the result. A death enters through
 * CheckGameEnd, which tries the map's reasons for losing in their listed order and only then its
 * one reason for winning; the second CheckGameEnd tests a single given reason. Both hand a
 * decision to End, which fixes the state and lets SendRequestSettleAccounts record the reason and,
 * in local mode, send the request. The parts share their state through _map. CheckSuccess does
 * more than answer: on a win it may kill a boss's followers or place a chest, before End sets the
 * state.
 */
using Common;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// Playing is zero, so a new OfMap starts in that state without being set.
/// </summary>
public enum BattleState { Playing = 0, Success = 1, Failed = 2 }

/// <summary>Why a game has ended.</summary>
public enum ECopySuccessType
{
    /// <summary>
    /// The numbers are compared with the map's Failed and Success values and sent as settleType, so
    /// they must not be renumbered.
    /// </summary>
    None = 0, BossDead = 1, MonsterAllDead = 2, TimeOut = 3, LocalDead = 4, PVP = 5, FriendDead = 6, MonsterNumDead = 7, FriendLive = 8,
    BossTimeOut = 9, SelfLive = 10, BossReachPoint = 11, MonsterNumLimit = 15,
}

// Decides when the game is lost or won, and sends the result. If one death would do both, the game is lost.
public sealed partial class BattleManager
{
    /// <summary>
    /// Start and FightTime share the value 1; the number is sent as m_checkType.
    /// </summary>
    private enum ECheckType : byte { None = 0, Start = 1, FightTime = Start, TotalDamage = 2, MonsterNum = 3 }

    private const int ChestCoins = 10;
    private const float ChestSeconds = 1;

    private sealed partial class OfMap
    {
        /// <summary>
        /// Deaths by the dead monster's dataId, which MonsterNumDead compares with the wanted
        /// counts.
        /// </summary>
        public readonly Dictionary<uint, int> KilledKinds = [];
        public int Killed;
        public BattleState State;
        public ECopySuccessType EndType;
        public bool RequestServer;
        /// <summary>
        /// While this is null a win places no chest; an empty list still gives one, with coins
        /// only.
        /// </summary>
        public List<itemInfo>? BossDrop;
        public List<EqInfo>? EquipDrop;
    }

    // Shared with the server, as binary digits; the request is scrambled with one of them.
    private static readonly string[] m_key = ["10110101", "01101011", "11010110", "00101101", "11100011", "01011100", "10011010", "01110001"];

    /// <summary>
    /// The index runs from 0 to 7; any other value throws.
    /// </summary>
    public string GetSettlleKey(int index) => m_key[index];

    /// <summary>The reason why the game has ended; None while it is running.</summary>
    public ECopySuccessType FBEndType { get => _map.EndType; set => _map.EndType = value; }

    /// <summary>Doesn't change any more once the game has ended.</summary>
    public BattleState CurState => _map.State;

    /// <summary>Has the result been sent to the server?</summary>
    public bool RequestServer { get => _map.RequestServer; set => _map.RequestServer = value; }

    /// <summary>
    /// Also true after ExitMap in local mode, because leaving early is reported as LocalDead.
    /// </summary>
    public bool IsEndByDeath => FBEndType == ECopySuccessType.LocalDead;

    public int KillMonsterNum
    {
        get => _map.Killed;
        private set
        {
            _map.Killed = value;
            ScriptTables.Tell(Progress, "KillMonsterBack", value);
        }
    }

    /// <summary>Somebody has died: is the game over?</summary>
    public BattleState CheckGameEnd(Character dead)
    {
        // Kills are counted before the state is checked, so deaths after the end still raise the
        // numbers and reach the scripts.
        if (dead.IsMonster())
        {
            KillMonsterNum++;
            _map.KilledKinds[(uint)dead.dataId] = _map.KilledKinds.GetValueOrDefault((uint)dead.dataId) + 1;
        }
        // A win drops the chest, which must only happen once.
        if (_map.State != BattleState.Playing) return _map.State;
        if (IsGameFailed(dead, out var type)) return End(BattleState.Failed, type);
        // When the last friend dies the game is lost, but without a reason of its own.
        return _map.State == BattleState.Playing && IsGameSuccess(dead, out type) ? End(BattleState.Success, type) : _map.State;
    }

    /// <summary>Checks a single reason. Without a dead character the game can only be lost.</summary>
    public BattleState CheckGameEnd(Character? character, ECopySuccessType type)
    {
        // Unlike the check after a death, this one wins only in the last monster wave, whatever
        // the reason.
        if (_map.State != BattleState.Playing) return _map.State;
        if (IsGameFailed(character, type)) return End(BattleState.Failed, type);
        return IsGameSuccess(character, type) ? End(BattleState.Success, type) : _map.State;
    }

    /// <summary>Who has to survive for a time wins with the next death after it, or with the time itself if nobody is left to die.</summary>
    private void CheckSurvival()
    {
        // If the map has no Limit the comparison with null is false, so nothing happens here.
        if (CurState == BattleState.Playing && (ECopySuccessType?)Map?.Success is ECopySuccessType.SelfLive or ECopySuccessType.FriendLive
            && TotalCountDown >= Limit && Scene.localPlayer is { } player && !player.IsDead() && AreEnemiesGone(player))
            Scene.TryImplementGameEndEffect(player);
    }

    private bool IsGameFailed(Character dead, out ECopySuccessType type)
    {
        // The first reason that applies becomes the end type, so the order of the map's list
        // matters when several apply at once.
        foreach (var reason in Map?.Failed ?? [])
            if (CheckFailed(dead, type = (ECopySuccessType)reason)) return true;
        type = ECopySuccessType.None;
        return false;
    }

    /// <summary>
    /// A map without a Success value gives None, which CheckSuccess answers with false.
    /// </summary>
    private bool IsGameSuccess(Character dead, out ECopySuccessType type) => CheckSuccess(dead, type = (ECopySuccessType)(Map?.Success ?? 0));

    private bool IsGameFailed(Character? character, ECopySuccessType type) =>
        Map?.Failed?.Contains((sbyte)type) == true && CheckFailed(character, type);

    private bool IsGameSuccess(Character? character, ECopySuccessType type) =>
        character != null && Scene.IsLastMonsterWave && Map?.Success == (int)type && CheckSuccess(character, type);

    /// <summary>
    /// Leaves the state alone if a result already stands, and returns that result instead of the
    /// requested one. The new state is set before the request goes out, so code called from there
    /// already sees the game as ended.
    /// </summary>
    private BattleState End(BattleState state, ECopySuccessType type)
    {
        // Once the game has ended, the result doesn't change.
        if (CurState != BattleState.Playing) return CurState;
        _map.State = state;
        SendRequestSettleAccounts(type, 0);
        return state;
    }

    /// <summary>
    /// Tests one reason for losing. A true answer leaves the ending to the caller; FriendDead is
    /// the exception, as it ends the game itself through Lose and answers false. That is why
    /// CheckGameEnd looks at the state again before it tries to win.
    /// </summary>
    private bool CheckFailed(Character? character, ECopySuccessType type)
    {
        var player = Scene.localPlayer;
        switch (type)
        {
            case ECopySuccessType.TimeOut or ECopySuccessType.BossTimeOut: return Scene.currentMapAI == EMapAI.NormalMain && CountDown <= 0;
            case ECopySuccessType.LocalDead:
                // One friend among the remote players is enough to keep the game going after the
                // player's death; companions from CreateGuidePlayer are in that list too.
                return player?.IsDead() == true
                && !Scene.remotePlayers.Exists(other => CombatUtils.IsFriend(player, other));
            case ECopySuccessType.BossReachPoint: return character is Monster monster && monster.IsReachEndPoint();
            case ECopySuccessType.MonsterNumLimit:
                // The limit comes from SuccessParam although it decides a loss. With a limit of
                // 20, 19 enemies are allowed and the twentieth loses; without a limit this reason
                // never applies.
                return Limit is { } most
                && Scene.monsters.Count(monster => CombatUtils.IsEnemy(player, monster)) >= most;
            case ECopySuccessType.FriendDead when Map?.FriendId != null && !IsFriendAlive:
                // The game is lost when the death cinematic has ended, or at once if there is none.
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

    /// <summary>
    /// The first number of the first row, or null if SuccessParam is missing, empty or starts with
    /// an empty row. It is a time for SelfLive and FriendLive, but a number of monsters for
    /// MonsterNumLimit.
    /// </summary>
    private static int? Limit => Map?.SuccessParam is [[var first, ..], ..] ? first : null;
    private static bool IsFriendAlive => Scene.monsters.Exists(monster => CombatUtils.IsFriendMonster(monster) && !monster.IsDead());

    /// <summary>
    /// Tests one reason for winning and carries out its consequences, so a call that returns true
    /// must not be repeated. A boss without base data counts as a boss. For MonsterNumDead,
    /// SuccessParam holds rows of kind and count: [[101, 3], [102, 1]] needs three deaths of kind
    /// 101 and one of 102. A row with fewer than two values can't be fulfilled, while an empty list
    /// is fulfilled at once.
    /// </summary>
    private bool CheckSuccess(Character dead, ECopySuccessType type)
    {
        const int Boss = 4;
        var player = Scene.localPlayer;
        var won = type switch
        {
            ECopySuccessType.BossDead => dead.IsMonsterBoss() && (dead as Monster)?.MonsterBaseData is null or { MonsterType: Boss },
            ECopySuccessType.MonsterAllDead => Scene.currentMapAI != EMapAI.GuardGuild && AreEnemiesGone(player, dead),
            ECopySuccessType.PVP =>
                GetPvPPlayer(dead, Scene.remotePlayers) && GetPvPPlayer(dead, Scene.mirrorPlayers) && GetPvPPlayer(dead, Scene.mirrorMonster),
            ECopySuccessType.MonsterNumDead => Map?.SuccessParam is { } wanted
                && wanted.TrueForAll(kind => kind is [var id, var count, ..] && _map.KilledKinds.GetValueOrDefault((uint)id) >= count),
            ECopySuccessType.FriendLive => TotalCountDown >= Limit && Map?.FriendId != null && IsFriendAlive,
            ECopySuccessType.SelfLive => TotalCountDown >= Limit && player?.IsDead() == false,
            _ => false,
        };
        // A dead boss takes its followers along but places no chest here, PVP does neither, and
        // the other wins place the chest. The state is still Playing while the followers die.
        if (won && type == ECopySuccessType.BossDead) KillAllMonster(dead);
        else if (won && type != ECopySuccessType.PVP) DropResultItem();
        return won;
    }

    /// <summary>Are all enemies of the player in this list dead?</summary>
    private static bool GetPvPPlayer(Character dying, List<Character> others) =>
        !others.Exists(other => other != dying && !other.IsDead() && CombatUtils.IsEnemy(Scene.localPlayer, other));

    /// <summary>
    /// An empty field between two waves is no win, hence the check for the last wave and for
    /// awaited monsters. The dying character is left out because it need not be marked as dead yet.
    /// Codes that no longer lead to a character count as gone, and without a player the list is
    /// empty and the answer is true.
    /// </summary>
    private static bool AreEnemiesGone(Character? player, Character? dying = null)
    {
        if (!Scene.IsLastMonsterWave || Scene.AwaitsMonsters) return false;
        foreach (var code in player?.GetTargetList((int)Force.Enemy) ?? [])
            if (Scene.FindEntity(code) is Character enemy && enemy != dying && !enemy.IsDead()) return false;
        return true;
    }

    /// <summary>When a boss dies its followers die too.</summary>
    private static void KillAllMonster(Character except)
    {
        if (!Scene.isLocalMode || Scene.localPlayer is not { } player) return;
        // Loops over a copy, since a death that changed Scene.monsters would otherwise break the
        // loop.
        foreach (var monster in Scene.monsters.ToList())
            if (monster != except && !monster.IsDead() && CombatUtils.IsEnemy(player, monster))
                monster.HandleDeadMsg(new GS2U_Dead { m_killerCode = player.code });
    }

    /// <summary>
    /// Records the end type on each call, but sends at most one request while RequestServer stays
    /// set. Nothing is sent outside local mode, in guide scenes or without a dungeon. bagOrRewards
    /// is 0 for a decided game and 1 when the player leaves. The instance ID is read from the
    /// scripts' FBManager table and becomes 0 if it is missing or not a number.
    /// </summary>
    private void SendRequestSettleAccounts(ECopySuccessType endType, byte bagOrRewards)
    {
        FBEndType = endType;
        if (!Scene.isLocalMode || Scene.IsGuideScene || _map.RequestServer || _map.Dungeon is not { } dungeon) return;
        _map.RequestServer = true;
        NetSender.Instance.SendSettleAccountsEx();
        if (endType is ECopySuccessType.TimeOut or ECopySuccessType.BossTimeOut) TaskManager.Instance.BattleFail();
        NetSender.Instance.SendRequestSettleAccounts(new SettleAccountInfo
        {
            settleType = (byte)endType, starInfo = GetStarInfo(), checkData = GetCheckData(), bagOrRewards = bagOrRewards, m_dungeonID = dungeon.ID,
            m_instanceID = ulong.TryParse($"{LuaConfigManager.Instance.GetCfg("FBManager")?["m_mapInstanceID"]}", out var instance) ? instance : 0,
        });
    }

    /// <summary>
    /// Three entries, with the check types 1, 2 and 3 in this order.
    /// </summary>
    private List<CheckData> GetCheckData() =>
        [GetCheckData(ECheckType.FightTime), GetCheckData(ECheckType.TotalDamage), GetCheckData(ECheckType.MonsterNum)];

    /// <summary>
    /// The damage is the sum over all participants with a record, not just the player's own;
    /// characters that InitDamageInfo has not admitted are missing from it.
    /// </summary>
    private CheckData GetCheckData(ECheckType type) => new()
    {
        m_checkType = (byte)type,
        m_checkValue = type switch
        {
            ECheckType.FightTime => (uint)_map.TotalCountDown,
            ECheckType.TotalDamage => (uint)_map.Damages.Values.Sum(record => record.Hurt),
            ECheckType.MonsterNum => (uint)_map.Killed,
            _ => 0,
        },
    };

    /// <summary>The player leaves before the end.</summary>
    public void ExitMap()
    {
        // Goes past End, so CurState stays as it is; only the end type and the request are
        // affected.
        if (Scene.isLocalMode) SendRequestSettleAccounts(ECopySuccessType.LocalDead, 1);
        TaskManager.Instance.BattleFail();
    }

    public List<itemInfo>? BossDrop { get => _map.BossDrop; set => _map.BossDrop = value; }
    public List<EqInfo>? EquipDrop { get => _map.EquipDrop; set => _map.EquipDrop = value; }

    /// <summary>Places a chest in front of the player, which drops the rewards from the server.</summary>
    private void DropResultItem()
    {
        if (Scene.currentMapAI != EMapAI.NormalMain || BossDrop == null || Scene.localPlayer is not { } player) return;
        var facing = player.GetFacingDirection2d();
        var chest = player.position2d + facing;
        VFXManager.Instance.Play("common/Fx_Common_baoxiang", chest.GetTerrainPosition());
        // Remembered because OpenChest reads _map after the delay; if the player has changed maps
        // by then, the chest stays shut.
        var map = Scene.mapId;
        KivoUtils.WaitDo(() =>
        {
            if (Scene.mapId == map) OpenChest(chest, facing);
        }, ChestSeconds);
    }

    /// <summary>
    /// Reads the rewards only now, so those that arrive during the delay are included. Two items
    /// and one piece of equipment make 13 objects, as ten single coins are always added.
    /// </summary>
    private void OpenChest(Vector2 chest, Vector2 facing)
    {
        List<DropObject> drops =
        [
            .. (_map.BossDrop ?? []).Select(item => new DropObject(item.m_itemID, (int)item.m_count, DropType.IT_Item)),
            .. (_map.EquipDrop ?? []).Select(equipment => new DropObject((uint)equipment.m_cfg_id, DropType.IT_Equip, equipment.m_character)),
            .. Enumerable.Range(0, ChestCoins).Select(_ => new DropObject(VeRazov.DropItem.GoldID, 1, DropType.IT_Item)),
        ];
        // Emptied so that the same rewards can't drop twice. The setters keep the list they are
        // given, so its owner sees it emptied as well.
        _map.BossDrop?.Clear();
        _map.EquipDrop?.Clear();
        var places = DropManager.Instance.GetDropPos(drops.Count, chest, facing, 1);
        DropManager.Instance.DropItem(chest, drops, places);
        // The list goes back to the pool here and must not be used afterwards.
        ListPool<Vector2>.Release(places);
    }
}
