namespace Mirad.Engine;

/// <summary>Shader keywords as bits, so that a set of them is one number.</summary>
internal static class Keywords
{
    private const int MaxKeywords = 128;
    private static readonly Dictionary<string, int> _bits = [];
    private static readonly List<string> _names = [];

    public static UInt128 Global { get; set; }

    public static int Count => _names.Count;

    public static string Name(int bit) => _names[bit];

    /// <summary>0 for keywords beyond the first 128, which have no effect.</summary>
    public static UInt128 Bit(string keyword)
    {
        if (_bits.TryGetValue(keyword, out var bit)) return bit < 0 ? 0 : UInt128.One << bit;
        if (_names.Count == MaxKeywords)
        {
            Log.Warning($"Shader keyword {keyword} is ignored: only {MaxKeywords} are supported.");
            _bits.Add(keyword, -1);
            return 0;
        }
        _bits.Add(keyword, _names.Count);
        _names.Add(keyword);
        return UInt128.One << (_names.Count - 1);
    }

    public static UInt128 Bits(params ReadOnlySpan<string> keywords)
    {
        var bits = UInt128.Zero;
        foreach (var keyword in keywords) bits |= Bit(keyword);
        return bits;
    }
}
