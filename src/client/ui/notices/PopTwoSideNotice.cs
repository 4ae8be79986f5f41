/*
 * Queues notice texts and shows them on at most two lines, each with a lifetime, an upward move
 * and a fade. ShowText only queues; OnFrame hands queued texts to lines and then advances the
 * lines. With bDynamic, AddLine makes a new line per text and finished lines are destroyed.
 * Otherwise OnFirstFrame makes two lines, and UseLines gives a text to one that is hidden. The
 * settings and the wait counter are static, so they outlive a panel.
 */
using Common;

namespace Mirad;

/// <summary>Notices on two lines: the newest is below, and the previous one moves up.</summary>
public sealed class PopTwoSideNotice : UIScene
{
    // Scripts change these.
    public static int FadeOutTime = 2;
    public static float delayShowTime = 0.6f;
    /// <summary>
    /// Counts only while texts are queued and both lines are hidden; UseLines sets it back to 0
    /// when the wait is over.
    /// </summary>
    public static float updateTimeCount;
    /// <summary>
    /// Local units per frame, not per second, so a higher frame rate moves the lines faster.
    /// </summary>
    public static float MoveUpSpeed = 5;
    public static bool enable;

    /// <summary>If true, adds a new line for each notice instead of reusing two.</summary>
    public static bool bDynamic;

    private const int MaxShowNum = 2;
    private const float LineHeight = 42;
    private const float DynamicShowTime = 4;
    private const float StaticShowTime = 2;

    [Child("panel")] private readonly RectTransform itemO = null!;

    private readonly List<string> strings = [];

    public readonly List<TextItem> itemShowList = [];

    public void ShowText(string str)
    {
        strings.Add(str);
        if (!GameObject.ActiveInHierarchy) SetActive(true);
    }

    /// <summary>Disables the notices while a map is loading.</summary>
    public void EnableText(bool enable)
    {
        Enabled = enable;
        for (var i = itemShowList.Count - 1; i >= 0; i--)
        {
            var item = itemShowList[i];
            if (bDynamic)
            {
                // This happens for either value of enable: a visible text goes back to the queue's
                // end and its line is destroyed, so it later gets a new line with the full time.
                strings.Add(item.Text);
                item.Destroy();
                itemShowList.RemoveAt(i);
            }
            else if (item.m_showTime > 0) item.SetBackground();
        }
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        LetFingersThrough();
        // The lines for reuse are made only here, so the mode has to be chosen before the first
        // frame.
        if (bDynamic) return;
        for (var i = 0; i < MaxShowNum; i++) itemShowList.Add(new TextItem(itemO, Transform));
    }

    protected override void OnFrame()
    {
        if (strings.Count > 0)
        {
            if (bDynamic) AddLine();
            else UseLines();
        }
        for (var i = itemShowList.Count - 1; i >= 0; i--)
        {
            itemShowList[i].OnUpdate(Clock.Delta);
            if (!bDynamic || itemShowList[i].bReset) continue;
            itemShowList[i].Destroy();
            itemShowList.RemoveAt(i);
        }
    }

    private void AddLine()
    {
        foreach (var item in itemShowList) item.AddPosition(LineHeight);
        var added = new TextItem(itemO, Transform);
        added.resetItemStatus(TakeText(), DynamicShowTime);
        itemShowList.Add(added);
        if (itemShowList.Count <= MaxShowNum) return;
        itemShowList[0].Destroy();
        itemShowList.RemoveAt(0);
    }

