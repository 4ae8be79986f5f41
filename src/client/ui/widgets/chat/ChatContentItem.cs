/*
 * Ties a reusable row to the index of the message it shows. Setting ContenIndex calls the load
 * function at once, so the functions have to be set before it. Clear calls the clear function and
 * then forgets the index.
 */
namespace Mirad;

/// <summary>A message of a <see cref="ChatLoopScroll"/>. Scripts fill it and set its height; its position is that of its upper edge.</summary>
public sealed class ChatContentItem : ScriptRow
{
    private const int Nothing = -1;

    private int m_contentIndex = Nothing;
    private LuaFunction? loadItemFunction, clearItemFunction;

    public RectTransform rect => (RectTransform)Transform;

    public float ItemWidth => rect.SizeDelta.x;

    public float ItemHeigh => rect.SizeDelta.y;

    /// <summary>Setting another index fills the item again.</summary>
    [NotData]
    public int ContenIndex
    {
        get => m_contentIndex;
        set
        {
            // A message that changed under the same index therefore needs RefreshImmediate.
            if (value == m_contentIndex) return;
            EventSystem.ForgetClicks(Transform);
            // Stored before the call, which passes the field to the script.
            m_contentIndex = value;
            CallLoadItem();
        }
    }

    internal float Top => GetPositon().y;

    /// <summary>
    /// The y axis points up: a top of -100 and a height of 40 give -140.
    /// </summary>
    internal float Bottom => Top - ItemHeigh;

    public static ChatContentItem CreateItemInstance(Transform template) => Clone(template.GameObject).GetOrAdd<ChatContentItem>();

    public Vector2 GetPositon() => rect.AnchoredPosition;

    public void SetPosition(Vector2 v) => rect.AnchoredPosition = v;

    public void SetDragPosition(Vector2 v) => rect.AnchoredPosition += v;

    public void SetLoadFunction(LuaFunction? function) => loadItemFunction = function;

    public void SetClearFunction(LuaFunction? function) => clearItemFunction = function;

    public void RefreshImmediate() => CallLoadItem();

    public void Clear()
    {
        // Comes before the reset, so that the script still gets the index of the message it
        // clears.
        CallClearItem();
        // Without this, assigning the same index again would not fill the item.
        m_contentIndex = Nothing;
    }

    public void CallLoadItem() => Fill(loadItemFunction, rect, m_contentIndex);

    public void CallClearItem() => clearItemFunction?.Tell(rect, m_contentIndex);
}
