namespace Mirad;

/// <summary>The kinds that <see cref="gxGameState.IsKindOf"/> answers.</summary>
public static class GameStateKind
{
    public const int LuaExecState = 0;
    public const int GameScene = 1;
    public const int GameLoading = 2;
}
