using System.Text;
using Common;

namespace Mirad;

/// <summary>All texts by their keys. A text is decoded at the first access.</summary>
public sealed class TextManager : Singleton<TextManager>
{
    private const string DataFolder = "GenerateData/";
    private const string GameTexts = "Text";
    private const string OtherTexts = "ToGM";
    private const string LoadingTexts = "Texts/texts_loading.lang";

    private Dictionary<string, byte[]> m_dicTextBytesContents = [];
    private Dictionary<string, string> m_dicTextContents = [];
    private bool m_isCN;

    /// <summary>The texts that were decoded so far.</summary>
    public IReadOnlyDictionary<string, string> DicText => m_dicTextContents;

    public bool IsZH() => m_isCN;

    public override void Initialize()
    {
        Load();
        m_isCN = GameLocalVersion.Instance.CurLanguage == LanguageType.ZH_CN;
    }

    public override void Uninitialize()
    {
        m_dicTextContents.Clear();
        m_dicTextBytesContents.Clear();
    }

    public void Load() => Load(GameTexts);

    /// <summary>Switches between the two sets of texts.</summary>
    public void ChangeText()
    {
        Uninitialize();
        Load(m_isCN ? GameTexts : OtherTexts);
        m_isCN = !m_isCN;
    }

    /// <summary>Never null; empty for an unknown key.</summary>
    public string GetStringByName(string? key)
    {
        if (string.IsNullOrEmpty(key)) return "";
        if (m_dicTextContents.TryGetValue(key, out var text)) return text;
        if (!m_dicTextBytesContents.Remove(key, out var bytes)) return "";
        text = Encoding.UTF8.GetString(bytes);
        m_dicTextContents.Add(key, text);
        return text;
    }

    /// <summary>The characters that are rendered into the font's texture in advance.</summary>
    public string GetUsedText()
    {
        using var stream = FileUtilsExtend.OpenData(LoadingTexts, "");
        return stream == null ? "" : new StreamReader(stream, Encoding.UTF8).ReadToEnd();
    }

    private void Load(string set)
    {
        if (m_dicTextBytesContents.Count > 0) return;
        try
        {
            // Throws if a file is missing: with only half of the texts loaded, the error would go unnoticed.
            var first = ReadFile(set);
            var parts = new List<ConfigBinaryReader> { first };
            for (int i = 1, count = first.ReadUInt16(); i < count; i++) parts.Add(ReadFile(set + i));
            LoadConfig(parts);
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            Log.Error($"The texts of {DataFolder}{set}.bin cannot be read: {e.Message}");
        }
    }

    private static ConfigBinaryReader ReadFile(string name)
    {
        using var stream = FileUtilsExtend.OpenData(name + ".bin", DataFolder) ?? throw new FileNotFoundException($"there is no {name}.bin.");
        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return new ConfigBinaryReader(bytes);
    }

    /// <summary>The first of two texts with the same key is kept.</summary>
    private void LoadConfig(List<ConfigBinaryReader> parts)
    {
        m_dicTextContents = [];
        m_dicTextBytesContents = [];
        foreach (var reader in parts)
        {
            for (int count = reader.ReadUInt16(); count > 0; count--)
            {
                var key = reader.ReadString();
                if (reader.ReadBytes() is { } text) m_dicTextBytesContents.TryAdd(key, text);
            }
        }
    }
}
