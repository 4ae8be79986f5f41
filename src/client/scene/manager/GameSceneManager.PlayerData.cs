using System.Globalization;
using Common;
using MapElement;
using Network.Messages;
using VeRazov;

namespace Mirad;

// The player's skills and attributes, which scripts pass to the scene.
public partial class GameSceneManager
{
    private const int FirstBoundSkill = 2, LastBoundSkill = 9;
    // The quality of the character shown on the guide map.
    private const int GuideQuality = 100;

    private float m_battleRepress = 1;

    /// <summary>The factor for the monsters' strength, because the player's strength differs from what the map expects.</summary>
    public float BattleRepress => m_battleRepress;

    /// <param name="table">The skills, and then the slots they are bound to. The third table isn't used.</param>
    public void InitSkill(LuaTable table, LuaTable bindTable, LuaTable? bindNormal)
    {
        if (IsGuideScene || localPlayer is not { } player) return;
        var skills = Records(table, row => new SkillBase
        {
            m_index = (byte)Number(row, "m_index"), m_skill_id = (uint)Number(row, "m_skill_id"),
            m_skill_level = (ushort)Number(row, "m_skill_level"),
        });
        var bound = Records(bindTable, row => new BindSkillBase
        {
            m_bind_index = (byte)Number(row, "m_bind_index"), m_skill_index = (byte)Number(row, "m_skill_index"),
        });
        player.InitSkillList(skills, bound);
        FixSkill(SkillManager.Instance.SkillFixData);
        player.ReplayShapeBuff();
        BattleUIManager.Instance.InitSkill();
    }

    private static double Number(LuaTable row, string field) => Convert.ToDouble(row.RawGet(field), CultureInfo.InvariantCulture);

    private static List<T> Records<T>(LuaTable table, Func<LuaTable, T> read)
    {
        var records = new List<T>();
        var count = table.Count;
        for (var i = 1; i <= count; i++)
        {
            if (table[i] is not LuaTable row) continue;
            try
            {
                records.Add(read(row));
            }
            catch (Exception e) when (e is FormatException or InvalidCastException or OverflowException)
            {
                LogException(e);
            }
        }
        return records;
    }

    /// <summary>Rebuilds the player's skills with the server's corrections.</summary>
    public void FixSkill(List<SkillFix>? fixs)
    {
        foreach (var fix in fixs ?? []) localPlayer?.skillComponent?.FixSkill(fix.m_skillID, fix.m_fixIDList);
    }

    /// <summary>Sets battle properties of any character.</summary>
    public void RequestBattleProp(LuaTable table, ulong sCode)
    {
        if (IsGuideScene) return;
        var values = Records(table, row => ((CharacterBattleAttribute)Number(row, "m_index"), (long)Number(row, "m_value")));
        Tell(sCode, all =>
        {
            if (FindCharacter(sCode) is not { props: not null } character) return;
            foreach (var (property, value) in all) character.TakeBattleProp(property, value);
        }, values);
    }

    public void PlayerBasePropertyChanged(byte index, ulong value)
    {
        if (!IsGuideScene) localPlayer?.SetBaseProp((CharacterBaseAttribute)index, value);
    }

    /// <summary>The skills of the guide map, which runs without a server.</summary>
    public void ResetControlButton()
    {
        if (!IsGuideScene || localPlayer is not { } player) return;
        GetSkills(player);
        player.InitPrivateCinematic("");
        BattleUIManager.Instance.InitSkill();
    }

    private static void GetSkills(LocalPlayer player)
    {
        var skills = new List<SkillBase>();
        var bound = new List<BindSkillBase>();
        foreach (var entry in GameDataManager.Instance.GetCharacterAmbitData(player.dataId, GuideQuality)?.Skill ?? [])
        {
            if (entry is not [var id, var slot, ..] || SkillManager.Instance.GetSkillProto((uint)id) is not { } proto)
                continue;
            skills.Add(new SkillBase { m_skill_id = (uint)id, m_index = (byte)slot });
            if (proto.m_showType == SkillShowType.ActiveSkill)
                bound.Add(new() { m_skill_index = (byte)slot, m_bind_index = (byte)(slot - 1) });
        }
        player.skillComponent?.Initialize(skills, bound, false);
    }

    /// <summary>Shows the control pad, with the map's own image if it has one.</summary>
    public void SetControlPadState()
    {
        if (SinglePanelManger.Instance.inputControlPanel.OrNull() is not { } pad) return;
        pad.GameObject.SetActive(true);
        pad.SetControlPadShow(m_mapAISetData?.ControlPadShow == 1);
    }

    public void RefreshSkillAutoUseCallBack() => ForBoundSkills("AutoUseSkill", (skill, stored) => skill.m_isAutoUse = stored == 0);

    public void RefreshSkillUsePriorityCallBack() => ForBoundSkills("SkillUsePriority", (skill, stored) => skill.m_usePriority = stored);

    private void ForBoundSkills(string setting, Action<SkillData, int> apply)
    {
        if (localPlayer is not { skillComponent: { } skills } player) return;
        for (var slot = FirstBoundSkill; slot <= LastBoundSkill; slot++)
            if (skills.GetBoundSkill(slot) is { } skill)
                apply(skill, StoredSettings.GetInt($"{player.code}{setting}{slot - 1}"));
    }

    /// <summary>Computes how much this map's monsters are strengthened or weakened for the player.</summary>
    public void CalcBattleRepress()
    {
        if (!isLocalMode) return;
        m_battleRepress = 1;
        var value = localPlayer?.GetBaseProp<ulong>(CharacterBaseAttribute.BattleValue) ?? 0;
        if (value == 0 || DungeonBaseNewData.Get(m_mapId) is not { FightingSuppPara: [var direction, var strength, ..] } dungeon)
            return;
        if (globalSetupTextData.Get("FightingSuppress")?.Param2 is { Count: > 0 } rows)
            m_battleRepress = Suppression(rows, value, dungeon.BattlePoint, direction, strength);
    }

    /// <param name="rows">For each row: the player's minimum strength, the tolerated difference in ten-thousandths, and the weight.</param>
    /// <param name="direction">1 makes monsters weaker for a stronger player.</param>
    internal static float Suppression(List<List<int>> rows, ulong value, int expected, int direction, int strength)
    {
        // Below the first row, the last row is used.
        var index = rows.FindIndex(row => row[0] > (long)value);
        var row = rows[index <= 0 ? ^1 : index - 1];
        // Both are divisors; with 0 the monsters would have no health.
        if (expected <= 0 || row[1] <= 0) return 1;
        var stronger = value > (ulong)expected;
        var apart = (stronger ? (float)value / expected : (float)expected / value) - 1;
        if (apart < row[1] / 10000f) return 1;
        var change = 1 + apart / row[1] * row[2] * strength;
        return stronger == (direction == 1) ? 1 / change : change;
    }
}
