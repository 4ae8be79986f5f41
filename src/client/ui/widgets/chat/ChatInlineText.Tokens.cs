/*
 * Turns tokens such as [#0] in a message into visible words and records where the links and
 * emoticons are. The parameter lists must be set first, because most tokens hold only an index
 * into them. ReplaceTas finds the tokens and Append picks the method for the symbol, which adds
 * the words to the builder and an entry to activeHrefList or activeEmojiList. The entries first
 * hold character offsets in the builder, and ReplaceTas converts them when the text is complete.
 */
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Mirad;

// Replaces tokens by texts, links and emoticons. Invalid tokens are kept as plain text.
public sealed partial class ChatInlineText
{
    private enum LinkKind { Place = 1, Item = 2, ItemInstance = 3, Team = 4, Script = 5 }

    /// <summary>Messages have positions in hundredths of a metre.</summary>
    private const int PlaceUnits = 100;

    /// <summary>
    /// A token addresses a run of entries by the first one: [#4] reads the entries 4 to 7.
    /// </summary>
    private readonly List<long> m_param1List = [];
    private readonly List<string> m_param2List = [];

    /// <summary>Sets the numbers for the tokens of the next text.</summary>
    public void AddParam1(long[]? values)
    {
        m_param1List.Clear();
        m_param1List.AddRange(values ?? []);
    }

    /// <summary>Sets the strings for the tokens of the next text.</summary>
    public void AddParam2(string[]? values)
    {
        m_param2List.Clear();
        m_param2List.AddRange(values ?? []);
    }

    public void AddParam1(LuaTable? values) => AddParam1(ListIn(values, Convert.ToInt64));

    public void AddParam2(LuaTable? values) => AddParam2(ListIn(values, value => $"{value}"));

    /// <summary>
    /// An index outside the list is logged and gives 0, so a message with too few numbers still
    /// gets its link.
    /// </summary>
    public long GetParam1ByIndex(int index) => IsValidIndex(m_param1List, index, "Param1") ? m_param1List[index] : 0;

    public string GetParam2ByIndex(int index) => IsValidIndex(m_param2List, index, "Param2") ? m_param2List[index] : "";

    /// <summary>
    /// Text that is no int gives 0 without a log entry.
    /// </summary>
    public long GetParam1ByIndex(string index) => int.TryParse(index, out var number) ? GetParam1ByIndex(number) : 0;

    public string GetParam2ByIndex(string index) => int.TryParse(index, out var number) ? GetParam2ByIndex(number) : "";

    /// <summary>
    /// Lua counts from 1, so table[1] becomes entry 0 here. A missing table stays null, which
    /// empties the list.
    /// </summary>
    private static T[]? ListIn<T>(LuaTable? table, Func<object?, T> convert) =>
        table is null ? null : [.. Enumerable.Range(1, table.Count).Select(i => convert(table[i]))];

    private static bool IsValidIndex<T>(List<T> values, int index, string name)
    {
        if (index >= 0 && index < values.Count) return true;
        Log.Error($"获取{name}越界{values.Count}，{index}"); // "Index out of range"
        foreach (var value in values) Log.Error($"{value}");
        return false;
    }

    // Positions are only known once the whole text is, as it may contain gradient tags without a partner.
    private string ReplaceTas(string value)
    {
        // position is the end of the part already handled; the text between two tokens is copied
        // unchanged.
        var builder = new StringBuilder();
        var position = 0;
        foreach (Match token in Regex_Item().Matches(value))
        {
            builder.Append(value, position, token.Index - position);
            position = token.Index + token.Length;
            var symbol = token.Groups["symbol"].ValueSpan[0];
            // The parse fails for more digits than an int can hold, and such a token is copied as
            // it stands.
            if (!int.TryParse(token.Groups["index"].ValueSpan, out var index) || !Append(builder, symbol, index))
                builder.Append(token.ValueSpan);
        }
        var text = builder.Append(value, position, value.Length - position).ToString();
        // The offsets are converted in place, so both lists may only hold entries of this text, or
        // older ones would be converted twice.
        foreach (var emoji in activeEmojiList) emoji.offset = 4 * SplitGradientLength(text, emoji.offset);
        foreach (var link in activeHrefList)
        {
            link.startIndex = 4 * SplitGradientLength(text, link.startIndex);
            link.endIndex = 4 * SplitGradientLength(text, link.endIndex) - HrefRect.BottomCorners;
        }
        return text;
    }

    /// <summary>
    /// A method that returns false must not have added anything to the builder, since the caller
    /// then appends the token itself. The checks therefore come before the first append.
    /// </summary>
    private bool Append(StringBuilder builder, char symbol, int index) => symbol switch
    {
        '#' => AppendPlace(builder, LinkWith(LinkKind.Place, index, 4)),
        '$' => LuaCallCS.ExistItem(index) && AppendItem(builder, index),
        '%' => index < m_param1List.Count && AppendItemInstance(builder, LinkWith(LinkKind.ItemInstance, index, 4)),
        '~' => AppendLink(builder, LinkWith(LinkKind.Team, index, 3), LuaCallCS.String0("Divizezi_team53")),
        '!' => AppendScriptLink(builder, index),
        _ => AppendEmoji(builder, index),
    };

