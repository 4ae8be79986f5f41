namespace Mirad;

/// <summary>The kinds of game states, for <see cref="gxGameState.IsKindOf"/>.</summary>
public static class GameStateKind
{
    public const int LuaExecState = 0;
    public const int GameScene = 1;
    public const int GameLoading = 2;
}
