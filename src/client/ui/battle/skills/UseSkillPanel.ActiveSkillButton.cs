/*
 * Extends the common skill button with what the active skills need: charges, an empty state, a
 * flash when ready and fading on the wheel. ShowSkill and ShowEmpty set up the button, including
 * one jewel per charge. UpdateCD then compares the skill component with what is shown and changes
 * only the difference. Destroy must be called before the button is dropped, because it stops the
 * effects and unbinds the skill.
 */
using VeRazov;

namespace Mirad;

public sealed partial class UseSkillPanel
{
    /// <summary>A skill button on an arc. Its ring shows the time of a combo or until the next charge; jewels show the available charges.</summary>
    private sealed class ActiveSkillButton : RingedButton
    {
        private const float FadeSeconds = 0.2f, PointStep = 24, PointMargin = 2;

        private readonly CanvasGroup m_canvasGroup;
        private readonly RectTransform m_point;
        private readonly GameObject m_pointItem;
        private readonly List<GameObject> m_pointList = [];
        /// <summary>
        /// The number of jewels that are lit now, not the number that exists, which is
        /// m_pointList.Count.
        /// </summary>
        private int m_pointShowCount;
        private VFXBase? m_readyVFX, _pointVFX;

        public ActiveSkillButton(UseSkillPanel panel, GameObject button, SkillButtonType type)
            : base(panel, button, type, type == SkillButtonType.TranActive ? SkillIndex.DragonActive1 : SkillIndex.Active1)
        {
            m_canvasGroup = button.GetOrAdd<CanvasGroup>();
            m_point = Part<RectTransform>("Point");
            m_pointItem = Part<Transform>("Point/0").GameObject;
            m_pointItem.SetActive(false);
        }

        /// <summary>True if it is on the visible half of the wheel.</summary>
        public bool m_show { get; set; } = true;

        public override void ShowSkill(SkillProtoClient skill, string look = "")
        {
            base.ShowSkill(skill, look);
            Lock(null);
            InitSkillPoint(skill.m_useTime);
        }

        /// <summary>Shows an unlocked slot without a skill.</summary>
        public void ShowEmpty()
        {
            // Unbinding unloads the previous skill; GrantActive also recognizes a free button by
            // the id 0.
            BindSkillID(0);
            Lock(null);
            ShowIcon(null);
            ShowWait(0, 0);
            ShowSilenced(false);
            Ring = 0;
            InitSkillPoint(0);
            Show(true);
        }

        public override void UpdateCD(SkillComponent skills, SkillProtoClient proto)
        {
            // Must run before the base method, which resets m_isCD: the ready flash depends on
            // m_isCD still being set in the frame in which the wait ends. UpdateRepeat must run
            // last, because it writes its countdown only if no cool-down is shown.
            UpdateOther(skills);
            base.UpdateCD(skills, proto);
            if (m_pointList.Count > 0) UpdateRepeat(skills);
        }

        public void PlayReadyVFX()
        {
            Panel.StopVFX(ref m_readyVFX);
            m_readyVFX = Panel.PlayOn(this, ReadyFlash);
        }

        /// <summary>Fades in or out while the wheel rotates.</summary>
        public void UpdateButtonRound(float dt)
        {
            // A dt of 0.05 changes alpha by 0.25, so a whole fade takes 0.2 seconds. At 0 or 1 the
            // value no longer changes and nothing is written.
            var alpha = Numbers.Clamp01(m_canvasGroup.Alpha + (m_show ? dt : -dt) / FadeSeconds);
            if (alpha != m_canvasGroup.Alpha) SetAlpha(alpha);
        }

        public void ShowAtOnce(bool show)
        {
            m_show = show;
            SetAlpha(show ? 1 : 0);
        }

        private void SetAlpha(float alpha)
        {
            m_canvasGroup.Alpha = alpha;
            // Follows m_show instead of alpha, so a button that fades out stops taking clicks at
            // the first step.
            m_canvasGroup.BlocksHits = m_show;
        }

        private void UpdateOther(SkillComponent skills)
        {
            var waits = skills.IsSkillWaitCD(m_id);
            Ring = waits ? skills.GetNextSkillFill(m_id) : skills.GetRepeatFill(m_id);
            if (m_isCD && !waits) PlayReadyVFX();
        }

        /// <summary>Updates a skill with several charges, which are restored one by one.</summary>
        private void UpdateRepeat(SkillComponent skills)
        {
            // Limited to the existing jewels, which keeps the index ready - 1 below within the
            // list.
            var ready = Math.Min(skills.GetSkillTime(m_id), m_pointList.Count);
            if (ready > m_pointShowCount)
            {
                Panel.StopVFX(ref _pointVFX);
                // The list holds the "Image" child of each jewel, so the parent is the jewel
                // itself. Only that child is switched off for a used charge.
                _pointVFX = Panel.PlayVFX(Effects + "Fx_ui_skillready_flash", m_pointList[ready - 1].Transform.Parent!, order: EffectOrder);
                ShowWait(0, 0);
            }
            if (ready != m_pointShowCount)
            {
                for (var i = 0; i < m_pointList.Count; i++) m_pointList[i].SetActive(i < ready);
                m_pointShowCount = ready;
            }
            // With no charge left, the button counts down to the next one, unless the skill's own
            // cool-down is already shown.
            if (ready == 0 && !m_isCD) ShowWait(skills.GetRepeatCD(m_id), skills.GetRepeatTime(m_id));
        }

        private void InitSkillPoint(int uses)
        {
            ClearSkillPoint();
            // A skill with a single use gets no jewels, so UpdateCD skips UpdateRepeat for it.
            m_pointShowCount = uses > 1 ? uses : 0;
            for (var i = 0; i < m_pointShowCount; i++)
            {
                var point = (RectTransform)AddCopy(m_pointItem, m_point).Transform;
                // Centres the jewels around angle 0: three uses give 24, 0 and -24, two give 12
                // and -12.
                point.AnchoredPosition = OnCircle(PointStep * ((uses - 1) / 2f - i), (m_point.Rect.Width - PointMargin) / 2);
                m_pointList.Add(point.At("Image").GameObject);
            }
        }

        private void ClearSkillPoint()
        {
            Panel.StopVFX(ref _pointVFX);
            ClearGroup(m_point);
            m_pointList.Clear();
        }

        /// <summary>Returns the effects to their pool before the button is destroyed.</summary>
        public void Destroy()
        {
            Panel.StopVFX(ref m_readyVFX);
            ClearSkillPoint();
            BindSkillID(0);
            DestroyNow(m_object);
        }
    }
}
