namespace Mirad;

/// <summary>Blocks touches while something is loading, and optionally shows a small effect.</summary>
public sealed class SampleWait : UIScene
{
    /// <summary>The time limit in seconds.</summary>
    public const int MaxWaitingTime = 15;

    /// <summary>Waits shorter than this show no effect, in seconds.</summary>
    private const float HiddenTime = 0.05f;

    private const float EffectScale = 360;

    [Child("BG", Optional = true)] private readonly Image? m_bgImage = null;
    [Child("Tud", Optional = true)] private readonly Transform? _place = null;

    private readonly PanelEffect curEff = new("Prefabs/VFX/UI/Fx_UI_jiemian_duanxian");
    private bool m_needLoadVFX;
    private float m_waitTime;

    public void InitEffect() => m_needLoadVFX = true;

    /// <summary>Ignores the value: the background only blocks touches and is always transparent.</summary>
    public void SetImageAlpha(float al) => LuaCallCS.SetImageAlpha(m_bgImage, 0);

    public void LoadEffect()
    {
        m_needLoadVFX = false;
        curEff.Show(_place != null ? _place : Transform, LayerUtils.UI3D_2);
        if (curEff.Transform.OrNull() is { } effect) effect.LocalScale = Vector3.One * EffectScale;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        m_waitTime = 0;
        SetImageAlpha(0);
    }

    protected override void OnFrame()
    {
        m_waitTime += Clock.Delta;
        if (m_waitTime > MaxWaitingTime) SetActive(false);
        else if (m_waitTime > HiddenTime && m_needLoadVFX) LoadEffect();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        curEff.Remove();
        m_needLoadVFX = false;
    }
}
