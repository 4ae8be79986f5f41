using VeRazov;

namespace Mirad;

/// <summary>Players who attack the player, to strike back at.</summary>
public sealed class BeatBackPanel : BattleUIScene
{
    private const int Most = 3;

    [Child("Ts_Parent")] private readonly GameObject m_Ts_Parent = null!;
    [Child("Ts_PlayerItem")] private readonly GameObject m_Ts_PlayerItem = null!;

    private readonly List<Row> _rows = [];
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
            if (shown == Most) break;
            // Who has left the scene may come back.
            if (Scene.FindEntity(code) is not Character attacker) continue;
            if (_rows.Count == shown) _rows.Add(new Row(this, EngineObject.Clone(m_Ts_PlayerItem, m_Ts_Parent.Transform)));
            _rows[shown++].Show(attacker, code == currSelectPlayer);
        }
        for (var i = shown; i < _rows.Count; i++) _rows[i].Hide();
    }

    public void ShowHp(Character character, long health) => _rows.Find(row => row.Code == character.code)?.ShowHp(health, character.MaxHP);

    public void ResetCurrSelect(ulong player)
    {
        if (player == currSelectPlayer) ClearFightBackShowList();
    }

    public void ClearFightBackShowList()
    {
        currSelectPlayer = 0;
        ShowUI();
    }

    private void Select(ulong code)
    {
        if (Scene.FindEntity(code) is not Character)
        {
            LuaConfigManager.Instance.ShowPopupText(Text("BranchAuto1432"));
            return;
        }
        currSelectPlayer = code;
        ShowUI();
        if (Scene.mapAISetData?.Auto1 is not [.., var level]) return;
        PlayerController.m_inputer?.SetAIControl(level, false);
        Scene.localPlayer?.AI?.SetSuperTarget(code);
    }

    private void Forget(ulong code)
    {
        if (code == currSelectPlayer) currSelectPlayer = 0;
        if (Scene.localPlayer?.FightBackShowList.Remove(code) == true) ShowUI();
    }

    private sealed class Row
    {
        private readonly GameObject _row, _mark;
        private readonly Text _name;
        private readonly Slider _health;

        public Row(BeatBackPanel panel, GameObject row)
        {
            _row = row;
            _mark = row.Transform.Find("Image_Select")!.GameObject;
            _name = row.Transform.Find("Name")!.GameObject.Get<Text>()!;
            _health = row.Transform.Find("BloodSlider")!.GameObject.Get<Slider>()!;
            row.Transform.Find("Ts_HeadItemParent")!.GameObject.Get<Button>()!.Clicked.Add(() => panel.Select(Code));
            row.Transform.Find("quitBtn")!.GameObject.Get<Button>()!.Clicked.Add(() => panel.Forget(Code));
        }

        public ulong Code { get; private set; }

        public void Show(Character attacker, bool selected)
        {
            Code = attacker.code;
            _name.Value = attacker.Name ?? "";
            ShowHp(attacker.BattleHp, attacker.MaxHP);
            _mark.SetActive(selected);
            _row.SetActive(true);
        }

        public void ShowHp(long health, long max) => _health.Value = max > 0 ? (float)health / max : 0;

        public void Hide()
        {
            Code = 0;
            _row.SetActive(false);
        }
    }
}
