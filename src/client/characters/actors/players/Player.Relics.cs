using System.Globalization;
using Mirad;

namespace VeRazov;

// The relics that follow a player. Their ids are kept when they are removed, so that they can be restored.
public partial class Player
{
    private readonly List<uint> m_relicDataIDs = [];
    protected RelicManager? m_relics;

    public RelicManager? Relics => m_relics;

    /// <param name="inPanel">The player stands in a panel, not in the world.</param>
    public void InitRelic(List<uint>? ids, bool inPanel)
    {
        if (ids == null) return;
        m_relicDataIDs.Clear();
        m_relicDataIDs.AddRange(ids);
        (m_relics ??= new RelicManager(this)).SetIsUI(inPanel);
        ReInitRelic();
    }

    public void InitRelicForLua(LuaTable table)
    {
        var ids = new List<uint>();
        for (int i = 1; i <= table.Count; i++)
        {
            string? text = Convert.ToString(table[i], CultureInfo.InvariantCulture);
            if (!uint.TryParse(text, out uint id))
            {
                Log.Error($"Parse failure ! Content:{text}");
                return;
            }
            ids.Add(id);
        }
        InitRelic(ids, true);
    }

    public void ReInitRelic()
    {
        if (!IsAlone && !(IsRemotePlayer() && GameSettingManager.Instance.HideOthersPlayerRelic))
            m_relics?.InitRelic(m_relicDataIDs);
    }

    /// <summary>Shows just this one, beside a model in a panel.</summary>
    public void ShowRelic(uint id) => (m_relics ??= new RelicManager(this)).InitRelic(id);

    public void UpdateCurRelic(uint relic)
    {
        if (!IsMarryCruiseState()) m_relics?.UpdateCurRelic(relic);
    }

    public void UnloadRelic()
    {
        m_relics?.ClearRelic();
        m_relics?.ClearRelicDataIDs();
    }

    /// <summary>The relic that casts this skill.</summary>
    public Relic? GetRelic(uint skill) => m_relics?.GetRelic(skill);
    public void ResetRelic() => m_relics?.ResetRelic();
    public void SetShowRelic() => m_relics?.SetShow();
    public void SetHideRelic() => m_relics?.SetHide();
}