    private void UseLines()
    {
        if (itemShowList.TrueForAll(static item => item.bReset))
        {
            updateTimeCount += Clock.Delta;
            if (updateTimeCount < delayShowTime) return;
            updateTimeCount = 0;
            foreach (var item in itemShowList)
            {
                // A line takes a text here only if bMoveUp is set; otherwise AddPosition sets it
                // for the next pass. Two new lines are therefore only marked after the first 0.6
                // seconds, and the first text appears after a second wait.
                if (strings.Count > 0 && item.bMoveUp) item.resetItemStatus(TakeText(), StaticShowTime);
                else item.AddPosition(LineHeight);
            }
            return;
        }
        foreach (var item in itemShowList)
        {
            // With one text left, the visible line is raised here, because the loop below skips
            // its own move once the queue is empty. With more texts, that loop does the raising.
            if (strings.Count <= 1 && item.bReset) item.AddPosition(LineHeight);
        }
        foreach (var item in itemShowList)
        {
            // If both lines are visible, the texts wait until one has faded.
            if (item.bReset || strings.Count == 0) continue;
            item.resetItemStatus(TakeText(), StaticShowTime);
            if (strings.Count == 0) continue;
            var other = itemShowList.Find(line => line.bReset && !ReferenceEquals(line, item));
            (other ?? item).AddPosition(LineHeight);
            if (other is not null) return;
        }
    }

    private string TakeText()
    {
        var text = strings[0];
        strings.RemoveAt(0);
        return text;
    }

    /// <summary>One line.</summary>
    public sealed class TextItem
    {
        private const string Background = "Atlas03/H03_bb_TanMuDiBan";

        private readonly GameObject _object;
        private readonly Text m_Text;
        private readonly CanvasGroup mCanvasGroup;
        private readonly Vector3 m_OriPosition;
        private Vector3 m_Position;
        private float fadeSpeed;
        private float m_aimPointY;
        private bool m_bShouldMove;

        internal TextItem(RectTransform template, Transform parent)
        {
            _object = EngineObject.Clone(template.GameObject, parent);
            m_Text = _object.Transform.At<Text>("Text");
            mCanvasGroup = _object.GetOrAdd<CanvasGroup>();
            m_OriPosition = m_Position = template.LocalPosition;
            _object.Transform.LocalPosition = m_OriPosition;
            _object.SetActive(false);
        }

        public string Text => m_Text.Value;

        /// <summary>Seconds until it fades.</summary>
        public float m_showTime { get; private set; }

        /// <summary>True while it shows a text.</summary>
        public bool bReset { get; private set; }

        /// <summary>True if it has moved up since its text was set.</summary>
        public bool bMoveUp { get; private set; }

        internal void resetItemStatus(string text, float seconds)
        {
            m_Position = m_OriPosition;
            _object.Transform.LocalPosition = m_OriPosition;
            m_Text.Value = text;
            // The last fade left the alpha at 0. The fadeSpeed of 0 set below makes OnDisplay
            // compute the speed anew.
            mCanvasGroup.Alpha = 1;
            (m_showTime, bReset, bMoveUp, m_bShouldMove, fadeSpeed) = (seconds, true, false, false, 0);
            _object.SetActive(true);
        }

        internal void AddPosition(float way)
        {
            m_aimPointY = m_Position.y + way;
            bMoveUp = m_bShouldMove = true;
        }

        internal void OnUpdate(float delta)
        {
            if (!bReset) return;
            m_showTime -= delta;
            if (m_showTime <= 0) OnDisplay(delta);
            if (!m_bShouldMove) return;
            m_Position.y += MoveUpSpeed;
            // The step that passes the aim is not drawn. From 0 with an aim of 42 and steps of 5,
            // the line is drawn up to 40, while m_Position.y ends at 45 and is the base of the
            // next move.
            if (m_Position.y > m_aimPointY) m_bShouldMove = false;
            else _object.Transform.LocalPosition = m_Position;
        }

        internal void SetBackground()
        {
            if (_object.Transform.Find("Image") is { } child && child.Get<Image>() is { } image)
                image.Sprite = KivoUtils.LoadSprite(Background);
        }

        internal void Destroy() => KivoUtils.DestroyObject(_object);

        private void OnDisplay(float delta)
        {
            // The fade's speed is computed from the length of its first frame.
            if (fadeSpeed == 0) fadeSpeed = delta / FadeOutTime;
            // If the fade's first frame lasts 0.02 seconds, each frame takes off 0.01, so about
            // 100 frames hide the line.
            mCanvasGroup.Alpha = Math.Max(0, mCanvasGroup.Alpha - fadeSpeed);
            if (mCanvasGroup.Alpha > 0) return;
            bReset = false;
            _object.SetActive(false);
        }
    }
}
