using System.Globalization;
using Mirad;

namespace VeRazov;

// The relics that follow a player. Their ids are kept when they are removed, so that they can be restored.
public partial class Player
{
    private sealed partial class PlayerLife
    {
        public readonly List<uint> RelicIDs = [];
        public RelicManager? Relics;
    }

    public RelicManager? Relics => _playerLife.Relics;

    /// <param name="inPanel">The player stands in a panel, not in the world.</param>
    public void InitRelic(List<uint>? ids, bool inPanel)
    {
        if (ids == null) return;
        _playerLife.RelicIDs.Clear();
        _playerLife.RelicIDs.AddRange(ids);
        (_playerLife.Relics ??= new RelicManager(this)).SetIsUI(inPanel);
        ReInitRelic();
    }

    public void InitRelicForLua(LuaTable table)
    {
        var ids = new List<uint>();
        for (var i = 1; i <= table.Count; i++)
        {
            var text = Convert.ToString(table[i], CultureInfo.InvariantCulture);
            if (!uint.TryParse(text, out var id))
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
            Relics?.InitRelic(_playerLife.RelicIDs);
    }

    /// <summary>Shows just this one, beside a model in a panel.</summary>
    public void ShowRelic(uint id) => (_playerLife.Relics ??= new RelicManager(this)).InitRelic(id);

    public void UpdateCurRelic(uint relic)
    {
        if (!IsMarryCruiseState()) Relics?.UpdateCurRelic(relic);
    }

    public void UnloadRelic()
    {
        Relics?.ClearRelic();
        Relics?.ClearRelicDataIDs();
    }

    /// <summary>The relic that casts this skill.</summary>
    public Relic? GetRelic(uint skill) => Relics?.GetRelic(skill);
    public void ResetRelic() => Relics?.ResetRelic();
    public void SetShowRelic() => Relics?.SetShow();
    public void SetHideRelic() => Relics?.SetHide();
}
