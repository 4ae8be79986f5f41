/*
 * Checks that a compiled script with 8-byte sizes comes out with 4-byte ones, that converting the
 * result again changes nothing, and that plain source passes untouched.
 */
using Tamsik.Update.Trans;
using Xunit;

namespace Mirad.Tests;

public sealed class LuaChunkTests
{
    [Fact]
    public void Compiled_scripts_are_converted_to_32_bit_sizes_once()
    {
        // A length field is two bytes plus width - 2 zeros, so it fills exactly width bytes.
        byte[] Chunk(byte width) =>
        [
            .. "\eLua"u8, .. new byte[9], width, .. new byte[20], 1, .. new byte[12],
            0x14, 0xFF, 44, 1, .. new byte[width - 2], .. "a text"u8, 0x14, 0xFF, 0, 2, .. new byte[width - 2], .. "another"u8,
        ];
        Assert.Equal(Chunk(4), TransResource.LuaByteDeal(Chunk(8)));
        Assert.Equal(Chunk(4), TransResource.LuaByteDeal(Chunk(4)));
        var source = "return 'a script that was never compiled stays as it is'"u8.ToArray();
        Assert.Equal(source, TransResource.LuaByteDeal(source));
    }
}
