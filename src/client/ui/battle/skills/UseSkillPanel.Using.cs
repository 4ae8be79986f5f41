using System.Globalization;
using Common;
using VeRazov;

namespace Mirad;

// What the buttons do.
public sealed partial class UseSkillPanel
{
    private const float RefusalGap = 1;
    private const int MapWithoutAuto = 101101;

    private static readonly string[] m_buttonImage = ["Atlas03/03_btn_AutoButton2", "Atlas03/03_btn_AutoButton1", "Atlas03/03_btn_AutoButton3"];
    private static readonly string[] m_buttonText = ["BranchAuto1458", "BranchAuto1459", "BranchAuto1460"];

    [Child(Root + "AutoAttack")] private readonly Button m_autoAttack = null!;
    [Child(Root + "AutoAttack")] private readonly Image _autoImage = null!;
    [Child(Root + "AutoAttack/Text")] private readonly Text m_buttonTextComponent = null!;

    private void OnClick(ButtonObject button) => UseOn(Local, button);

    private void UseOn(Character? user, ButtonObject button)
    {
        if (user?.skillComponent is not { } skills || !CheckUse(button, skills)) return;
        // A second touch lets a skill go that is being charged up.
        if (user.CurrentSkill is { } current && current.SkillID == button.m_id && skills.FindSkillProto(button.m_id) is { m_canReady: true })
        {
            if (skills.GetSkillData(button.m_id)?.m_ready is { CurLength: >= 1 }) user.FinishSkill();
            return;
        }
        user.UseSkill(button.m_id, null, 0);
    }

    /// <summary>Says why not, but not all the time.</summary>
    private bool CheckUse(ButtonObject button, SkillComponent skills)
    {
        var error = button.m_id == 0 ? EUseSkillError.AbnormalState : skills.IsCanUseSkill(skills.GetNextSkillID(button.m_id));
        if (error == EUseSkillError.None) return true;
        if (Clock.UnscaledTime - m_lastErrorTime < RefusalGap) return false;
        m_lastErrorTime = Clock.UnscaledTime;
        var reason = (button.m_id, button.m_type) switch
        {
            (not 0, _) => error == EUseSkillError.NotEnoughCost ? Text("NotEnoughCost") : "",
            (_, SkillButtonType.XP) when globalSetupData.Get("SkillXPMinLv") is { } needed && Local?.Level < needed.Param =>
                LuaCallCS.String1("Jineng_longshenjiesuo01", needed.Param),
            (_, SkillButtonType.XP) => Text("Jineng_longshenjiesuo05"),
            (_, SkillButtonType.TranActive) => Text(Scene.SpiritDragonOpen ? "Jineng_longshenjiesuo04" : "Jineng_longshenjiesuo03"),
            _ => "",
        };
        if (reason.Length > 0) LuaConfigManager.Instance.ShowPopupText(reason);
        return false;
    }

    /// <summary>The base attack has come so far that the next one can follow.</summary>
    public void PressBase()
    {
        if (m_isPressBase) PressBaseButton();
    }

    public void SimulatePressBase() => PressBaseButton();

    private void PressBaseButton()
    {
        var button = m_normalPanel.ActiveSelf ? m_baseButton : m_transformPanel.ActiveSelf ? m_tranBaseButton : null;
        if (button is { m_id: not 0 }) Local?.UseSkill(button.m_id, null, 0);
    }

    private void InitAutoAttack()
    {
        m_autoAttack.Clicked.Add(ClickAutoAttack);
        m_autoAttack.GameObject.SetActive(Scene.mapAISetData is { Auto2: 1 } && !Scene.IsGuideScene);
        SetAutoFightState((int)EAutoBattle.Close);
    }

    /// <summary>Takes up what the player last chose, unless the map decides.</summary>
    private static void InitAiState()
    {
        if (Local is not { } player) return;
        var level = Scene.mapId == MapWithoutAuto || Scene.IsGuideScene ? (int)EAutoBattle.Close
            : Scene.mapAISetData is { Auto3: not 0 and var forced } ? forced
            : StoredSettings.GetInt(player.code.ToString(CultureInfo.InvariantCulture) + "AIControl", (int)EAutoBattle.Close);
        PlayerController.m_inputer?.SetAIControl(level, false);
    }

    /// <summary>Goes on to the next way of fighting that the map allows.</summary>
    private static void ClickAutoAttack()
    {
        if (Scene.mapAISetData?.Auto1 is not { Count: > 0 } levels || Local is not { } player) return;
        var now = levels.IndexOf((sbyte)(player.AI?.Level ?? (int)EAutoBattle.Close));
        PlayerController.m_inputer?.SetAIControl(levels[(Math.Max(now, 0) + 1) % levels.Count], true);
    }

    /// <param name="level">One of <see cref="EAutoBattle"/>.</param>
    public void SetAutoFightState(int level)
    {
        level = Math.Clamp(level, (int)EAutoBattle.Close, m_buttonImage.Length);
        SpriteLoader.SetSprite(_autoImage, m_buttonImage[level - 1]);
        m_buttonTextComponent.Value = Text(m_buttonText[level - 1]);
    }
}
