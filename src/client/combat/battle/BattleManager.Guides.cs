/*
 * Creates computer-controlled companions from table rows and keeps three separate rankings for
 * guide battles. UpdateDamageInfo feeds boss damage into the Omen and YanMo rankings, each of
 * which ignores it outside its own guide, while FillBattleFieldRank receives points directly. All
 * three work alike: find or add the entry, add the value, sort, number the ranks from 1 and pass
 * the result to the interface or the scripts. Deaths noted by GuidePlayerDead later take entries
 * out of the Omen ranking through CheckPlayerDeadTime.
 */
using Network.Messages;
using VeRazov;

namespace Mirad;

// The guides for battles with many players: the companions created by the client, and the rankings in which they compete with the player.
public sealed partial class BattleManager
{
    /// <summary>
    /// RankingMourns is the ID of the dialogue that BossTalk shows when the first dead leave the
    /// ranking.
    /// </summary>
    private const int ShownScores = 3, RankingMourns = 1528;
    private const float MournSeconds = 2;

    private sealed partial class OfMap
    {
        public readonly List<demonRankInfo> OmenRanking = [];
        public readonly List<YanMoHurtInfo> YanMoRanking = [];
        public readonly List<sample_rank> ScoreRanking = [];
        /// <summary>
        /// Time of death by player code. Entries stay after the removal from the ranking, so a dead
        /// player who is entered again is removed at the next check.
        /// </summary>
        public readonly Dictionary<ulong, DateTime> OmenDeaths = [];
        /// <summary>
        /// Keeps the dialogue to one showing, however many die.
        /// </summary>
        public bool HasMourned;
    }

    /// <summary>Creates a companion. Without a position of its own or a start point on the map, it appears at the player's position.</summary>
    public void CreateGuidePlayer(int id)
    {
        if (AIPlayerBaseData.Get(id) is not { } row || Scene.localPlayer is not { } player) return;
        // The table holds hundredths: [1250, 300] becomes x 12.5 and z 3. The y of this
        // two-dimensional vector carries the map's z, which is why m_z is taken from place.y
        // below.
        var place = row.POSITION is [var x, var z, ..] ? new Vector2(x, z) / 100 : (Scene.FindDefualtStartPoint() ?? player.position).ToVector2();
        var record = new CharacterUtils.PlayerInitInfo
        {
            m_id = CharacterUtils.GenerateCode(row.ID, ObjectType.Player), m_dataId = row.Prof, m_x = place.x, m_z = place.y,
            m_name = LuaCallCS.String0(row.Name),
            m_guildID = row.GuildID != 0 ? (ulong)row.GuildID : player.GuildId,
            m_guildName = row.GuildID != 0 ? LuaCallCS.String0(row.GuildName) : player.GuildName ?? "",
        };
        Scene.LoadEntity<GuidePlayer>(record, companion =>
        {
            // From here on the companion counts in the checks that read remotePlayers, such as the
            // loss by the player's own death.
            Scene.remotePlayers.Add(companion);
            Teach(companion, row.Skill ?? []);
            Outfit(companion, row);
            companion.CreateBehaviorTree(row.AI);
            companion.SetBaseData(id);
        });
    }

    /// <summary>
    /// Each row holds a skill and its slot; shorter rows are skipped. All skills are learnt, but
    /// only active ones get a button, whose index is one less than the slot: slot 3 goes to button
    /// 2.
    /// </summary>
    private static void Teach(GuidePlayer companion, List<List<int>> rows)
    {
        List<SkillBase> skills = [];
        List<BindSkillBase> buttons = [];
        foreach (var row in rows)
        {
            if (row is not [var skill, var slot, ..]) continue;
            skills.Add(new SkillBase { m_skill_id = (uint)skill, m_index = (byte)slot });
            if (SkillManager.Instance.GetSkillProto((uint)skill)?.m_showType == SkillShowType.ActiveSkill)
                buttons.Add(new BindSkillBase { m_skill_index = (byte)slot, m_bind_index = (byte)(slot - 1) });
        }
        companion.InitSkillList(skills, buttons);
    }

    /// <summary>
    /// Applies attributes, equipment and wing from the row, and refreshes the skin last, when all
    /// of them are set. Attribute rows must have exactly two values and equipment rows at least
    /// two; others are skipped.
    /// </summary>
    private static void Outfit(GuidePlayer companion, AIPlayerBaseData row)
    {
        companion.vfxLOD = ZuzOzidi.VFXLODLevel.Default;
        foreach (var pair in row.AttrBase ?? [])
        {
            if (pair is not [var attribute, var value]) continue;
            // Raises the maximum first and then fills the health up to it, so the companion starts
            // unhurt.
            if (attribute == (int)CharacterBattleAttribute.Hp) companion.SetBattleHP(companion.MaxHP = value, HPUpdateType.Normal);
            else companion.SetBattleProp((CharacterBattleAttribute)attribute, (long)value);
        }
        foreach (var piece in row.Show_Equip ?? [])
            if (piece is [var item, var level, ..]) companion.EquipWithEquipmentAndLevel((uint)item, level);
        companion.EquipWithWing((uint)row.Show_Wing);
        companion.skin?.DirtyAll(false);
    }

    public void KillPlayer(string name)
    {
        if (Scene.IsPvPGuide || Scene.IsBattleFieldGuide) BattleUIManager.Instance.KillEnemy(name);
    }

    /// <summary>
    /// TryAdd keeps the first time of death, so a repeated report doesn't prolong the stay in the
    /// ranking.
    /// </summary>
    public void GuidePlayerDead(ulong code) => _map.OmenDeaths.TryAdd(code, WallClock.Now);

