namespace Mirad;

public sealed partial class UIManager
{
    /// <summary>The open panel of that name when a script drives it.</summary>
    public LuaUIBaseExecutor? FindUISceneByNameInLua(string name) => FindUISceneByName<LuaUIBaseExecutor>(name);
}
