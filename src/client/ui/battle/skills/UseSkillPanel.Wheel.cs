using VeRazov;

namespace Mirad;

// The ring of active skills. Half of it is off the screen, and becomes visible after half a rotation.
public sealed partial class UseSkillPanel
{
    private const int RingButtons = 8, SeenAtOnce = 4;
    private const float RingBegin = 99, RingStep = 36, RingMargin = 45, HalfTurn = 180;

    [Child(Buttons + "Normal/Panel")] private readonly RotateImage m_dragPanel = null!;
    [Child(Buttons + "Normal/Panel/ButtonGroup")] private readonly RectTransform m_activePanel = null!;

    public void ShowGuideAnim() => m_dragPanel.PlayGuideAnim();

    /// <summary>The world position of a button of the ring. Rotates the ring so that it is visible.</summary>
    /// <param name="index">From 1.</param>
    public Vector3 GetNormalSkillPos(int index)
    {
        if (index < 1 || index > m_activeSkillList.Count) return Vector3.Zero;
        RotateWithoutAnimation(index > SeenAtOnce);
        return m_activeSkillList[index - 1].m_object.Transform.Position;
    }

    private void CreateActiveSkillButton()
    {
        var radius = (m_activePanel.Rect.Width - RingMargin) / 2;
        for (var i = 0; i < RingButtons; i++)
        {
            var turn = i < SeenAtOnce ? 0 : HalfTurn;
            var button = AddActiveButton(m_activeSkillList, m_activePanel, SkillButtonType.NormalActive,
                RingBegin - RingStep * (i % SeenAtOnce) + turn, radius);
            button.m_object.Transform.LocalRotation = Quaternion.Euler(0, 0, turn);
            button.Show(true);
        }
        RotateWithoutAnimation(false);
        m_dragPanel.StartDrag = SkillButtonShow;
        m_dragPanel.EndDrag = SkillButtonHide;
    }

    /// <summary>The ring can only be rotated if the player has a slot on its other half.</summary>
    private void LimitWheel(LocalPlayer player)
    {
        if (UnlockLevel(SeenAtOnce) is { } needed) m_dragPanel.Enabled = player.Level >= needed;
    }

    private void RotateWithoutAnimation(bool back)
    {
        m_dragPanel.SetAngle(back ? HalfTurn : 0);
        for (var i = 0; i < m_activeSkillList.Count; i++) m_activeSkillList[i].ShowAtOnce(i >= SeenAtOnce == back);
    }

    /// <summary>Called while the wheel is rotating: fades between the halves.</summary>
    private void SkillButtonShow()
    {
        foreach (var button in m_activeSkillList) button.m_show = !button.m_show;
    }

    /// <summary>Called when the wheel has stopped, either after half a rotation or at its old position.</summary>
    private void SkillButtonHide(float angle)
    {
        var back = angle % (2 * HalfTurn) != 0;
        for (var i = 0; i < m_activeSkillList.Count; i++) m_activeSkillList[i].m_show = i >= SeenAtOnce == back;
    }

    /// <param name="place">The index on the ring, from 0.</param>
    private static int? UnlockLevel(int place) => globalSetupData.Get($"Skillposition{place + 1}")?.Param;
}
