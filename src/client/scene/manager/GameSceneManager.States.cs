namespace Mirad;

public partial class GameSceneManager
{
    public const string MainCityStateLua = "gamestate/MainCityState.lua";
    public const string BattleSceneStateLua = "gamestate/BattleSceneState.lua";

    /// <summary>The map is loaded: starts its script and the world.</summary>
    public void ChangeSceneState()
    {
        var state = new GameSceneState();
        state.InitLua(IsCityScene ? MainCityStateLua : BattleSceneStateLua);
        StateMachine.Instance.ChangeState(state, true);
    }
}
