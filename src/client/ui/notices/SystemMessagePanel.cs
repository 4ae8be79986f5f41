/*
 * Keeps messages in a queue and moves only the first across the strip. Each frame OnFrame calls
 * Step on it, which does the work of one state: make the text object, move it left, or destroy it.
 * When Step returns false the message is dequeued, and the next one starts on a later frame. A
 * message that is still waiting has no text object.
 */
using Common;

namespace Mirad;

/// <summary>Scrolls coloured lines from right to left, one after the other.</summary>
public sealed class SystemMessagePanel : UIScene
{
    [Child("Image")] private readonly RectTransform m_obj = null!;

    private readonly Queue<SystemMessagePanelList> m_vlist = [];

    /// <summary>
    /// Step goes from one state to the next with ++, so the order of the members matters.
    /// </summary>
    private enum SystemMessagePanelListState
    {
        SystemMessagePanelListState_Init,
        SystemMessagePanelListState_Move,
        SystemMessagePanelListState_Remove,
    }

    public void ShowSystemMessage(string str, Color color) => m_vlist.Enqueue(new(str, color, m_obj));

    protected override void OnFrame()
    {
        if (m_vlist.TryPeek(out var message) && !message.Step()) m_vlist.Dequeue();
    }

    /// <summary>A message, clipped by the strip.</summary>
    private sealed class SystemMessagePanelList(string text, Color color, RectTransform strip)
    {
        private const float _MoveSpeed = 200;
        private const float Gap = 100;
        private const int TextSize = 24;

        private SystemMessagePanelListState _eSystemMessagePanelListState;
        private Text _TextCom = null!;

        /// <summary>False when the message has left the strip.</summary>
        public bool Step()
        {
            switch (_eSystemMessagePanelListState)
            {
                case SystemMessagePanelListState.SystemMessagePanelListState_Init:
                    MakeLine();
                    _eSystemMessagePanelListState++;
                    return true;
                case SystemMessagePanelListState.SystemMessagePanelListState_Move:
                    var line = _TextCom.RectTransform;
                    line.AnchoredPosition += Vector2.Left * (_MoveSpeed * Clock.Delta);
                    // The pivot is at the left, so x plus the text's width is its right end. In a
                    // strip 600 wide, a text of 300 goes from 600 to just past -400, which takes
                    // about 5 seconds.
                    if (line.AnchoredPosition.x + _TextCom.PreferredWidth + Gap < 0) _eSystemMessagePanelListState++;
                    return true;
                default:
                    KivoUtils.DestroyObject(_TextCom.GameObject);
                    return false;
            }
        }

        private void MakeLine()
        {
            _TextCom = KivoUtils.AddChild(strip.GameObject, new GameObject("Line"))!.Add<Text>();
            (_TextCom.Value, _TextCom.Color, _TextCom.Size) = (text, color, TextSize);
            (_TextCom.Anchor, _TextCom.Horizontal, _TextCom.TakesHits) = (TextAnchor.MiddleLeft, HorizontalOverflow.Overflow, false);
            var line = _TextCom.RectTransform;
            line.Pivot = line.AnchorMin = line.AnchorMax = Vector2.Zero;
            // The box is only as wide as the strip, so a longer text relies on the overflow set
            // above.
            line.SizeDelta = strip.Rect.Size;
            line.AnchoredPosition = new(strip.Rect.Width, 0);
        }
    }
}
