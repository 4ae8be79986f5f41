namespace Mirad;

/// <summary>Rotates any object in a panel, and calls script functions when it is pressed and released.</summary>
public sealed class UITouchRotateForObject : ModelTurner
{
    private GameObject? m_character;
    private LuaFunction? m_pointerUpLuaf, m_pointerDownLuaf;

    protected override Transform? Model => m_character.OrNull()?.Transform;

    /// <param name="luaf">Called when the finger is lifted, also after a drag.</param>
    public void Set(GameObject? character, Transform? plane = null, LuaFunction? luaf = null, LuaFunction? downLuaf = null)
    {
        (m_character, m_pointerUpLuaf, m_pointerDownLuaf) = (character, luaf, downLuaf);
        Remember(plane);
    }

    public override void Clear()
    {
        base.Clear();
        m_character = null;
    }

    protected override void Press()
    {
        (m_isDown, m_isMoving) = (m_character != null || m_plane != null, false);
        m_pointerDownLuaf?.Tell();
    }

    protected override void Release()
    {
        var isClick = m_isDown && m_clickable;
        (m_isDown, m_isMoving) = (false, false);
        if (isClick) m_pointerUpLuaf?.Tell();
    }

    protected override void Turn(float degrees) => Model.OrNull()?.Rotate(Vector3.Up * degrees);
}
