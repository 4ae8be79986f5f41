/*
 * Holds a string that the player edits through a caret and an anchor, and shows it in a label with
 * the composed text mixed in. Selecting or pressing the field begins typing; deselecting,
 * disabling or, in kinds other than Lines, a return ends it. While typing, the update of the
 * selected control turns keys into edits that all pass through Replace, which filters the letters
 * and raises Changed. Show then derives the label, the hint and the caret marks from the value.
 * For single lines it also picks the visible part, whose start must be added to or subtracted from
 * caret positions that refer to the label.
 */
using System.Text;

namespace Mirad.Engine;

public enum InputKind
{
    /// <summary>A single line.</summary>
    Line = 0,

    /// <summary>Digits only.</summary>
    Number = 1,

    /// <summary>Shown as dots.</summary>
    Password = 2,

    /// <summary>Return starts a new line instead of ending the input.</summary>
    Lines = 3,
}

/// <summary>Text input, also for composed Chinese.</summary>
public class InputField : Selectable, IPointerClick, IUpdateSelected, IDrag
{
    /// <summary>
    /// Scratch buffer of Replace, cleared at the start of each edit.
    /// </summary>
    private readonly StringBuilder _edited = new();
    private string _value = "";
    private Text? _label;
    private Graphic? _placeholder;
    private InputMarks? _marks;
    private bool _typing;
    /// <summary>
    /// Index in the shown text of the label's first character. With 3, the label's character 2 is
    /// character 5 of the text.
    /// </summary>
    private int _firstShown;

    /// <summary>Raised after every change, by the player or by code.</summary>
    public UiEvent<string> Changed { get; } = new();

    /// <summary>Raised when the input ends: after return, or after a tap somewhere else.</summary>
    public UiEvent<string> Ended { get; } = new();

    public InputKind Accepts { get; set; }

    /// <summary>0 means no limit.</summary>
    public int MostCharacters { get; set; }

    /// <summary>Shows the typed text. Defaults to the child "Text".</summary>
    public Text? Label
    {
        get => _label;
        set
        {
            _label = value;
            Show();
        }
    }

    /// <summary>Visible while the field is empty. Defaults to the child "Hint".</summary>
    public Graphic? Placeholder
    {
        get => _placeholder;
        set
        {
            _placeholder = value;
            Show();
        }
    }

    /// <summary>
    /// Setting it treats null as empty, cuts the text to the limit and drops the selection, since
    /// the old anchor may lie beyond the new end. The label and caret are up to date before
    /// listeners run, and an equal value raises nothing.
    /// </summary>
    public string Value
    {
        get => _value;
        set
        {
            value ??= "";
            if (MostCharacters > 0 && value.Length > MostCharacters) value = value[..MostCharacters];
            if (_value == value) return;
            _value = value;
            Caret = Anchor = Math.Min(Caret, value.Length);
            Show();
            Changed.Invoke(value);
        }
    }

    /// <summary>The index of the character after the caret.</summary>
    [NotData]
    public int Caret { get; set; }

    /// <summary>The other end of the selection; equal to the caret if nothing is selected.</summary>
    [NotData]
    public int Anchor { get; set; }

    /// <summary>
    /// Text still being composed, which is not part of the value yet. Empty unless this field is
    /// typing, so that it doesn't show what is composed for another one.
    /// </summary>
    private string Composition => _typing ? Input.Composition : "";

    /// <summary>Starts typing, as a tap does.</summary>
    public void Activate()
    {
        SelectAndBegin();
        Show();
    }

    public override void OnSelect() => Begin();

