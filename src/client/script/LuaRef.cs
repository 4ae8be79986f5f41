namespace Mirad;

/// <summary>A reference that a collected handle gave up; the next tick releases it.</summary>
public readonly record struct LuaRef(Lua L, int reference);
