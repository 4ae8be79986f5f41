using Common;

namespace Mirad;

/// <summary>The way out of a fight, the time left, and what the player can do for its strength meanwhile.</summary>
public sealed class BattleBasePanel : BattleUIScene
{
    private const int HurrySeconds = 10;

    [Child("Panel/BaseButton")] private readonly GameObject m_baseButton = null!;
    [Child("Panel/BaseButton/Exit")] private readonly Button m_exitButton = null!;
    [Child("Panel/BaseButton/Exit/Text")] private readonly Text m_countDown = null!;
    [Child("Panel/BaseButton/Exit/Text (1)")] private readonly Text _exitLabel = null!;
    [Child("Panel/OpenReborn")] private readonly Button m_openReborn = null!;
    [Child("Panel/OpenReborn/Text")] private readonly Text _rebornLabel = null!;
    [Child("Panel/GuWuBtn")] private readonly Button m_guwuBtn = null!;
    [Child("Panel/GuWuBtn/Text")] private readonly Text m_guwuAddition = null!;
    [Child("Panel/GuWuBtn/btnName")] private readonly Text _guwuLabel = null!;
    [Child("Panel/Btn_AddExp")] private readonly Button m_expBuffBtn = null!;
    [Child("Panel/Btn_AddExp/Text")] private readonly Text m_expBuffAddition = null!;
    [Child("Panel/Btn_AddExp/btnName")] private readonly Text _expBuffLabel = null!;
    [Child("Panel/MonsterWave")] private readonly GameObject m_monsterWave = null!;
    [Child("Panel/MonsterWave/num")] private readonly Text m_waveText = null!;

    private Color _calm;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    protected override void InitBattleUI()
    {
        _exitLabel.Value = Text("exit");
        _rebornLabel.Value = Text("WoldBoss_text7");
        _guwuLabel.Value = Text("DemonSquare_Desc47");
        _expBuffLabel.Value = Text("BranchAuto3000");
        _calm = m_countDown.Color;
        var map = Scene.mapsettingData;
        m_baseButton.SetActive(Scene.currentMapAI != EMapAI.BorderCity);
        m_guwuBtn.GameObject.SetActive(map?.InspireConsume != null && !Scene.IsYanMoGuide);
        m_expBuffBtn.GameObject.SetActive(map?.UseExpWater != null);
        m_monsterWave.SetActive(map is { MonsterComeUI: 1 });
        ShowRebornButton(false);

        m_exitButton.Clicked.Add(ExitBattle);
        m_openReborn.Clicked.Add(BattleUIManager.Instance.OpenDeadPanel);
        m_guwuBtn.Clicked.Add(static () => CallScript("FBProg", Scene.IsYanMoGuide ? "OpenInspirePanel_LocalMode" : "OpenInspirePanel"));
        m_expBuffBtn.Clicked.Add(static () => CallScript("CommonNotice", "OpenQuickUseExpBuffPanel"));
        InspireRefresh();
        ExpBuffRefresh();
    }

    /// <summary>The player has agreed to leave.</summary>
    public void AiSureCancle() => BattleUIManager.Instance.ExitBattle();

    public void ShowRebornButton(bool show) => m_openReborn.GameObject.SetActive(show);

    public void UpdateMonsterWave(int current, int total) => m_waveText.Value = $"{Math.Max(current, 1)}/{total}";

    public void InspireRefresh()
    {
        var battle = BattleManager.Instance;
        m_guwuAddition.Value = battle is { InspireAddition: >= 1, InspireBuffId: not 0 } && battle.GetBuffEffectId(battle.InspireBuffId) is [var attribute, ..]
            ? $"{Text($"BuffAttributeName{attribute}")}<color=#5EDC6A>+{battle.InspireAddition / 100}%</color>" : "";
    }

    public void ExpBuffRefresh()
    {
        var addition = BattleManager.Instance.ExpMedicineBuffAddition;
        m_expBuffAddition.Value = addition > 0 ? StringUtils.SafeFormat(Text("DemonSquare_Desc37"), $"<color=#5EDC6A>+{addition * 100:0.##}%</color>") : "";
    }

    public override void SecondUpdate()
    {
        var counts = Scene.isLocalMode || Scene.currentMapAI is not (EMapAI.Athletics or EMapAI.Arena1v1 or EMapAI.Arena3v3
            or EMapAI.LoverFight or EMapAI.GuardGuild or EMapAI.XORoom);
        if (counts) UpdateCountDown(BattleManager.Instance.CountDown);
    }

    private void UpdateCountDown(float seconds)
    {
        if (seconds <= 0) return;
        var whole = (int)MathF.Ceiling(seconds);
        m_countDown.Value = CovertTimeToString(whole);
        m_countDown.Color = whole <= HurrySeconds ? GameColorDefine.RedName : _calm;
    }

    /// <summary>Scripts may have something to ask first. They call <see cref="AiSureCancle"/>.</summary>
    private void ExitBattle()
    {
        using var script = LuaConfigManager.Instance.GetCfg("AiFridayMgr");
        if (script?.Get<LuaFunction>("ConfirmCs") is { } ask) ask.CallWithO_V(this);
        else AiSureCancle();
    }

    private static void CallScript(string table, string function)
    {
        using var script = LuaConfigManager.Instance.GetCfg(table);
        script?.Get<LuaFunction>(function)?.CallV_V();
    }
}