    // Removes the dead from the ranking after a moment.
    private void CheckPlayerDeadTime()
    {
        if (_map.OmenDeaths.Count == 0) return;
        // An entry leaves once two full seconds have passed. The others keep their old ranks until
        // the next damage sorts and numbers the list again.
        var gone = _map.OmenRanking.RemoveAll(entry =>
            _map.OmenDeaths.TryGetValue(entry.m_playerID, out var death) && WallClock.SecondsSince(death) >= MournSeconds);
        if (gone == 0 || _map.HasMourned) return;
        _map.HasMourned = true;
        BattleUIManager.Instance.BossTalk(RankingMourns);
    }

    /// <summary>
    /// Adds boss damage in the PvP guide and ranks again: 500 and 300 become ranks 1 and 2, and
    /// only the first carries the award mark. Equal values may change places, as the sort isn't
    /// stable. The interface is updated only if the local player has an entry.
    /// </summary>
    private void FillTheOmenDamage(ulong code, uint hurtBoss)
    {
        if (!Scene.IsPvPGuide || Scene.FindEntity(code) is not Player player) return;
        var ranking = _map.OmenRanking;
        OmenEntry(player).m_damage += hurtBoss;
        ranking.Sort(static (a, b) => b.m_damage.CompareTo(a.m_damage));
        for (var i = 0; i < ranking.Count; i++)
            (ranking[i].m_isAward, ranking[i].m_rank) = ((byte)(i == 0 ? 1 : 0), (ushort)(i + 1));
        if (ranking.Find(static entry => entry.m_playerID == Self) is { } mine)
            BattleUIManager.Instance.UpdateTheOmenRank(mine.m_damage, mine.m_rank, ranking);
    }

    /// <summary>
    /// Finds the entry by player code or appends one without damage. It returns the stored object
    /// itself, so what the caller adds lands in the ranking; a new entry stands last until the
    /// caller sorts.
    /// </summary>
    private demonRankInfo OmenEntry(Character player)
    {
        foreach (var known in _map.OmenRanking)
            if (known.m_playerID == player.code) return known;
        _map.OmenRanking.Add(new demonRankInfo
        {
            m_playerID = player.code, m_name = player.Name ?? "",
            m_nationality_id = (uint)player.CountryId
        });
        return _map.OmenRanking[^1];
    }

    private void FillYanMoGuideDamage(ulong code, uint hurtBoss)
    {
        if (!Scene.IsYanMoGuide || Scene.FindEntity(code) is not Player player || Scene.localPlayer is not { } self)
            return;
        // Fetching the player's own entry also creates it, so there is a damage and a rank to show
        // even before the player has hit the boss. The reference stays valid through the sort and
        // then carries the new rank.
        var (ranking, mine) = (_map.YanMoRanking, YanMoEntry(self));
        YanMoEntry(player).m_damage += hurtBoss;
        ranking.Sort(static (a, b) => b.m_damage.CompareTo(a.m_damage));
        for (var i = 0; i < ranking.Count; i++) ranking[i].m_rank = (ushort)(i + 1);
        LuaScriptManager.Instance.OrNull()?.CallPushWithVoid("YanMoGuideManager.SetRankInfo", mine.m_damage, mine.m_rank, ranking);
    }

    /// <summary>
    /// Works like OmenEntry, on the YanMo list.
    /// </summary>
    private YanMoHurtInfo YanMoEntry(Character player)
    {
        if (_map.YanMoRanking.Find(entry => entry.m_player_id == player.code) is { } known) return known;
        _map.YanMoRanking.Add(new YanMoHurtInfo
        {
            m_player_id = player.code, m_player_name = player.Name ?? "",
            m_nationality_id = (uint)player.CountryId
        });
        return _map.YanMoRanking[^1];
    }

    /// <summary>Points on the guide's battle field. Only the best three are kept; a player who drops out of them starts again from zero.</summary>
    public void FillBattleFieldRank(ulong code, int score)
    {
        if (!Scene.IsBattleFieldGuide || score <= 0 || Scene.localPlayer is not { } self || Scene.FindEntity(code) is not Player player)
            return;
        var ranking = _map.ScoreRanking;
        // Enters the local player with zero points, so that the first display has a value for
        // them.
        if (ranking.Count == 0) ScoreEntry(self);
        ScoreEntry(player).m_value += (ulong)score;
        ranking.Sort(static (a, b) => b.m_value.CompareTo(a.m_value));
        for (var i = 0; i < ranking.Count; i++) ranking[i].m_rank = (byte)(i + 1);
        // Must come before the list is cut. If three others have 50, 40 and 30 and the player
        // earns a first 10, the scripts still get the 10, although the entry is then removed and
        // the next points count from zero. If the player has no entry at this point, the scripts
        // aren't called.
        var mine = FindScore(self);
        if (ranking.Count > ShownScores) ranking.RemoveRange(ShownScores, ranking.Count - ShownScores);
        if (mine != null)
            LuaScriptManager.Instance.OrNull()?.CallPushWithVoid("BattleFieldGuidPanel.ShowScoreRank", ranking, mine.m_value);
    }

    /// <summary>
    /// Entries are matched by name, not by code. The fallback for a missing name must be the same
    /// as in ScoreEntry, or a nameless player would get a new entry each time.
    /// </summary>
    private sample_rank? FindScore(Character player) => _map.ScoreRanking.Find(entry => entry.m_name == (player.Name ?? ""));

    private sample_rank ScoreEntry(Character player)
    {
        if (FindScore(player) is { } known) return known;
        _map.ScoreRanking.Add(new sample_rank { m_name = player.Name ?? "", m_nationality_id = (uint)player.CountryId });
        return _map.ScoreRanking[^1];
    }
}
