namespace Mirad;

/// <summary>A reel of numbers that spins and stops at one. Its few cells are reused in turn.</summary>
public sealed class NumberLoopAni : Behaviour
{
    public enum Type { text = 0, image = 1, rawImage = 2 }

    /// <summary>From 0 to 1; without one, the reel slows down linearly.</summary>
    public Curve? m_aniCurve;

    /// <summary>The template of the cells.</summary>
    public Transform? m_childItem;

    public int m_minNumber, m_maxNumber = 9;

    /// <summary>Full rotations before the number.</summary>
    public int m_multiNum = 5;

    public float m_durationTime = 10;
    public int m_itemCount = 3;

    /// <summary>The distance at which the reel snaps to its target, in canvas units.</summary>
    public float m_targetInterval = 1;

    public Type m_type;

    /// <summary>The names of the pictures, without their numbers.</summary>
    public string m_numberSpritePath = "", m_numberTexturePath = "";

    private readonly List<Transform> m_childRtfList = [];
    private Sprite?[] m_numberSpriteList = [];
    private Texture?[] m_numberTextureList = [];
    private float m_currTime;

    /// <summary>The current and the target position of the reel; both are 0 or less.</summary>
    private float m_realPosY, m_targetPosY;
    private int _firstShown = -1;
    private bool m_startAni;

    // Measured when needed, because a hidden reel can already be started.
    private float m_itemHeight => (m_childItem as RectTransform).OrNull()?.SizeDelta.y ?? 0;
    private int NumberCount => m_maxNumber - m_minNumber + 1;

    private RectTransform Strip => (RectTransform)Transform;

    public void Play(int result)
    {
        var index = result - m_minNumber;
        if (!Contains(result))
        {
            Log.Info("传的数字超出了设置的域！" + index); // "The number is out of range"
            return;
        }
        ResetData(m_minNumber);
        (m_startAni, m_targetPosY) = (true, -m_itemHeight * (index + m_multiNum * NumberCount));
    }

    /// <summary>Shows a number without an animation.</summary>
    public void ResetData(int result)
    {
        if (!Contains(result)) return;
        (m_startAni, m_currTime, m_realPosY) = (false, 0, -(result - m_minNumber) * m_itemHeight);
        Place(result - m_minNumber, 0);
    }

    /// <summary>The index of the current number, from the lowest one.</summary>
    public int GetCurrRealIndex() => Passed(m_realPosY) % NumberCount;

    /// <summary>Sets the first cell to the number with this index, and the others to the following ones.</summary>
    public void SetChildTextNumber(int realIndex)
    {
        _firstShown = realIndex;
        for (var i = 0; i < m_childRtfList.Count; i++) Show(m_childRtfList[i], (realIndex + i) % NumberCount);
    }

    protected override void OnCreated()
    {
        if (m_childItem is not RectTransform model || model == null) return;
        Strip.SizeDelta = Strip.SizeDelta with { y = m_itemHeight * m_itemCount };
        LoadPictures();
        for (var i = 0; i < m_itemCount; i++)
        {
            var cell = (RectTransform)(Transform.Find("Item" + i) ?? LuaCallCS.Clone(model, "Item" + i, Transform)!);
            cell.AnchoredPosition = new Vector2(0, m_itemHeight * i);
            m_childRtfList.Add(cell);
        }
        model.GameObject.SetActive(m_childRtfList.Contains(model));
        SetChildTextNumber(Math.Max(0, _firstShown));
    }

    protected override void OnDisabled() => ResetData(m_minNumber);

    protected override void OnFixedStep()
    {
        if (!m_startAni) return;
        m_currTime += Clock.FixedDelta;
        m_realPosY = Numbers.Lerp(0, m_targetPosY, Progress(m_currTime / m_durationTime));
        if (m_realPosY - m_targetPosY < m_targetInterval || m_currTime >= m_durationTime)
        {
            ResetData(m_minNumber + Passed(m_targetPosY) % NumberCount);
            return;
        }
        // The strip jumps back whenever all cells except one have passed.
        var passed = Passed(m_realPosY);
        var first = passed - passed % Math.Max(1, m_itemCount - 1);
        Place(first % NumberCount, m_realPosY + first * m_itemHeight);
    }

    private bool Contains(int number) => number >= m_minNumber && number <= m_maxNumber;

    // The small offset prevents a rounding error when the reel stands exactly on a number.
    private int Passed(float rolled) => m_itemHeight > 0 ? (int)(-rolled / m_itemHeight + 0.001f) : 0;

    private float Progress(float time) => m_aniCurve?.Evaluate(m_aniCurve.Length * time) ?? Easing.Sample(time, TweenBase.Method.EaseOut);

    private void Place(int first, float y)
    {
        Strip.AnchoredPosition = Strip.AnchoredPosition with { y = y };
        if (first != _firstShown) SetChildTextNumber(first);
    }

    private void LoadPictures()
    {
        var numbers = Enumerable.Range(m_minNumber, NumberCount);
        if (m_type == Type.image)
            m_numberSpriteList = [.. numbers.Select(n => SpriteLoader.CreateSprite($"{m_numberSpritePath}{n}/{m_numberSpritePath}{n}", false))];
        else if (m_type == Type.rawImage)
            m_numberTextureList = [.. numbers.Select(n => TextureLoader.SyncloadTexture(m_numberTexturePath + n))];
    }

    private void Show(Transform cell, int index)
    {
        if (m_type == Type.text) LuaCallCS.SetText(cell, (index + m_minNumber).ToString());
        else if (m_type == Type.image && cell.Get<Image>() is { } image) image.Enabled = (image.Sprite = m_numberSpriteList[index]) != null;
        else if (cell.Get<RawImage>() is { } picture) picture.Enabled = (picture.Picture = m_numberTextureList[index]) != null;
    }
}
