using Network.Messages;
using VeRazov;

namespace Mirad;

// Who has dealt, taken and healed how much; and the rankings of the lessons for fights between players.
public sealed partial class BattleManager
{
    private const int ShownScores = 3;

    private readonly Dictionary<ulong, DamageSaveInfo> m_DamageInfoList = [];
    private readonly List<demonRankInfo> m_theOmenDamageInfo = [];
    private readonly List<YanMoHurtInfo> m_yanMoDamageInfo = [];
    private readonly List<sample_rank> m_battleFieldScoreInfo = [];

    public void InitDamageInfo(ulong code)
    {
        if (Scene.IsCityScene || m_DamageInfoList.ContainsKey(code) || Scene.FindEntity(code) is not Character character) return;
        if (!character.IsPlayer() && character.GetCharacterType() != (int)CharacterType.MirrorMonster && !CombatUtils.IsFriendMonster(character)) return;
        m_DamageInfoList[code] = new DamageSaveInfo
        {
            m_code = code, m_name = character.Name ?? "", m_isSelf = character.IsLocalPlayer(), m_isFriend = character.IsMonster(),
        };
    }

    /// <summary>Counts a result for the one who dealt it, and damage for the one who took it.</summary>
    internal void FillDamageInfo(Character target, Character user, uint value, bool hurts)
    {
        if (!hurts)
        {
            Count(user.code, record => record.Treat += value);
            return;
        }
        Count(user.code, record =>
        {
            record.Hurt += value;
            record.MaxHurt = Math.Max(record.MaxHurt, value);
            if (target.IsMonsterBoss()) record.HurtBoss += value;
            if (target.IsPlayer()) record.HurtPlayer += value;
        });
        Count(target.code, record => record.Bruise += value);
        if (target.IsMonsterBoss() && value > 0 && user.IsPlayer()) RankBossDamage(user, value);
    }

    private void Count(ulong code, Action<DamageSaveInfo> count)
    {
        if (!m_DamageInfoList.TryGetValue(code, out var record)) return;
        count(record);
        BattleUIManager.Instance.UpdateBattleDamage(code);
    }

    public void UpdateKillNumInfo(ulong code)
    {
        if (!m_DamageInfoList.TryGetValue(code, out var record)) return;
        record.KillNum++;
        UpdateStarCondition(EStarType.SelfScore, 0);
    }

    public DamageSaveInfo GetDamageInfo(ulong code) => m_DamageInfoList.GetValueOrDefault(code) ?? new DamageSaveInfo();

    /// <summary>Whoever has dealt most comes first.</summary>
    public List<DamageSaveInfo> GetDamageList() => [.. m_DamageInfoList.Values.OrderByDescending(record => record.Hurt)];

    public uint GetMaxDamage(DamageInfoType type) => m_DamageInfoList.Values.Select(record => type switch
    {
        DamageInfoType.Hurt => record.Hurt,
        DamageInfoType.HurtBoss => record.HurtBoss,
        DamageInfoType.Bruise => record.Bruise,
        DamageInfoType.Treat => record.Treat,
        DamageInfoType.HurtPlayer => record.HurtPlayer,
        _ => 0u,
    }).DefaultIfEmpty().Max();

    private void RankBossDamage(Character player, uint damage)
    {
        ulong local = Scene.localPlayer?.code ?? 0;
        if (Scene.IsPvPGuide)
        {
            if (m_theOmenDamageInfo.Find(entry => entry.m_playerID == player.code) is not { } own)
                m_theOmenDamageInfo.Add(own = new demonRankInfo { m_playerID = player.code, m_name = player.Name ?? "", m_nationality_id = (uint)player.CountryId });
            own.m_damage += damage;
            m_theOmenDamageInfo.Sort((a, b) => b.m_damage.CompareTo(a.m_damage));
            for (int i = 0; i < m_theOmenDamageInfo.Count; i++) (m_theOmenDamageInfo[i].m_isAward, m_theOmenDamageInfo[i].m_rank) = ((byte)(i == 0 ? 1 : 0), (ushort)(i + 1));
            if (m_theOmenDamageInfo.Find(entry => entry.m_playerID == local) is { } mine)
                BattleUIManager.Instance.UpdateTheOmenRank(mine.m_damage, mine.m_rank, m_theOmenDamageInfo);
        }
        if (!Scene.IsYanMoGuide || Scene.localPlayer is not { } self) return;
        var ownEntry = YanMoEntry(self);
        YanMoEntry(player).m_damage += damage;
        m_yanMoDamageInfo.Sort((a, b) => b.m_damage.CompareTo(a.m_damage));
        for (int i = 0; i < m_yanMoDamageInfo.Count; i++) m_yanMoDamageInfo[i].m_rank = (ushort)(i + 1);
        LuaScriptManager.Instance.OrNull()?.CallPushWithVoid("YanMoGuideManager.SetRankInfo", ownEntry.m_damage, ownEntry.m_rank, m_yanMoDamageInfo);
    }

    private YanMoHurtInfo YanMoEntry(Character player)
    {
        if (m_yanMoDamageInfo.Find(entry => entry.m_player_id == player.code) is { } known) return known;
        var entry = new YanMoHurtInfo { m_player_id = player.code, m_player_name = player.Name ?? "", m_nationality_id = (uint)player.CountryId };
        m_yanMoDamageInfo.Add(entry);
        return entry;
    }

    /// <summary>Points on the lesson's battle field.</summary>
    public void FillBattleFieldRank(ulong code, int score)
    {
        if (!Scene.IsBattleFieldGuide || score <= 0 || Scene.localPlayer is not { } self || Scene.FindEntity(code) is not Character player || !player.IsPlayer()) return;
        var own = Entry(self);
        Entry(player).m_value += (ulong)score;
        m_battleFieldScoreInfo.Sort((a, b) => b.m_value.CompareTo(a.m_value));
        for (int i = 0; i < m_battleFieldScoreInfo.Count; i++) m_battleFieldScoreInfo[i].m_rank = (byte)(i + 1);
        LuaScriptManager.Instance.OrNull()?.CallPushWithVoid("BattleFieldGuidPanel.ShowScoreRank", m_battleFieldScoreInfo.Take(ShownScores).ToList(), own.m_value);

        sample_rank Entry(Character who)
        {
            if (m_battleFieldScoreInfo.Find(entry => entry.m_name == who.Name) is { } known) return known;
            var entry = new sample_rank { m_name = who.Name ?? "", m_nationality_id = (uint)who.CountryId };
            m_battleFieldScoreInfo.Add(entry);
            return entry;
        }
    }
}
