/*
 * Animates one text and its picture at a character for the battle tip panel. The panel calls Write
 * once, then Update each frame until it returns false, and finally Destroy, which releases the
 * texture. A single clock, m_time, covers the wait and then drives position, size and opacity.
 */
using Common;
using VeRazov;

namespace Mirad;

/// <summary>A text with a picture that rises from a character.</summary>
/// <param name="wait">Seconds until it is shown.</param>
internal sealed class BuffItem(GameObject item, ulong m_code, float wait)
{
    public const float m_deleteTime = 1;

    private readonly RectTransform m_transform = (RectTransform)item.Transform;
    private readonly Text m_icon = item.Get<Text>()!;
    private readonly RawImage m_iconImage = item.Transform.At<RawImage>("Image");
    /// <summary>
    /// Negative while waiting: with a wait of 0.5 the text appears after half a second and ends
    /// after 1.5.
    /// </summary>
    private float m_time = -wait;
    private Vector3 m_curvePos;
    private Color m_iconColor = Color.White;

    public void Write(string text, string? png)
    {
        m_icon.Value = text;
        // Enabled also records that a texture was requested, and Destroy relies on it to decide
        // whether to unload one.
        m_iconImage.Enabled = !string.IsNullOrEmpty(png);
        if (!m_iconImage.Enabled) return;
        TextureLoader.SetTexture(m_iconImage, "Textures/png/bufficon/" + png);
        m_iconImage.SetNativeSize();
    }

    /// <summary>False at its end.</summary>
    public bool Update(float dt)
    {
        m_time += dt;
        if (m_time >= 0) UpdatePos();
        return m_time < m_deleteTime;
    }

    public void Destroy()
    {
        if (m_iconImage.Enabled) TextureLoader.UnloadTexture(m_iconImage.Picture);
        EngineObject.DestroyNow(item);
    }

    private void UpdatePos()
    {
        if (!item.ActiveSelf) item.SetActive(true);
        var size = 1f;
        // Unless there are exactly four curves, the text keeps its normal size, full opacity and
        // no offset.
        if (GameConfigManager.Instance.m_BuffIconCurve is [var right, var up, var growth, var fade])
        {
            m_curvePos = new Vector3(right.Evaluate(m_time), up.Evaluate(m_time), 0);
            (size, m_iconColor.a) = (growth.Evaluate(m_time), fade.Evaluate(m_time));
        }
        // If the character has died or left, the text stays at its last position.
        if (GameSceneManager.Instance.FindEntity(m_code) is Character character && !character.IsDead())
        {
            // The curve's offset is added after the conversion to HUD coordinates, so the
            // full-screen factor scales it as well.
            var at = KivoUtils.WorldToHUDPoint(character.position + Vector3.Up * (character.LogicBodyHeight / 2)) + m_curvePos;
            m_transform.AnchoredPosition3D = UIManager.Instance.IsFullScreen ? at * UIManager.Instance.ScreenAdjustor : at;
        }
        m_transform.LocalScale = Vector3.One * size;
        m_icon.Tint = m_iconImage.Tint = m_iconColor;
    }
}
