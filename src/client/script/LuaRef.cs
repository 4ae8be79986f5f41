namespace Mirad;

/// <summary>A reference whose handle was garbage-collected; released in the next tick.</summary>
public readonly record struct LuaRef(Lua L, int reference);
