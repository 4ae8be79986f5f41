namespace Mirad;

/// <summary>Removes registered tags such as [url=1] and [/url] from a text.</summary>
public sealed class ChatParseSymbol
{
    /// <summary>The shortest first.</summary>
    private readonly List<string> m_Symbols = [];

    public static ChatParseSymbol New() => new();

    public void AddSymbol(string? symbol)
    {
        if (string.IsNullOrEmpty(symbol)) return;
        m_Symbols.Add(symbol);
        m_Symbols.Sort((a, b) => a.Length - b.Length);
    }

    public string? StripSymbols(string? text)
    {
        if (text is null) return null;
        for (var start = text.IndexOf('['); start >= 0; start = text.IndexOf('[', start))
        {
            var end = start;
            if (ParseSymbol(text, ref end)) text = text.Remove(start, end - start);
            else start++;
        }
        return text;
    }

    /// <summary>True if a registered tag starts at the bracket; the index is then moved behind it.</summary>
    public bool ParseSymbol(string text, ref int index)
    {
        foreach (var symbol in m_Symbols)
        {
            var closingLength = symbol.Length + "[/]".Length;
            if (index + closingLength > text.Length) return false;
            var tag = text.AsSpan(index);
            // The closing tag's slash is not checked: any character is accepted in its place.
            if (tag[2..].StartsWith(symbol) && tag[closingLength - 1] == ']') index += closingLength;
            else if (tag[1..].StartsWith(symbol) && tag[1 + symbol.Length] == '=') index += TagLength(tag, 1 + symbol.Length);
            else continue;
            return true;
        }
        return false;
    }

    private static int TagLength(ReadOnlySpan<char> tag, int value) => tag[value..].IndexOf(']') is >= 0 and var end ? value + end + 1 : tag.Length;
}
