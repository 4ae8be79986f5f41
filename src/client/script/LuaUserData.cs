namespace Mirad;

/// <summary>A userdata of a native Lua library; the game can only pass it back.</summary>
public sealed class LuaUserData : LuaBase
{
    internal LuaUserData(int reference, Lua interpreter) : base(reference, interpreter) { }
}
