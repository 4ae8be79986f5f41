using Common;

namespace Mirad;

// Showing and hiding, by disabling the panel or by moving it off the screen.
public partial class UIScene
{
    /// <summary>The layers of objects that aren't on the panel's own layer, such as models, while the panel isn't drawn.</summary>
    private readonly List<(GameObject Part, int Layer)> _otherLayers = [];

    private readonly Hold _hidden = new();

    /// <summary>True while somebody hides the panel with <see cref="Hide"/>.</summary>
    public bool IsHidden => _hidden.IsHeld;

    /// <summary>A child panel shares its parent's canvas, so it is hidden by its alpha instead.</summary>
    private bool IsHiddenByLayer => IsHidden && !IsAsChild;

    public void ShowUIScene()
    {
        EnableUIImpossiblePosition(false);
        InitAnimationPlayer();
        CancelClosing();
        SetActive(true);
        m_needPlayShow = true;
        PlayAnimation();
    }

    /// <summary>Hides an active panel, with its transition if it has one. A panel that is being closed is destroyed.</summary>
    public void HideUIScene()
    {
        if (!active) return;
        InitAnimationPlayer();
        ReleaseAllVFX();
        // A panel that was moved off the screen is disabled, and would miss the end of a clip.
        if (Enabled && (IsTransitionToHide() || PlayHideTransition())) return;
        if (DestroyWhenFinish) DestroyThis();
        else SetActive(false);
    }

    /// <summary>Shows or hides the panel without a transition.</summary>
    public virtual void SetActive(bool active)
    {
        if (this == null) return;
        if (active) CancelClosing();
        if (m_useImpossiblePositionReplaceDisactive)
        {
            EnableUIImpossiblePosition(!active);
            return;
        }
        if (active) SetVisible();
        else OnPreDisable();
        KivoUtils.SetActiveSelf(GameObject, active);
    }

    public void DestroyThis()
    {
        UIManager.Instance.RemoveHideLevelUIScene(this);
        UIManager.Instance.Questions.Forget(this);
        OnPreDestroy();
        KivoUtils.DestroyObject(GameObject);
    }

    public void EnableCanvas(bool enable)
    {
        if (!IsAsChild && canvas != null) canvas.Enabled = enable;
    }

    /// <summary>The panel stays active, but is drawn and takes touches only while nobody hides it.</summary>
    public void Hide(Holder who, bool hides)
    {
        _hidden.Set(who, hides);
        EnableRender(!IsHidden);
    }

    public bool IsHiddenBy(Holder who) => _hidden.IsHeldBy(who);

    private protected virtual void EnableRender(bool enable)
    {
        if (IsAsChild)
        {
            ShowInsideOfMenu(enable);
            return;
        }
        TakeTouches(enable);
        NoteOtherLayers();
        PutOnLayer(enable ? InterfaceLayer : LayerUtils.Hide);
        if (enable) RestoreOtherLayers();
    }

    /// <summary>From now on, the panel is moved off the screen instead of being disabled, which is much cheaper for large panels.</summary>
    public void UseImpossiblePositionReplaceDisactive()
    {
        m_useImpossiblePositionReplaceDisactive = true;
        if (rectTransform != null) m_cachedPosition = rectTransform.AnchoredPosition3D;
    }

    public void EnableUIImpossiblePosition(bool enable)
    {
        if (!m_useImpossiblePositionReplaceDisactive || rectTransform == null) return;
        EnableCanvas(!enable);
        Enabled = !enable;
        TakeTouches(!enable);
        if (enable)
        {
            rectTransform.AnchoredPosition3D = ImpossiblePosition;
            return;
        }
        SetVisible();
        KivoUtils.SetActiveSelf(GameObject, true);
        rectTransform.AnchoredPosition3D = m_cachedPosition;
    }

    /// <summary>True if the panel is hidden by being off the screen.</summary>
    public bool IsImpossiblePosition() => rectTransform == null || rectTransform.AnchoredPosition3D == ImpossiblePosition;

    /// <summary>Shows or hides a child panel.</summary>
    private protected void ShowInsideOfMenu(bool shown)
    {
        if (!IsAsChild) return;
        var group = GameObject.GetOrAdd<CanvasGroup>();
        (group.Alpha, group.BlocksHits) = (shown ? 1 : 0, shown);
    }

    /// <summary>Puts an effect or a model on its layer, but not before the panel is shown.</summary>
    private void PutPartOnLayer(Transform part, int layer)
    {
        var waits = IsHiddenByLayer && part.IsChildOf(Transform);
        if (waits) _otherLayers.Add((part.GameObject, layer));
        KivoUtils.SetLayer(part, waits ? LayerUtils.Hide : layer, recursive: true);
    }

    private void NoteOtherLayers()
    {
        foreach (var part in GameObject.GetAllInChildren<Transform>(true))
        {
            var layer = part.GameObject.Layer;
            if (layer != InterfaceLayer && layer != LayerUtils.Hide) _otherLayers.Add((part.GameObject, layer));
        }
    }

    private void RestoreOtherLayers()
    {
        foreach (var (part, layer) in _otherLayers)
        {
            // An effect may have returned to its pool and be in use elsewhere.
            if (part != null && part.Transform.IsChildOf(Transform)) KivoUtils.SetLayer(part.Transform, layer, recursive: true);
        }
        _otherLayers.Clear();
    }

    private void SetInvisible()
    {
        if (!m_useImpossiblePositionReplaceDisactive && canvasGroup != null) canvasGroup.Alpha = 0;
    }

    private void SetVisible()
    {
        if (canvasGroup != null) canvasGroup.Alpha = 1;
    }
}
