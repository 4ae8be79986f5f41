/*
 * Lists up to three attackers from the local player's FightBackShowList and marks the one selected
 * as target. ShowUI fills the rows from the list whenever the panel is enabled or an attacker is
 * removed. A tap on a row ends up in Select, which marks the attacker and hands it to the player's
 * AI. The selection is kept as a player code, so it outlasts a refill of the rows.
 */
using VeRazov;

namespace Mirad;

/// <summary>The players who attack the local player, as targets to strike back.</summary>
public sealed class BeatBackPanel : BattleUIScene
{
    private const int MaxAttackers = 3;

    [Child("Ts_Parent")] private readonly Transform m_Ts_Parent = null!;
    [Child("Ts_PlayerItem")] private readonly GameObject m_Ts_PlayerItem = null!;

    private readonly List<AttackerRow> _rows = [];
    private ulong currSelectPlayer;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    protected override void InitBattleUI() => m_Ts_PlayerItem.SetActive(false);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ShowUI();
    }

    public void ShowUI()
    {
        var shown = 0;
        foreach (var code in Scene.localPlayer?.FightBackShowList ?? [])
        {
            if (shown == MaxAttackers) break;
            // Attackers who have left the scene may return.
            if (Scene.FindEntity(code) is not Character attacker) continue;
            // Rows are created only when needed and then reused; surplus ones are hidden below,
            // not destroyed.
            if (_rows.Count == shown) _rows.Add(new AttackerRow(AddCopy(m_Ts_PlayerItem, m_Ts_Parent), Select, RemoveAttacker));
            _rows[shown++].Show(attacker);
        }
        for (var i = shown; i < _rows.Count; i++) _rows[i].Hide();
        // The rows may show other players now, so the mark is set anew by code.
        Mark(currSelectPlayer);
    }

    public void ShowHp(Character character, long currHp)
    {
        foreach (var row in _rows)
        {
            if (row.Code == character.code) row.ShowHp(currHp, character.MaxHP);
        }
    }

    public void ResetCurrSelect(ulong playerId)
    {
        if (playerId == currSelectPlayer) Mark(0);
    }

    public void ClearFightBackShowList() => Mark(0);

    private void Mark(ulong code)
    {
        // With 0 nobody is selected.
        currSelectPlayer = code;
        foreach (var row in _rows) row.Select(row.Code == code);
    }

    private void Select(ulong code)
    {
        // A row isn't refreshed when its player leaves the scene, so the target is checked again
        // on the tap.
        if (Scene.FindEntity(code) is not Character)
        {
            LuaConfigManager.Instance.ShowPopupText(Text("BranchAuto1432"));
            return;
        }
        Mark(code);
        // The last entry of Auto1 is the level for the AI. Without one the attacker stays marked,
        // but the AI isn't started.
        if (Scene.mapAISetData?.Auto1 is not [.., var level]) return;
        PlayerController.m_inputer?.SetAIControl(level, false);
        Scene.localPlayer?.AI?.SetSuperTarget(code);
    }

    private void RemoveAttacker(ulong code)
    {
        // Comes first, so that ShowUI doesn't mark the removed player again.
        ResetCurrSelect(code);
        if (Scene.localPlayer?.FightBackShowList.Remove(code) == true) ShowUI();
    }
}
