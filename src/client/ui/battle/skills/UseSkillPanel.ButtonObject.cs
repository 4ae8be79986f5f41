/*
 * The common part of the skill buttons: it binds a skill, shows its icon and draws the cool-down
 * and the silence mask. A button starts hidden and without a skill; Fill or ShowSkill binds one
 * and makes it visible. After that, UpdateCD is called per frame with the player's skill data and
 * reaches the mask and the number through ShowWait. Derived buttons extend ShowSkill and UpdateCD
 * and rely on m_isCD to know what the base has drawn.
 */
using VeRazov;

namespace Mirad;

public sealed partial class UseSkillPanel
{
    public enum SkillButtonType { Base = 0, NormalActive = 1, Roll = 2, XP = 3, Help = 4, TranActive = 5 }

    /// <summary>A button with its skill.</summary>
    private class ButtonObject
    {
        private readonly RawImage m_image;
        private readonly Text m_cd;
        private readonly Image m_mask;
        private readonly GameObject m_limitMask;
        /// <summary>
        /// The last number passed to the text, so that a new string is built only when the whole
        /// second changes.
        /// </summary>
        private int _shownSeconds;

        /// <summary>
        /// Part throws if a child is missing, so an incomplete button fails here and not during a
        /// fight.
        /// </summary>
        public ButtonObject(UseSkillPanel panel, GameObject button, SkillButtonType type, SkillIndex bindIndex)
        {
            (Panel, m_object, m_type, m_bindIndex) = (panel, button, type, bindIndex);
            m_button = button.Get<Button>()!;
            // Skills have their own sounds.
            m_button.PlayClickAudio = false;
            m_image = Part<RawImage>("Image");
            m_cd = Part<Text>("Text_CD");
            m_mask = Part<Image>("Image_Mask");
            m_limitMask = Part<Transform>("Limit_Mask").GameObject;
            m_image.GameObject.SetActive(false);
            m_limitMask.SetActive(false);
            ShowWait(0, 0);
            Show(false);
        }

        /// <summary>The skill; 0 for none.</summary>
        public uint m_id { get; private set; }
        public SkillButtonType m_type { get; }
        public SkillIndex m_bindIndex { get; }
        public GameObject m_object { get; }
        public Button m_button { get; }
        public bool IsSilenced => m_limitMask.ActiveSelf;

        protected UseSkillPanel Panel { get; }

        /// <summary>True while a cool-down is shown.</summary>
        protected bool m_isCD { get; private set; }

        public void Show(bool show) => m_object.SetActive(show);

        /// <summary>Binds a skill, which keeps it loaded together with all follow-ups of its combo.</summary>
        public void BindSkillID(uint skillID)
        {
            // Showing the same skill again must not unload it. Binding 0 releases the current
            // skill.
            if (m_id == skillID) return;
            SkillManager.Instance.UnloadSKill(m_id);
            m_id = skillID;
            SkillManager.Instance.PreloadSkill(skillID);
            // Without a player, skill data or combo, the list is empty and only the skill itself
            // is loaded.
            foreach (var follower in Local?.skillComponent?.GetSkillData(skillID)?.m_group?.m_skillList ?? [])
                SkillManager.Instance.PreloadSkill(follower);
        }

        /// <param name="look">The suffix for another version of the skill's icon.</param>
        public virtual void ShowSkill(SkillProtoClient skill, string look = "")
        {
            BindSkillID(skill.m_id);
            ShowIcon(skill.m_icon + look);
            Show(true);
        }

        /// <summary>Shows a skill, or hides the button if there is none. Ignores unknown skills.</summary>
        public void Fill(SkillComponent skills, uint skill, string look = "")
        {
            // Only hides the button; m_id keeps its value.
            if (skill == 0) Show(false);
            else if (skills.FindSkillProto(skill) is { } proto) ShowSkill(proto, look);
        }

        /// <param name="icon">Null for none.</param>
        public void ShowIcon(string? icon)
        {
            if (icon != null) Panel.SetTextureToArray(m_image, SkillIcons + icon);
            m_image.GameObject.SetActive(icon != null);
        }

        public void ShowSilenced(bool silenced)
        {
            if (IsSilenced != silenced) m_limitMask.SetActive(silenced);
        }

        /// <summary>Updates the cool-down. Called every frame.</summary>
        public virtual void UpdateCD(SkillComponent skills, SkillProtoClient proto)
        {
            // Equals m_id if no follow-up is due. While a follow-up can still be used, neither
            // branch below runs, so mask, number and m_isCD stay as they are.
            var next = skills.GetNextSkillID(m_id);
            if (!skills.IsSkillWaitCD(m_id))
            {
                // Cleared only once, when the cool-down ends. Clearing in every frame would wipe
                // the countdown to the next charge that ActiveSkillButton draws with the same mask
                // and text.
                if (m_isCD) ShowWait(0, 0);
                m_isCD = false;
            }
            // The follow-up of a combo can be used during the first skill's cool-down.
            else if (next == m_id || skills.GetNextSkillFill(m_id) == 0)
            {
                ShowWait(skills.GetSkillCDFill(m_id), skills.GetSkillCD(m_id));
                m_isCD = true;
            }
            // Checks the follow-up, because a press during a combo is about that skill and not the
            // bound one.
            ShowSilenced(skills.IsSilent(next));
        }

        protected void ShowWait(float fill, float seconds)
        {
            m_mask.FillAmount = fill;
            // Rounded up, so 2.1 shows 3 and 0.4 still shows 1; the text disappears only at 0.
            var whole = (int)MathF.Ceiling(seconds);
            if (whole <= 0) m_cd.Value = "";
            else if (whole != _shownSeconds) m_cd.Value = $"{whole}";
            // Also stored when the text is cleared, so that the same number is written again for
            // the next cool-down.
            _shownSeconds = whole;
        }

        protected T Part<T>(string path) where T : Component =>
            m_object.Transform.Find(path)?.Get<T>()
            ?? throw new InvalidOperationException($"The skill button \"{m_object.Name}\" lacks {path} ({typeof(T).Name}).");
    }
}
