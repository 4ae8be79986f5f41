namespace Mirad;

/// <summary>An invisible area over a model in a panel. Dragging on it rotates the model and its platform.</summary>
public abstract class ModelTurner : Image, IPointerDown, IPointerUp, IDrag
{
    private Quaternion m_defaultPlaneDir;
    private PointerEvent? _finger;

    protected Quaternion m_defaultCharacterDir;
    protected Transform? m_plane;
    protected bool m_isDown, m_isMoving;
    protected bool m_clickable = true;

    /// <summary>True if the press has become a drag.</summary>
    [NotData] public bool IsMoving { get => m_isMoving; set => m_isMoving = value; }

    protected abstract Transform? Model { get; }

    /// <summary>Enables or disables taps.</summary>
    public void SetEnableClick(bool clickable) => m_clickable = clickable;

    public void DoClick()
    {
        Press();
        Release();
    }

    /// <summary>Resets the model and its platform to their original rotation.</summary>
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

    public void OnPointerDown(PointerEvent e)
    {
        if (_finger is { Dragging: true }) return;
        _finger = e;
        Press();
    }

    public void OnPointerUp(PointerEvent e)
    {
        if (e != _finger) return;
        _finger = null;
        Release();
    }

    public void OnDrag(PointerEvent e)
    {
        if (e != _finger || !m_isDown) return;
        m_isMoving = true;
        var degrees = -e.Delta.x / (Canvas?.ScaleFactor ?? 1);
        if (m_plane != null) m_plane.Rotate(Vector3.Up * degrees);
        Turn(degrees);
    }

    protected abstract void Press();

    protected abstract void Release();

    /// <param name="degrees">One degree per unit of the canvas that the finger has moved.</param>
    protected abstract void Turn(float degrees);

    /// <summary>Sets the platform, and stores its rotation and that of the model.</summary>
    protected void Remember(Transform? plane)
    {
        m_plane = plane;
        if (plane != null) m_defaultPlaneDir = plane.Rotation;
        if (Model != null) m_defaultCharacterDir = Model.Rotation;
    }

    protected override void FillMesh(CanvasMesh mesh) { }
}