    private HrefRect LinkWith(LinkKind kind, int firstValue, int count)
    {
        // The readers of param1 count from 0, so they rely on GetHref handing out a link with
        // empty lists.
        var link = GetHref(kind);
        for (var i = 0; i < count; i++) link.param1.Add(GetParam1ByIndex(firstValue + i));
        return link;
    }

    private bool AppendPlace(StringBuilder builder, HrefRect link)
    {
        // The fourth number is only stored in the link. The division drops the fraction, so 12345
        // is shown as 123.
        var (map, x, y) = ((int)link.param1[0], link.param1[1], link.param1[2]);
        return AppendLink(builder, link, $"{LuaCallCS.MapsettingNameString(map)}<{x / PlaceUnits},{y / PlaceUnits}>");
    }

    private bool AppendItem(StringBuilder builder, int id)
    {
        var link = GetHref(LinkKind.Item);
        link.param1.Add(id);
        return AppendItemName(builder, link, id, LuaCallCS.GetItemPinzhi(id));
    }

    /// <summary>
    /// The second number is the item's id and the third its grade.
    /// </summary>
    private bool AppendItemInstance(StringBuilder builder, HrefRect link) => AppendItemName(builder, link, (int)link.param1[1], link.param1[2]);

    private bool AppendItemName(StringBuilder builder, HrefRect link, int id, long grade)
    {
        var scripts = LuaScriptManager.GetInstance();
        var words = scripts.CallPushOOS("CW.WPZ", grade, $"[{LuaCallCS.GetItemName(id)}]");
        // If the script returns no readable colour, the link keeps the one it has.
        if (scripts.CallPushWithArrays("CW.GetCharacterColor", grade) is [string colourText, ..] && Color.TryParse(colourText, out var colour))
            link.hrefLineColor = colour;
        return AppendLink(builder, link, words);
    }

    /// <summary>The link's values are a count and that many numbers. Negative numbers are indices into the list of strings.</summary>
    private bool AppendScriptLink(StringBuilder builder, int index)
    {
        // With the numbers 3, 7, -1, 9, the token [!0] puts 7 and 9 into param1 and string 1 into
        // param2.
        var link = GetHref(LinkKind.Script);
        // The count comes from another player's message, so it is limited to the length of the list.
        var count = Math.Min(GetParam1ByIndex(index), m_param1List.Count - index - 1);
        // An index past the end of the list makes the count negative, so the loop is skipped.
        for (var i = 1; i <= count; i++)
        {
            var value = GetParam1ByIndex(index + i);
            if (value >= 0) link.param1.Add(value);
            else link.param2.Add(GetParam2ByIndex((int)-value));
        }
        // The callback makes the words from the link, so its values must be complete by now.
        return AppendLink(builder, link, CallLinkStringCallBack(link));
    }

    private bool AppendLink(StringBuilder builder, HrefRect link, string words)
    {
        // The end is the offset just after the words. Both must be taken from the builder and not
        // from the message, as earlier tokens have changed the length.
        link.startIndex = builder.Length;
        link.endIndex = builder.Append(words).Length;
        activeHrefList.Add(link);
        return true;
    }

    private bool AppendEmoji(StringBuilder builder, int id)
    {
        // Checked before a pooled emoticon is fetched, so that none is taken for a token that
        // stays plain text.
        if (uiemojiPrefab == null || ChatEmojiData.Get(id) is null || UIEmotion.ReadUIEmo(id).imgs.Count == 0) return false;
        var emoji = GetEmojiRect(uiemojiPrefab);
        // Must precede the append, as it marks the start of the quad tag that reserves the space.
        emoji.offset = builder.Length;
        // A pooled emoticon that already shows this id has its sprites loaded.
        if (emoji.GetEmoji() != id) emoji.SetEmoji(id);
        var size = emoji.GetSizeDelta();
        // The invariant culture writes 24.5 with a point on every system; a decimal comma would
        // spoil the tag.
        builder.Append(CultureInfo.InvariantCulture, $"<quad size={size.x} width=1 height=1 />");
        // Only the first emoticon is measured, and only if the text up to it fits into one line.
        // With a Size of 20 and a height of 32 the line moves to -12; a height of 16 leaves it at
        // 0.
        if (activeEmojiList.Count == 0 && GetPreferredWidth(builder.ToString()) <= RectTransform.Rect.Width)
            firstLineCoordY = Math.Min(0, Size - size.y);
        // Added after the check above, which takes an empty list as the sign of the first
        // emoticon.
        activeEmojiList.Add(emoji);
        return true;
    }

    /// <summary>
    /// The index has no sign, so it can't be negative. The symbol &amp; has no case of its own in
    /// Append and ends in the default, the emoticons.
    /// </summary>
    [GeneratedRegex(@"\[(?<symbol>#|\$|%|&|~|!)(?<index>\d+)\]")]
    private static partial Regex Regex_Item();
}
