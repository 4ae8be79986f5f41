namespace Mirad;

/// <summary>A text in an effect. The template contains its key in the text table.</summary>
public sealed class UIVFXText : Text
{
    private bool loadText;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (!loadText) SetText();
    }

    public void SetText()
    {
        loadText = true;
        if (string.IsNullOrEmpty(Value)) return;
        var known = TextManager.Instance.GetStringByName(Value);
        if (known.Length > 0) Value = known;
    }
}
