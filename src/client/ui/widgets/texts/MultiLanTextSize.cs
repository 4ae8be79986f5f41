namespace Mirad;

/// <summary>Adjusts a text's size to the language, because words are longer in some.</summary>
public sealed class MultiLanTextSize : Behaviour
{
    public List<LanSize>? lanSizes;

    static MultiLanTextSize() => TemplateValues.Add(LanSize.Parse);

    protected override void OnCreated()
    {
        if (lanSizes == null || Get<Text>() is not { } text) return;
        var index = lanSizes.FindIndex(row => row.lan == GameLocalVersion.Instance.CurLanguage);
        if (index < 0) return;
        var row = lanSizes[index];
        text.Size = row.fontSize + (row.sizeType == LanSize.LanSizeType.Add ? text.Size : 0);
        text.LineSpacing = row.lineSpace + (row.lineType == LanSize.LanSizeType.Add ? text.LineSpacing : 0);
        // A copy of this label already has its size.
        lanSizes = null;
    }
}
