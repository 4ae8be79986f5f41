namespace Mirad;

/// <summary>A button that ends the cinematic of a special skill. For pets and pursuits, it also disables further cinematics.</summary>
public sealed class CloseReforcePanel : BattleUIScene
{
    [Child("Button")] private readonly Button m_close = null!;
    [Child("Button/Text")] private readonly Text _label = null!;

    private SkillShowType m_skillType;

    /// <summary>The button must stay visible while the cinematic hides all other panels.</summary>
    public override bool CanHide() => false;

    protected override void InitBattleUI()
    {
        _label.Value = Text("BranchAuto2818");
        m_close.Clicked.Add(CloseReforce);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        HideCloseButton();
    }

    public void ShowCloseButton(SkillShowType skillType)
    {
        m_skillType = skillType;
        m_close.GameObject.SetActive(true);
    }

    public void HideCloseButton() => m_close.GameObject.SetActive(false);

    private void CloseReforce()
    {
        var setting = m_skillType switch
        {
            SkillShowType.ReforceSkill => "SetHidePetTrue",
            SkillShowType.XPSkill => "SetHidePursuitTrue",
            _ => null,
        };
        using var hideCinematics = setting == null ? null : ScriptTables.Find("GameSettingData", setting);
        if (hideCinematics != null)
        {
            hideCinematics.Tell();
            LuaConfigManager.Instance.ShowPopupText(Text("Upshot_CloseDesc"));
        }
        HideCloseButton();
        GameSceneManager.Instance.localPlayer?.StopCinematic();
    }
}
