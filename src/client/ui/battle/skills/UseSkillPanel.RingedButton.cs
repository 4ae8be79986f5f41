namespace Mirad;

public sealed partial class UseSkillPanel
{
    /// <summary>A button that can be locked, with a progress ring.</summary>
    private abstract class RingedButton : ButtonObject
    {
        private readonly GameObject m_lock, m_circleObj;
        private readonly Text m_lockText;
        private readonly Image m_circle;

        protected RingedButton(UseSkillPanel panel, GameObject button, SkillButtonType type, SkillIndex bindIndex)
            : base(panel, button, type, bindIndex)
        {
            m_lock = Part<Image>("Image_Lock").GameObject;
            m_lockText = Part<Text>("Text_Lock");
            m_circle = Part<Image>("Circle/Circle");
            m_circleObj = m_circle.Transform.Parent!.GameObject;
            Ring = 0;
            Lock(null);
        }

        /// <summary>The fill of the ring, from 0 to 1.</summary>
        public float Ring
        {
            get => m_circle.FillAmount;
            set
            {
                if (m_circleObj.ActiveSelf != value > 0) m_circleObj.SetActive(value > 0);
                m_circle.FillAmount = value;
            }
        }

        /// <param name="text">The unmet requirement; null unlocks the button.</param>
        public void Lock(string? text)
        {
            m_lock.SetActive(text != null);
            m_lockText.GameObject.SetActive(text != null);
            m_lockText.Value = text ?? "";
        }

        public void LockUntil(int level) => Lock(LuaCallCS.String1("skillUnLock", level));
    }
}
