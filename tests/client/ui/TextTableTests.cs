/*
 * Checks how TextManager merges its text files: the first text of a key wins, and an empty,
 * unknown or null key's text comes out as an empty string. File builds the binary tables that the
 * test writes into a PanelWorld before the manager is created.
 */
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

[Collection("game")]
public sealed class TextTableTests
{
    [Fact]
    public void The_first_text_of_a_key_is_used_across_all_files()
    {
        using var world = new PanelWorld();
        world.Write("GenerateData/Text.bin", File([("greeting", "你好"), ("empty", "")], parts: 2));
        world.Write("GenerateData/Text1.bin", File([("greeting", "again"), ("second", "第二")]));
        TextManager.Create();
        var texts = TextManager.Instance;

        Assert.Equal(["你好", "第二", "", "", ""], new[] { "greeting", "second", "empty", "unknown", null }.Select(texts.GetStringByName));
    }

    private static byte[] File((string Key, string Text)[] texts, ushort parts = 0)
    {
        var writer = new DataWriter();
        // Only the first file starts with this count; zero leaves it out.
        if (parts > 0) writer.Write(parts);
        writer.Write((ushort)texts.Length);
        foreach (var (key, text) in texts)
        {
            writer.WideText(key);
            writer.WideText(text);
        }
        return writer.ToArray();
    }
}
