using VeRazov;

namespace Mirad;

public sealed partial class UseSkillPanel
{
    public enum SkillButtonType { Base = 0, NormalActive = 1, Roll = 2, XP = 3, Help = 4, TranActive = 5 }

    /// <summary>One button and the skill on it. Some kinds lack some of the parts.</summary>
    public sealed class ButtonObject
    {
        private const float FadeSeconds = 0.2f;

        private readonly CanvasGroup? m_canvasGroup;
        private readonly RawImage m_image;
        private readonly Text m_cd;
        private readonly Image m_mask;
        private readonly GameObject m_limitMask;
        private readonly GameObject? m_lock;
        private readonly Text? m_lockText;
        private readonly GameObject? m_circleObj;
        private readonly Image? m_circle;
        private readonly GameObject? m_pointItem;
        private readonly List<GameObject> m_pointList = [];
        private bool m_isCD;
        private int m_pointShowCount;

        public ButtonObject(GameObject button, SkillButtonType type)
        {
            (m_object, m_type) = (button, type);
            m_canvasGroup = button.Get<CanvasGroup>();
            m_button = button.Get<Button>()!;
            // Skills have sounds of their own.
            m_button.PlayClickAudio = false;
            m_image = Part<RawImage>("Image")!;
            m_cd = Part<Text>("Text_CD")!;
            m_mask = Part<Image>("Image_Mask")!;
            m_limitMask = Place("Limit_Mask")!;
            m_lock = Place("Image_Lock");
            m_lockText = Part<Text>("Text_Lock");
            m_circleObj = Place("Circle");
            m_circle = Part<Image>("Circle/Circle");
            m_pointItem = Place("Point/0");
            m_pointItem.OrNull()?.SetActive(false);
            ShowEmpty();
            m_limitMask.SetActive(false);
            Show(false);
        }

        /// <summary>0 for none.</summary>
        public uint m_id { get; private set; }
        public SkillButtonType m_type { get; }
        public GameObject m_object { get; }
        public Button m_button { get; }

        /// <summary>Whether it is on the half of the wheel that is seen.</summary>
        public bool m_show { get; set; } = true;

        public void Show(bool show) => m_object.SetActive(show);

        public void Bind(uint skill)
        {
            if (m_id == skill) return;
            if (m_id != 0) SkillManager.Instance.UnloadSKill(m_id);
            m_id = skill;
            if (skill != 0) SkillManager.Instance.PreloadSkill(skill);
        }

        public void ShowSkill(UseSkillPanel panel, SkillProtoClient skill, string look = "")
        {
            Lock("");
            Bind(skill.m_id);
            panel.SetTextureToArray(m_image, SkillIcons + skill.m_icon + look);
            m_image.GameObject.SetActive(true);
            MakePoints(skill.m_useTime);
            Show(true);
        }

        /// <param name="icon">What is seen in place of a skill.</param>
        public void ShowEmpty(UseSkillPanel panel, string icon)
        {
            ShowEmpty();
            panel.SetTextureToArray(m_image, SkillIcons + icon);
            m_image.GameObject.SetActive(true);
        }

        public void ShowEmpty()
        {
            Lock("");
            Bind(0);
            m_image.GameObject.SetActive(false);
            m_cd.Value = "";
            m_mask.FillAmount = 0;
            m_isCD = false;
            m_circleObj.OrNull()?.SetActive(false);
            MakePoints(0);
            Show(true);
        }

        /// <param name="text">What is missing; empty to open it.</param>
        public void Lock(string text)
        {
            m_lock.OrNull()?.SetActive(text.Length > 0);
            if (m_lockText != null) m_lockText.Value = text;
        }

        /// <summary>Shows how far something is filled, around the button.</summary>
        public void SetCircle(float fill)
        {
            if (m_circle == null || m_circleObj == null) return;
            if (m_circleObj.ActiveSelf != fill > 0) m_circleObj.SetActive(fill > 0);
            m_circle.FillAmount = fill;
        }

        /// <summary>Shows whether the skill can be used. True when its waiting has just ended.</summary>
        public bool UpdateCD(SkillComponent skills)
        {
            if (m_id == 0 || skills.FindSkillProto(m_id) is not { } proto) return false;
            var next = skills.GetNextSkillID(m_id);
            var silent = skills.IsSilent(next);
            if (m_limitMask.ActiveSelf != silent) m_limitMask.SetActive(silent);
            if (proto.m_useTime > 1) return UpdateRepeat(skills);
            // A follow-up can be used while the first skill still waits.
            if (next != m_id)
            {
                SetCircle(skills.GetNextSkillFill(m_id));
                return false;
            }
            SetCircle(0);
            return skills.IsSkillWaitCD(m_id) && skills.GetSkillCDItem(m_id) is { } wait
                ? ShowWait(wait.GetFillAmount(), wait.cd, wait.IsCanRefresh())
                : ShowWait(0, 0, true);
        }

        /// <summary>Fades as the wheel turns.</summary>
        public void UpdateButtonRound(float dt)
        {
            if (m_canvasGroup == null) return;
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
            if (m_canvasGroup == null) return;
            m_canvasGroup.Alpha = alpha;
            m_canvasGroup.BlocksHits = m_show;
        }

        /// <summary>Several uses, which come back one by one.</summary>
        private bool UpdateRepeat(SkillComponent skills)
        {
            var ready = skills.GetSkillTime(m_id);
            var back = ready > m_pointShowCount;
            if (ready != m_pointShowCount)
            {
                for (var i = 0; i < m_pointList.Count; i++) m_pointList[i].SetActive(i < ready);
                m_pointShowCount = ready;
            }
            SetCircle(skills.GetRepeatFill(m_id));
            if (ready == 0) ShowWait(skills.GetRepeatCD(m_id), skills.GetRepeatTime(m_id), true);
            else ShowWait(0, 0, true);
            return back;
        }

        private bool ShowWait(float fill, float seconds, bool write)
        {
            m_mask.FillAmount = fill;
            if (seconds > 0)
            {
                if (write || !m_isCD) m_cd.Value = s_numbers[Math.Clamp((int)MathF.Ceiling(seconds), 0, s_numbers.Length - 1)];
                m_isCD = true;
                return false;
            }
            if (!m_isCD) return false;
            m_cd.Value = "";
            m_isCD = false;
            return true;
        }

        private void MakePoints(int count)
        {
            if (m_pointItem == null) return;
            const float step = 24;
            var group = m_pointItem.Transform.Parent!;
            ClearGroup(group);
            m_pointList.Clear();
            m_pointShowCount = count > 1 ? count : 0;
            for (var i = 0; i < m_pointShowCount; i++)
            {
                var point = EngineObject.Clone(m_pointItem, group);
                point.SetActive(true);
                ((RectTransform)point.Transform).AnchoredPosition = OnCircle(step * ((count - 1) / 2f - i), ((RectTransform)group).Rect.Width / 2);
                m_pointList.Add(point);
            }
        }

        private GameObject? Place(string path) => m_object.Transform.Find(path)?.GameObject;
        private T? Part<T>(string path) where T : class => Place(path)?.Get<T>();

        private static readonly string[] s_numbers = [.. Enumerable.Range(0, 1000).Select(static number => number.ToString())];
    }
}