    public override void OnDeselect() => End();

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        SelectAndBegin(); // The press may come from a control in front of the field.
        // Must follow the line above, because beginning to type puts the caret at the end.
        Caret = Anchor = CaretAt(e);
        Show();
    }

    /// <summary>Keeps the click from what lies behind the field.</summary>
    public void OnPointerClick(PointerEvent e) { }

    public void OnDrag(PointerEvent e)
    {
        // The anchor stays where the press put it, so dragging spans a selection.
        Caret = CaretAt(e);
        Show();
    }

    public void OnUpdateSelected()
    {
        if (!_typing) return;
        var control = Input.Key(KeyCode.LeftControl) || Input.Key(KeyCode.RightControl);
        var shift = Input.Key(KeyCode.LeftShift) || Input.Key(KeyCode.RightShift);
        if (Input.KeyDownWithControl(KeyCode.A)) (Anchor, Caret) = (0, _value.Length);
        var cuts = Input.KeyDownWithControl(KeyCode.X);
        // A password must not reach the clipboard, so copying and cutting skip it.
        if ((cuts || Input.KeyDownWithControl(KeyCode.C)) && Anchor != Caret && Accepts != InputKind.Password)
        {
            Hardware.Current.Window.Clipboard = _value[Math.Min(Anchor, Caret)..Math.Max(Anchor, Caret)];
            if (cuts) Replace("");
        }
        if (Input.KeyDownWithControl(KeyCode.V)) Replace(Hardware.Current.Window.Clipboard);
        if (Input.KeyTyped(KeyCode.LeftArrow)) MoveCaret(Math.Max(0, Caret - 1), shift);
        if (Input.KeyTyped(KeyCode.RightArrow)) MoveCaret(Math.Min(_value.Length, Caret + 1), shift);
        if (Input.KeyDown(KeyCode.Home)) MoveCaret(0, shift);
        if (Input.KeyDown(KeyCode.End)) MoveCaret(_value.Length, shift);
        if (Input.KeyTyped(KeyCode.Delete))
        {
            // Without a selection, the next character is selected first and then removed. At the
            // end of the text nothing gets selected, and the value stays as it is.
            if (Anchor == Caret) Caret = Math.Min(_value.Length, Caret + 1);
            Replace("");
        }
        // Letters pressed together with control are shortcuts and must not be typed as well.
        if (!control)
        {
            foreach (var letter in Input.TypedText) Type(letter);
        }
        // Needed even without a key, since the composed text can change on its own.
        Show();
    }

    protected override void OnCreated()
    {
        // Only fills in what code hasn't set before. The field is written directly, as OnEnabled
        // shows the text anyway.
        if (_label == null && Transform.Find("Text") is { } text) _label = text.Get<Text>();
        if (_placeholder == null && Transform.Find("Hint") is { } hint) _placeholder = hint.Get<Graphic>();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Show();
    }

    protected override void OnDisabled()
    {
        // A field that is disabled while typing still stops the window's text input and raises
        // Ended.
        End();
        base.OnDisabled();
    }

    private void SelectAndBegin()
    {
        if (EventSystem.Current is { } system) system.Select(GameObject);
        Begin();
    }

    // Doesn't show the caret yet, since that could scroll the text away from the finger that is about to set it.
    private void Begin()
    {
        // Callers may call this repeatedly: a field that is already typing keeps its caret.
        if (_typing || !IsActiveAndEnabled || !IsInteractable) return;
        _typing = true;
        Caret = Anchor = _value.Length;
        Span<Vector3> corners = stackalloc Vector3[4];
        ((RectTransform)Transform).GetWorldCorners(corners);
        if (Canvas.Above(Transform)?.ViewCamera is { } camera && camera != null)
        {
            Vector2 low = camera.WorldToScreen(corners[0]), high = camera.WorldToScreen(corners[2]);
            Hardware.Current.Window.StartTyping(Rect.FromEdges(low.x, low.y, high.x, high.y));
        }
    }

    private void End()
    {
        if (!_typing) return;
        // Cleared before Show, which then leaves out the composed text and turns off the marks.
        _typing = false;
        Hardware.Current.Window.StopTyping();
        Show();
        Ended.Invoke(_value);
    }

    private void Type(char letter)
    {
        switch (letter)
        {
            case '\b':
                // Backspace selects the character before the caret; an existing selection is
                // removed as it is.
                if (Anchor == Caret) Caret = Math.Max(0, Caret - 1);
                Replace("");
                break;
            case '\n' or '\r' when Accepts != InputKind.Lines:
                End();
                break;
            default:
                Replace(letter.ToString());
                break;
        }
    }

    /// <summary>Replaces the selection.</summary>
    private void Replace(string text)
    {
        int from = Math.Min(Anchor, Caret), to = Math.Max(Anchor, Caret);
        // Half of a surrogate pair would show as a box.
        if (from > 0 && from < _value.Length && char.IsLowSurrogate(_value[from])) from--;
        if (to < _value.Length && to > from && char.IsLowSurrogate(_value[to])) to++;
        // Counts the selection as free: with a limit of 5, a full text and 2 selected characters,
        // 5 - (5 - 2) = 2 letters fit. Letters beyond that are dropped.
        var room = MostCharacters > 0 ? MostCharacters - (_value.Length - (to - from)) : int.MaxValue;
        _edited.Clear().Append(_value, 0, from);
        foreach (var letter in text)
        {
            if (room > 0 && IsAllowed(letter))
            {
                _edited.Append(letter);
                room--;
            }
        }
        var caret = _edited.Length;
        _edited.Append(_value, to, _value.Length - to);
        var value = _edited.ToString();
        // Set before the comparison, so that replacing a selection with the same text still
        // collapses it, and before Changed, so that listeners see a caret that fits the value.
        Caret = Anchor = caret;
        if (value == _value) return;
        _value = value;
        Changed.Invoke(value);
    }

    /// <summary>
    /// Applies to pasted text too: pasting two lines into a single-line field joins them, as line
    /// breaks are control characters.
    /// </summary>
    private bool IsAllowed(char letter) => Accepts switch
    {
        InputKind.Number => char.IsAsciiDigit(letter),
        InputKind.Lines => letter == '\n' || !char.IsControl(letter),
        _ => !char.IsControl(letter),
    };

    private void MoveCaret(int index, bool keepsAnchor)
    {
        Caret = index;
        if (!keepsAnchor) Anchor = index;
    }

    private void Show()
    {
        if (_placeholder != null) _placeholder.Enabled = _value.Length == 0 && Composition.Length == 0;
        if (_label == null) return;
        _label.Markup = false;
        var shown = Accepts == InputKind.Password ? new string('•', _value.Length) : _value;
        // Inserted only into the shown text. The caret passed on below lies behind it, so that the
        // end of the composition stays visible.
        if (Composition.Length > 0) shown = shown.Insert(Caret, Composition);
        if (Accepts != InputKind.Lines) shown = TrimToWidth(shown, Caret + Composition.Length);
        _label.Value = shown;
        if (_typing && _marks == null) _marks = InputMarks.Under(_label);
        if (_marks != null) _marks.Set(_label, _typing, Anchor - _firstShown, Caret - _firstShown, Composition.Length);
    }

    /// <summary>The part of a long line around the caret.</summary>
    private string TrimToWidth(string text, int caret)
    {
        var label = _label!;
        label.Horizontal = HorizontalOverflow.Overflow;
        var settings = label.SettingsFor(Vector2.Zero);
        var width = label.RectTransform.Rect.Width * settings.PixelsPerUnit;
        if (!_typing) _firstShown = 0;
        // The start moves only if the caret leaves the visible part. If 4 letters fit and the
        // caret is at 7 of 10, the start goes from 0 to 3 and characters 3 to 6 are shown; moving
        // the caret back to 5 changes nothing, while 2 moves the start to 2.
        _firstShown = Math.Min(_firstShown, caret);
        while (_firstShown < caret && Text.Generator.PreferredWidth(text[_firstShown..caret], settings) > width)
            _firstShown++;
        var end = text.Length;
        while (end > caret && Text.Generator.PreferredWidth(text[_firstShown..end], settings) > width) end--;
        return text[_firstShown..end];
    }

    private int CaretAt(PointerEvent e)
    {
        if (_label == null || _label.Canvas is not { } canvas) return _value.Length;
        // The generator is shared and may hold another text's layout, so the label's text is laid
        // out again before the query.
        Text.Generator.Generate(_label.Value, _label.SettingsFor(_label.RectTransform.Rect.Size));
        var point = canvas.ScreenToLocal(e.Position, _label.RectTransform) * _label.PixelsPerUnit;
        // The limit matters while composing, when the label can hold more characters than the
        // value.
        return Math.Min(_value.Length, _firstShown + Text.Generator.CaretAt(point));
    }
}
