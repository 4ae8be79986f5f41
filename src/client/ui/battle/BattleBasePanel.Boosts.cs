/*
 * Sets up three purchase buttons for a dungeon and keeps their hints, glows and bonus texts
 * current. InitBoosts creates a Boost for each button, decides from the map's data which ones are
 * visible, and then advertises them. A tap ends the advertising and hands over to the scripts,
 * which open the purchase panel. The refresh methods read the bonus from BattleManager and write
 * it on the button, so they need InitBoosts to have run.
 */
using System.Globalization;

namespace Mirad;

// Boosts that the player can buy for a dungeon: attack, experience, and attack for the helpers.
public sealed partial class BattleBasePanel
{
    private const int GlowOrder = 91, MaxPurchases = 4;
    private const float GlowScale = 300;

    /// <summary>A button that glows and shows a hint until it is used.</summary>
    private sealed class Boost
    {
        private readonly BattleBasePanel _panel;
        private readonly Text _addition;
        private readonly GameObject _hint;
        /// <summary>
        /// Held so that the glow can be stopped; null while none is playing.
        /// </summary>
        private VFXBase? _glow;

        public Boost(BattleBasePanel panel, Button button, string name, string hint, Action buy)
        {
            (_panel, Button) = (panel, button.GameObject);
            _addition = Button.Transform.At<Text>("Text");
            _hint = Button.Transform.At("Ts_Tips").GameObject;
            Name = name;
            _hint.Transform.Write("Text", hint);
            _hint.SetActive(false);
            button.Clicked.Add(buy);
        }

        public GameObject Button { get; }

        public string Name { set => Button.Transform.Write("btnName", value); }

        /// <summary>The text with the bonus bought so far.</summary>
        public string Addition { set => _addition.Value = value; }

        /// <summary>
        /// Stops the old glow first, so repeated calls do not stack effects. A hidden button gets
        /// neither hint nor glow, which is why its visibility must be set before this call.
        /// Advertising also empties the bonus text, while ending it leaves the text alone.
        /// </summary>
        public void Advertise(bool show)
        {
            _panel.StopVFX(ref _glow);
            _hint.SetActive(show && Button.ActiveSelf);
            if (!_hint.ActiveSelf) return;
            _glow = _panel.PlayVFX("Prefabs/VFX/" + _panel.m_inspireVfxPath, Button.Transform, order: GlowOrder, scale: GlowScale);
            Addition = "";
        }
    }

    [Child("Panel/GuWuBtn")] private readonly Button m_guwuBtn = null!;
    [Child("Panel/Btn_AddExp")] private readonly Button m_expBuffBtn = null!;
    [Child("Panel/Btn_AssistInspire")] private readonly Button m_assistInspireBtn = null!;

    private Boost _inspire = null!, _experience = null!, _assist = null!;
    /// <summary>
    /// Read each time a glow starts, so it has to be final before the first Advertise.
    /// </summary>
    private string m_inspireVfxPath = "UI/Fx_UI_longshen_Ready";

    /// <summary>The maximum of purchases with money and gold together.</summary>
    private int m_inspireMaxCount;

    public void ShowInspireVfx(bool show) => _inspire.Advertise(show);
    public void ShowExpBuffVfx(bool show) => _experience.Advertise(show);
    public void ShowAssistInspireVfx(bool show) => _assist.Advertise(show);

    public void InspireRefresh()
    {
        var battle = BattleManager.Instance;
        // Below 1 there is no bonus to show, and the button keeps its state.
        if (battle.InspireAddition < 1) return;
        // Advertising ends when both kinds of purchase together reach the limit. With a limit of
        // 5, 3 by money and 2 by gold are enough.
        if (battle.InspireBuyTimes is [var money, var gold] && money + gold >= m_inspireMaxCount) ShowInspireVfx(false);
        // The first number of the buff's effect selects the attribute's name. Without a buff or an
        // effect the old text stays.
        if (battle.InspireBuffId != 0 && battle.GetBuffEffectId(battle.InspireBuffId) is [var attribute, ..])
            _inspire.Addition = Text($"BuffAttributeName{attribute}") + Gain(battle.InspireAddition / 100);
    }

