using VeRazov;

namespace Mirad;

// The actions of the buttons.
public sealed partial class UseSkillPanel
{
    private const float MinErrorInterval = 1;

    /// <summary>The finger that holds the base attack, and what it has pressed. A disabled button gets no event when the finger is lifted.</summary>
    private (PointerEvent Finger, GameObject? Button)? _hold;
    private float m_lastErrorTime;

    private bool m_isPressBase => _hold is { } hold && hold.Finger.Pressed == hold.Button;

    /// <summary>Repeats the base attack while its button is held. Called when the next one can follow.</summary>
    public void PressBase()
    {
        if (!m_isPressBase) return;
        if (m_normalPanel.ActiveSelf) OnClick(_base);
        if (m_transformPanel.ActiveSelf) UseSkill(_tranBase);
    }

    public void SimulatePressBase()
    {
        if (m_normalPanel.ActiveSelf) UseSkill(_base);
        if (m_transformPanel.ActiveSelf) UseSkill(_tranBase);
    }

    private void InitButtonListener()
    {
        m_lastErrorTime = Clock.UnscaledTime;
        m_xpButton.m_button.Clicked.Add(OnClickXP);
        foreach (var button in m_convoySkillList) button.m_button.Clicked.Add(() => OnClickConvoySkill(button));
        foreach (var button in m_normalSkillList.Concat(m_transformSkillList))
        {
            if (button.m_type == SkillButtonType.Base) ListenWhileHeld(button);
            else button.m_button.Clicked.Add(() => OnClick(button));
        }
    }

    /// <summary>Repeats the base attack while the finger is held.</summary>
    private void ListenWhileHeld(ButtonObject button)
    {
        var finger = CanvasEventListener.Get(button.m_object);
        finger.onDown += _ => OnClickBase(button);
        finger.onUp += _ => _hold = null;
        finger.onExit += _ => _hold = null;
    }

    private void OnClickBase(ButtonObject button)
    {
        OnClick(button);
        if (EventSystem.Current?.Handled is { } finger) _hold = (finger, finger.Pressed);
    }

    private void OnClick(ButtonObject button)
    {
        if (Local is not { skillComponent: { } skills } player || !CheckUse(button, player)) return;
        var isCharging = player.CurrentSkill?.SkillID == button.m_id && skills.FindSkillProto(button.m_id) is { m_canReady: true };
        if (!isCharging) UseSkill(button);
        // A second touch releases the skill if it has reached its first stage.
        else if (skills.GetSkillData(button.m_id)?.m_ready is { CurLength: >= 1 }) player.FinishSkill();
    }

    private void OnClickConvoySkill(ButtonObject button)
    {
        if (Local?.LocalConvoyCar is { } car && CheckUse(button, car)) car.UseSkill(button.m_id, null, 0);
    }

    private static void UseSkill(ButtonObject button)
    {
        if (button.m_id != 0) Local?.UseSkill(button.m_id, null, 0);
    }

    /// <summary>True if the skill can be used. Otherwise shows the reason, but not with every attempt.</summary>
    private bool CheckUse(ButtonObject button, Character local)
    {
        if (local.skillComponent is not { } skills) return false;
        var error = button.m_id == 0 ? EUseSkillError.AbnormalState : skills.IsCanUseSkill(skills.GetNextSkillID(button.m_id));
        if (error == EUseSkillError.None) return true;
        if (Clock.UnscaledTime - m_lastErrorTime < MinErrorInterval) return false;
        m_lastErrorTime = Clock.UnscaledTime;
        var reason = error == EUseSkillError.NotEnoughCost ? Text("NotEnoughCost") : button.m_id == 0 ? UnavailableReason(button, local) : null;
        if (reason != null) LuaConfigManager.Instance.ShowPopupText(reason);
        return false;
    }

    private static string? UnavailableReason(ButtonObject button, Character local) => button.m_type switch
    {
        SkillButtonType.XP when XPLevel is { } needed =>
            local.Level < needed ? LuaCallCS.String1("Jineng_longshenjiesuo01", needed) : Text("Jineng_longshenjiesuo05"),
        SkillButtonType.TranActive => Text(Scene.SpiritDragonOpen ? "Jineng_longshenjiesuo04" : "Jineng_longshenjiesuo03"),
        _ => null,
    };
}
