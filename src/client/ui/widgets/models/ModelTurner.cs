namespace Mirad;

/// <summary>An unseen area over a model in a panel. A finger that drags over it turns the model, and what that stands on.</summary>
public abstract class ModelTurner : Image, IPointerDown, IPointerUp, IDrag
{
    private Quaternion m_defaultPlaneDir;

    protected Quaternion m_defaultCharacterDir;
    protected Transform? m_plane;
    protected bool m_isDown, m_isMoving;
    protected bool m_clickable = true;

    /// <summary>The press has become a drag.</summary>
    [NotData] public bool IsMoving { get => m_isMoving; set => m_isMoving = value; }

    protected abstract Transform? Model { get; }

    /// <summary>Off, it takes no taps.</summary>
    public void SetEnableClick(bool clickable) => m_clickable = clickable;

    public void DoClick()
    {
        Press();
        Release();
    }

    /// <summary>Turns the model and its stage back to how they stood at first.</summary>
    public virtual void ResetC()
    {
        if (Model != null) Model.Rotation = m_defaultCharacterDir;
        if (m_plane != null) m_plane.Rotation = m_defaultPlaneDir;
    }

    public virtual void Clear()
    {
        ResetC();
        m_plane = null;
    }

    public void OnPointerDown(PointerEvent e) => Press();

    public void OnPointerUp(PointerEvent e) => Release();

    public void OnDrag(PointerEvent e)
    {
        if (!m_isDown) return;
        m_isMoving = true;
        if (m_plane != null) m_plane.Rotate(Vector3.Up * -e.Delta.x);
        Turn(-e.Delta.x);
    }

    protected abstract void Press();

    protected abstract void Release();

    /// <param name="degrees">One for each pixel of the drag.</param>
    protected abstract void Turn(float degrees);

    /// <summary>Takes a stage, and notes how it and the model stand.</summary>
    protected void Remember(Transform? plane)
    {
        m_plane = plane;
        if (plane != null) m_defaultPlaneDir = plane.Rotation;
        if (Model != null) m_defaultCharacterDir = Model.Rotation;
    }

    protected override void FillMesh(CanvasMesh mesh) { }
}
