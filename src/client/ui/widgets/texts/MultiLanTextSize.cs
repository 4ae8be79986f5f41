namespace Mirad;

/// <summary>How a text changes in one language.</summary>
public record struct LanSize
{
    public enum LanSizeType { Add, Set }

    public LanguageType lan;
    public LanSizeType sizeType;
    public int fontSize;
    public LanSizeType lineType;
    public float lineSpace;
}

/// <summary>Adjusts a text's size to the language, because words are longer in some.</summary>
public sealed class MultiLanTextSize : Behaviour
{
    public List<LanSize>? lanSizes;

    protected override void OnCreated()
    {
        if (lanSizes == null || Get<Text>() is not { } text) return;
        var index = lanSizes.FindIndex(row => row.lan == GameLocalVersion.Instance.CurLanguage);
        if (index < 0) return;
        var row = lanSizes[index];
        text.Size = row.fontSize + (row.sizeType == LanSize.LanSizeType.Add ? text.Size : 0);
        text.LineSpacing = row.lineSpace + (row.lineType == LanSize.LanSizeType.Add ? text.LineSpacing : 0);
    }
}
