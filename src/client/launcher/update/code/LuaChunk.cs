namespace Tamsik.Update.Trans;

/// <summary>Compiled scripts are made for programs whose sizes take eight bytes. One whose sizes take four needs them rewritten.</summary>
public static class LuaChunk
{
    private const int SizeWidthAt = 13, SourceNameLengthAt = 34;
    private const int NarrowWidth = 4;
    private const byte LongText = 0x14, LongLength = 0xFF;

    /// <summary>The tag, the mark and eight bytes of length.</summary>
    private const int TextHead = 10;

    /// <summary>Rewrites a script in its place, where this program needs that.</summary>
    public static void dealLuaFile(string luaFileName)
    {
        if (Environment.Is64BitProcess)
            return;
        File.WriteAllBytes(luaFileName + ".temp", LuaByteDeal(File.ReadAllBytes(luaFileName)));
        File.Move(luaFileName + ".temp", luaFileName, true);
    }

    /// <summary>The narrow form. Scripts that are text, or narrow already, stay as they are.</summary>
    public static byte[] LuaByteDeal(byte[] chunk)
    {
        if (chunk.Length <= SourceNameLengthAt || !chunk.AsSpan().StartsWith("\eLua"u8) || chunk[SizeWidthAt] == NarrowWidth)
            return chunk;
        var narrow = new List<byte>(chunk.Length);
        var written = 0;
        for (var at = chunk[SourceNameLengthAt] + SizeWidthAt; at + TextHead <= chunk.Length; at++)
        {
            if (chunk.AsSpan(at, TextHead) is not [LongText, LongLength, _, _, _, _, 0, 0, 0, 0])
                continue;
            narrow.AddRange(chunk.AsSpan(written..(at + TextHead - NarrowWidth)));
            written = at += TextHead;
        }
        narrow.AddRange(chunk.AsSpan(written));
        narrow[SizeWidthAt] = NarrowWidth;
        return [.. narrow];
    }
}
