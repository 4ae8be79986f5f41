namespace Mirad;

/// <summary>A round node of a chart that is filled from below, with an effect at the surface.</summary>
public sealed class FateItem : Behaviour
{
    private const float AnimationTime = 1;

    private Image? _image;
    private VFXForUI? _vfx;
    private float _radius;

    /// <summary>The fraction of the radius within the node's rim.</summary>
    private float _radiusAmend = 1;
    private float _progress = -1, _cachedProgress, _playTime;
    private bool _isPlaying;
    private LuaFunction? _endFunc;

    public void Init(VFXForUI? vfx, Image? image)
    {
        (_vfx, _image) = (vfx, image);
        _radiusAmend = Transform.Parent == null || Transform.Parent.LocalScale.x >= 0.99f ? 0.8f : 0.86f;
    }

    public void SetVFX(VFXForUI? vfx) => _vfx = vfx;

    public bool NeedVFX() => _vfx is null;

    public Vector3 GetPosition() => Transform.Position;

    /// <summary>In metres; available from the first frame on.</summary>
    public float GetRadius() => _radius;

    /// <param name="store">If true, the next animation starts at this value.</param>
    public void SetProgress(float value, bool store = true)
    {
        ShowSurface(value);
        if (_image != null) _image.FillAmount = value;
        if (store) _progress = value;
    }

    /// <summary>The function is called at the end of the animation.</summary>
    public void SetProgressWithAnim(float value, LuaFunction? endFunc = null)
    {
        if (value == _progress) endFunc?.Tell();
        else (_cachedProgress, _progress, _playTime, _isPlaying, _endFunc) = (_progress, value, 0, true, endFunc);
    }

    protected override void OnFirstFrame()
    {
        _radius = Transform.WorldScale.x * ((RectTransform)Transform).Rect.Width / 2;
        SetProgress(_progress);
    }

    protected override void OnFrame()
    {
        if (!_isPlaying) return;
        if (_playTime >= AnimationTime)
        {
            Finish()?.Tell();
            return;
        }
        SetProgress(Numbers.Lerp(_cachedProgress, _progress, _playTime / AnimationTime), false);
        _playTime += Clock.Delta;
    }

    protected override void OnDisabled()
    {
        if (_isPlaying) Finish();
    }

    /// <returns>The pending callback for the end.</returns>
    private LuaFunction? Finish()
    {
        var waiting = _endFunc;
        (_isPlaying, _endFunc) = (false, null);
        SetProgress(_progress, false);
        return waiting;
    }

    private void ShowSurface(float progress)
    {
        if (_vfx is null) return;
        var (height, inner) = (Math.Clamp(2 * progress - 1, -1, 1), _radiusAmend * _radius);
        _vfx.SetScaleSizeInLua(2 * inner * MathF.Sqrt(1 - height * height));
        _vfx.SetPosition(Transform.Position + Vector3.Up * (height * inner));
    }
}
