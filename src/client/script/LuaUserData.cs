namespace Mirad;

/// <summary>A value that a library of the scripts made; the game can only hand it back.</summary>
public sealed class LuaUserData : LuaBase
{
    internal LuaUserData(int reference, Lua interpreter) : base(reference, interpreter) { }
}
