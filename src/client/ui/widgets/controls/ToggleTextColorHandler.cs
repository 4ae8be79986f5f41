namespace Mirad;

/// <summary>Colours the label of a toggle by its state.</summary>
public sealed class ToggleTextColorHandler : Behaviour
{
    public Color toggleOn = Color.White;
    public Color toggleOff = Color.White;
    private Text? m_text;

    public Text? text => m_text != null ? m_text : m_text = Get<Text>();

    public void OnValueChanged(bool isOn)
    {
        if (text != null) text.Color = isOn ? toggleOn : toggleOff;
    }
}
