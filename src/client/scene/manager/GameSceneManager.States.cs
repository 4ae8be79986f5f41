namespace Mirad;

public partial class GameSceneManager
{
    /// <summary>The map is loaded: starts its script and the world.</summary>
    public void ChangeSceneState()
    {
        var state = new GameSceneState();
        state.InitLua(IsCityScene ? MainCityStateLua : BattleSceneStateLua);
        StateMachine.Instance.ChangeState(state, true);
    }
}
