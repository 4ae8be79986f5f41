/*
 * Tests, sets and clears bits; callers must store the returned value.
 */
namespace Trevan;

public static class FlagUtils
{
    /// <summary>
    /// One shared bit is enough: 4 matches 6.
    /// </summary>
    public static bool TestFlag(int flags, int flag) => (flags & flag) != 0;
    public static int SetFlag(int flags, int flag) => flags | flag;
    public static int ClearFlag(int flags, int flag) => flags & ~flag;
}