    public void ExpBuffRefresh()
    {
        var addition = BattleManager.Instance.ExpMedicineBuffAddition;
        // Must precede the text below, because advertising empties it. Without a bonus the button
        // is advertised again.
        ShowExpBuffVfx(addition <= 0);
        // The bonus is a fraction here: 0.5 is shown as +50%.
        _experience.Addition = addition > 0 ? LuaCallCS.String1("DemonSquare_Desc37", Gain(addition * 100)) : "";
    }

    private void InitBoosts()
    {
        var map = Scene.mapsettingData;
        if (LuaCallCS.UseKoreanPrefab()) m_inspireVfxPath = "UI/Fx_UI_fubenjingyan_1";
        // Adds the entry at index 4 of the first two lists, one for each way to pay. Entries of 3
        // and 2 give 5; a list that is too short adds 0, and a map without the data gives 0.
        m_inspireMaxCount = map?.InspireConsume?.Take(2).Sum(static way => way.ElementAtOrDefault(MaxPurchases)) ?? 0;
        _inspire = new(this, m_guwuBtn, Text("DemonSquare_Desc47"), Text("DemonSquare_Desc45"), OpenGuWuPanel);
        _experience = new(this, m_expBuffBtn, Text("BranchAuto3000"), Text("DemonSquare_Desc46"), OpenUseExpBuffPanel);
        // "Tap here to make your helpers stronger"
        _assist = new(this, m_assistInspireBtn, Text("DemonSquare_Desc47"), "点击这里，提升助战实力", OpenAssistInspirePanel);
        // Visibility is set for all three buttons before any is advertised, since Advertise checks
        // it.
        _inspire.Button.SetActive(map?.InspireConsume != null && !Scene.IsYanMoGuide);
        _experience.Button.SetActive(map?.UseExpWater != null);
        _assist.Button.SetActive(map?.InspireConsume != null && ShowAssistInspireBtn());
        CheckDemonSquareGuid();
        // Replaces the name given to the constructor, but only if the button and its parents are
        // active.
        if (_experience.Button.ActiveInHierarchy) _experience.Name = Text("bounty10056");
        if (_assist.Button.ActiveInHierarchy) _assist.Name = "助战鼓舞"; // "Inspire helpers"
        // Returns before the three calls that would start the hints and glows.
        if (m_isDemonSquareGuid) return;
        ShowInspireVfx(true);
        ShowAssistInspireVfx(true);
        ExpBuffRefresh();
    }

    private void OpenGuWuPanel()
    {
        // The hint and glow end with the tap, whether or not the player then buys something.
        ShowInspireVfx(false);
        ScriptTables.Tell("FBProg", Scene.IsYanMoGuide ? "OpenInspirePanel_LocalMode" : "OpenInspirePanel");
    }

    private void OpenUseExpBuffPanel()
    {
        ShowExpBuffVfx(false);
        ScriptTables.Tell("CommonNotice", "OpenQuickUseExpBuffPanel");
    }

    private void OpenAssistInspirePanel()
    {
        ShowAssistInspireVfx(false);
        ScriptTables.Tell("FBProg", "OpenAssistInspirePanel");
    }

    /// <summary>Only the leader can buy boosts for the copies of other players.</summary>
    private static bool ShowAssistInspireBtn() =>
        Scene.mirrorPlayers.Count > 0 && ScriptTables.Ask("DemonSquareManager", "CheckIsLeader", true);

    /// <summary>
    /// The invariant culture keeps the decimal point the same in all languages: 12.5 becomes +12.5%
    /// in green.
    /// </summary>
    private static string Gain(float percent) => string.Create(CultureInfo.InvariantCulture, $"<color=#00ba09>+{percent:G7}%</color>");
}
