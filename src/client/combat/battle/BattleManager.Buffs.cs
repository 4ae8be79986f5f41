using VeRazov;

namespace Mirad;

// Experience potions, and the scripts' queries about buffs.
public sealed partial class BattleManager
{
    private sealed partial class OfMap
    {
        public float ExpAddition;
    }

    private const int KillMonsterExpAddCorr = 301;

    /// <summary>The additional experience from potions, as a fraction.</summary>
    public float ExpMedicineBuffAddition { get => _map.ExpAddition; set => _map.ExpAddition = value; }

    /// <summary>The properties that a buff changes; a single 0 for none.</summary>
    public List<int> GetBuffEffectId(int buff) => Values(buff, row => row[1]);

    /// <summary>By how much it changes them.</summary>
    public List<int> GetBuffEffect(int buff) => Values(buff, row => row[2], row => row[1] != 0);

    private static List<int> Values(int buff, Func<List<int>, int> value, Func<List<int>, bool>? counts = null)
    {
        List<int> values = [.. (BuffBaseData.Get(buff)?.AttrPara ?? []).Where(row => row is { Count: 4 } && counts?.Invoke(row) != false)
            .Select(value)];
        return values.Count > 0 ? values : [0];
    }

    /// <summary>Such as "Attack+5%|Defence+3%".</summary>
    public string GetBuffEffectHasDesc(int buffId) => string.Join('|', (BuffBaseData.Get(buffId)?.AttrPara ?? [])
        .Where(row => row is { Count: 4 } && row[1] != 0)
        .Select(row => $"{TextManager.Instance.GetStringByName($"BuffAttributeName{row[1]}")}+{row[2] / 100}%"));

    /// <summary>The player's experience in percent of the normal amount.</summary>
    public float GetExpAddition(int index)
    {
        if (index != 1 || Scene.localPlayer is not { } player) return 0;
        return (player.GetBattleProp(CharacterBattleAttribute.AllQDExpAddCorr)
            + player.GetBattleProp((CharacterBattleAttribute)KillMonsterExpAddCorr) + 10000) / 100f;
    }

    // Is it the buff of one of the map's experience potions?
    private static bool CheckIsExpWater(int buff) =>
        Map?.UseExpWater?.Exists(row => row is [_, var item, ..] && ItemData.Get(item)?.UseParam1 == buff) == true;

    public void OnUseExpBuffBack(int buff)
    {
        if (!CheckIsExpWater(buff)) return;
        var value = BuffBaseData.Get(buff)?.AttrPara?.Find(row => row is [_, KillMonsterExpAddCorr, _, ..])?[2] ?? 0;
        SetExpAddition(value / 10000f);
    }

    public void DeleteExpBuff(int buff)
    {
        if (!CheckIsExpWater(buff)) return;
        // The server may add the next potion before it takes this one away.
        if (Scene.localPlayer?.BuffList.FindLast(static other => CheckIsExpWater(other.m_buffId)) is { } next) OnUseExpBuffBack(next.m_buffId);
        else SetExpAddition(0);
    }

    private void SetExpAddition(float share)
    {
        if (share == ExpMedicineBuffAddition) return;
        ExpMedicineBuffAddition = share;
        BattleUIManager.Instance.RefreshExpBuff();
        ScriptTables.Tell(Progress, "RecvUseExpWater");
    }
}
