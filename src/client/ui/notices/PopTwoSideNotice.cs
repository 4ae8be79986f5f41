using Common;

namespace Mirad;

/// <summary>Notices on two lines: the newest stands below and the one before it moves up.</summary>
public sealed class PopTwoSideNotice : UIScene
{
    // Scripts change these.
    public static int FadeOutTime = 2;
    public static float delayShowTime = 0.6f;
    public static float updateTimeCount;
    public static float MoveUpSpeed = 5;
    public static bool enable;

    /// <summary>Makes a new line for each notice instead of keeping two.</summary>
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

    /// <summary>Stops the notices while a map loads.</summary>
    public void EnableText(bool enable)
    {
        Enabled = enable;
        for (var i = itemShowList.Count - 1; i >= 0; i--)
        {
            var item = itemShowList[i];
            if (bDynamic)
            {
                strings.Add(item.Text);
                item.Destroy();
                itemShowList.RemoveAt(i);
            }
            else if (item.ShowTime > 0) item.SetBackground();
        }
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        LetFingersThrough();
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
            if (!bDynamic || itemShowList[i].IsShowing) continue;
            itemShowList[i].Destroy();
            itemShowList.RemoveAt(i);
        }
    }

    private void AddLine()
    {
        foreach (var item in itemShowList) item.AddPosition(LineHeight);
        var added = new TextItem(itemO, Transform);
        added.Show(TakeText(), DynamicShowTime);
        itemShowList.Add(added);
        if (itemShowList.Count <= MaxShowNum) return;
        itemShowList[0].Destroy();
        itemShowList.RemoveAt(0);
    }

    private void UseLines()
    {
        if (itemShowList.TrueForAll(static item => item.IsShowing))
        {
            updateTimeCount += Clock.Delta;
            if (updateTimeCount < delayShowTime) return;
            updateTimeCount = 0;
            foreach (var item in itemShowList)
            {
                if (strings.Count > 0 && item.HasMovedUp) item.Show(TakeText(), StaticShowTime);
                else item.AddPosition(LineHeight);
            }
            return;
        }
        foreach (var item in itemShowList)
        {
            if (strings.Count <= 1 && item.IsShowing) item.AddPosition(LineHeight);
        }
        foreach (var item in itemShowList)
        {
            if (item.IsShowing || strings.Count == 0) continue;
            item.Show(TakeText(), StaticShowTime);
            if (strings.Count == 0) continue;
            var other = itemShowList.Find(line => line.IsShowing && !ReferenceEquals(line, item));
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
        private readonly Text _text;
        private readonly CanvasGroup _group;
        private readonly Vector3 _start;
        private Vector3 _position;
        private float _fadeSpeed;
        private float _aim;
        private bool _climbs;

        internal TextItem(RectTransform template, Transform parent)
        {
            _object = EngineObject.Clone(template.GameObject, parent);
            _text = _object.Transform.Find("Text")!.Get<Text>()!;
            _group = _object.GetOrAdd<CanvasGroup>();
            _start = _position = template.LocalPosition;
            _object.Transform.LocalPosition = _start;
            _object.SetActive(false);
        }

        public string Text => _text.Value;

        /// <summary>Seconds until it fades.</summary>
        public float ShowTime { get; private set; }

        public bool IsShowing { get; private set; }

        public bool HasMovedUp { get; private set; }

        internal void Show(string text, float seconds)
        {
            _position = _start;
            _object.Transform.LocalPosition = _start;
            _text.Value = text;
            _group.Alpha = 1;
            (ShowTime, IsShowing, HasMovedUp, _climbs, _fadeSpeed) = (seconds, true, false, false, 0);
            _object.SetActive(true);
        }

        internal void AddPosition(float way)
        {
            _aim = _position.y + way;
            HasMovedUp = _climbs = true;
        }

        internal void OnUpdate(float delta)
        {
            if (!IsShowing) return;
            ShowTime -= delta;
            if (ShowTime <= 0) Fade(delta);
            if (!_climbs) return;
            _position.y += MoveUpSpeed;
            if (_position.y > _aim) _climbs = false;
            else _object.Transform.LocalPosition = _position;
        }

        internal void SetBackground()
        {
            if (_object.Transform.Find("Image") is { } child && child.Get<Image>() is { } image) image.Sprite = KivoUtils.LoadSprite(Background);
        }

        internal void Destroy() => KivoUtils.DestroyObject(_object);

        private void Fade(float delta)
        {
            // The first frame of the fade sets its pace.
            if (_fadeSpeed == 0) _fadeSpeed = delta / FadeOutTime;
            _group.Alpha = Math.Max(0, _group.Alpha - _fadeSpeed);
            if (_group.Alpha > 0) return;
            IsShowing = false;
            _object.SetActive(false);
        }
    }
}
