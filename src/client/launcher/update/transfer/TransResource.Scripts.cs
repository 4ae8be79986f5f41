namespace Tamsik.Update.Trans;

// Compiled scripts are made for programs whose sizes take eight bytes. One whose sizes take four needs them rewritten.
public abstract partial class TransResource
{
    private const int SizeWidthAt = 13, SourceNameLengthAt = 34;
    private const int NarrowWidth = 4;
    private const byte LongText = 0x14, LongLength = 0xFF;

    /// <summary>The tag, the mark and eight bytes of length.</summary>
    private const int TextHead = 10;

    /// <summary>Moves a script to its place, in the form that this program loads.</summary>
    public static void CopyLuaFile(string sourceFileName, string destFileName)
    {
        dealLuaFile(sourceFileName);
        File.Move(sourceFileName, destFileName, true);
    }

    /// <summary>Rewrites a script in its place, where this program needs that.</summary>
    public static void dealLuaFile(string luaFileName)
    {
        if (Environment.Is64BitProcess) return;
        File.WriteAllBytes(luaFileName + ".temp", LuaByteDeal(File.ReadAllBytes(luaFileName)));
        File.Move(luaFileName + ".temp", luaFileName, true);
    }

    /// <summary>The narrow form. Scripts that are text, or narrow already, stay as they are.</summary>
    public static byte[] LuaByteDeal(byte[] fileByte)
    {
        if (fileByte.Length <= SourceNameLengthAt || !fileByte.AsSpan().StartsWith("\eLua"u8) || fileByte[SizeWidthAt] == NarrowWidth)
            return fileByte;
        var narrow = new List<byte>(fileByte.Length);
        var written = 0;
        for (var at = fileByte[SourceNameLengthAt] + SizeWidthAt; at + TextHead <= fileByte.Length; at++)
        {
            if (fileByte.AsSpan(at, TextHead) is not [LongText, LongLength, _, _, _, _, 0, 0, 0, 0]) continue;
            narrow.AddRange(fileByte.AsSpan(written..(at + TextHead - NarrowWidth)));
            written = at += TextHead;
        }
        narrow.AddRange(fileByte.AsSpan(written));
        narrow[SizeWidthAt] = NarrowWidth;
        return [.. narrow];
    }
}
