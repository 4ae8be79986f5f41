using Common;

namespace Mirad;

/// <summary>Short notices that rise to the middle of the screen and fade. A new one moves the older ones up.</summary>
public sealed class UpFloatTextPanel : UIScene
{
    /// <summary>The time step of the movement in each frame, regardless of the frame's length.</summary>
    private const float Step = 0.03f;

    private const string Background = "Atlas03/H03_bb_TanMuDiBan";
    private static readonly Vector3 Start = new(0, -40, 0);

    [Child("bg")] private readonly RectTransform m_background = null!;
    [Child("bg/Image")] private readonly RectTransform m_Image = null!;

    private readonly List<string> strings = [];
    private Vector3 m_beginPosition = Start;
    private readonly float m_speed = 160;
    private TextItem? curItem;

    /// <summary>The older notices that are still visible, the oldest first.</summary>
    public readonly List<TextItem> curShowList = [];

    public void ShowText(string str) => ShowText(str, Start);

    /// <param name="beginPosition">The start position of all queued notices.</param>
    public void ShowText(string str, Vector3 beginPosition)
    {
        m_beginPosition = beginPosition;
        strings.Add(str);
        if (GameObject.ActiveInHierarchy) return;
        Clear();
        SetActive(true);
    }

    /// <summary>Removes a notice from the middle of the queue, so that a large number of them ends soon.</summary>
    public void ShowTextLimitNum(string str)
    {
        if (strings.Count > 1) strings.RemoveAt(1);
        strings.Add(str);
        if (!GameObject.ActiveInHierarchy) SetActive(true);
    }

    public void ClearAllChache()
    {
        Clear();
        strings.Clear();
    }

    /// <summary>Removes the visible notices, but not the queued ones.</summary>
    public void Clear()
    {
        foreach (var item in curShowList) item.Destroy();
        curShowList.Clear();
        curItem?.Destroy();
        curItem = null;
    }

    /// <summary>Disables the notices while a map is loading.</summary>
    public void EnableText(bool enable)
    {
        Enabled = enable;
        for (var i = curShowList.Count - 1; i >= 0; i--) curShowList[i].SetBackground();
        if (curShowList.Count == 0) curItem?.SetBackground();
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        IsPersistentPanel = true;
        LetFingersThrough();
    }

    protected override void OnFrame()
    {
        if (strings.Count == 0 && curItem is null)
        {
            Clear();
            SetActive(false);
            return;
        }
        if (strings.Count > 0 && curItem is not { m_stop: false })
        {
            if (curItem is not null) curShowList.Add(curItem);
            curItem = new TextItem(m_Image, m_background, strings[0], m_beginPosition);
            strings.RemoveAt(0);
        }
        var way = m_speed * Step;
        var rising = curItem!.OnUpdate(way);
        for (var i = curShowList.Count - 1; i >= 0; i--)
        {
            curShowList[i].OnUpdate(way);
            if (rising) curShowList[i].AddPosition(way);
            if (curShowList[i].m_disc) curShowList.RemoveAt(i);
        }
        if (curItem.m_disc) curItem = null;
    }

    /// <summary>A notice.</summary>
    public sealed class TextItem
    {
        private const float FadeStart = 3;
        private const float FadeEnd = 3.5f;
        private const float Highest = 100;

        private readonly GameObject _object;
        private readonly CanvasGroup m_canva;
        private Vector3 m_Position;
        private float m_GoneTime;

        internal TextItem(RectTransform template, RectTransform parent, string text, Vector3 position)
        {
            _object = EngineObject.Clone(template.GameObject, parent);
            _object.Transform.Write("Text", text);
            m_canva = _object.GetOrAdd<CanvasGroup>();
            m_Position = position;
            _object.Transform.LocalPosition = position;
            _object.SetActive(true);
        }

        /// <summary>True when it has reached its line.</summary>
        public bool m_stop { get; private set; }

        /// <summary>True when it has faded out.</summary>
        public bool m_disc { get; private set; }

        /// <summary>True while it is rising.</summary>
        internal bool OnUpdate(float way)
        {
            m_GoneTime += Step;
            OnDisplay();
            if (!m_stop) m_stop = !AddPosition(way);
            return !m_stop;
        }

        private void OnDisplay()
        {
            if (m_GoneTime > FadeStart)
            {
                var fade = m_GoneTime - FadeStart;
                m_canva.Alpha = fade <= m_canva.Alpha ? m_canva.Alpha - fade / 2 : 0;
            }
            if (m_GoneTime > FadeEnd || m_canva.Alpha <= 0 || m_Position.y > Highest) Destroy();
        }

        /// <summary>True while it is below its line.</summary>
        internal bool AddPosition(float way)
        {
            m_Position.y += way;
            if (!m_disc) _object.Transform.LocalPosition = m_Position;
            return m_Position.y < 0;
        }

        internal void SetBackground()
        {
            if (_object.Get<Image>() is { } image) image.Sprite = KivoUtils.LoadSprite(Background);
        }

        internal void Destroy()
        {
            m_disc = true;
            KivoUtils.DestroyObject(_object);
        }
    }
}
