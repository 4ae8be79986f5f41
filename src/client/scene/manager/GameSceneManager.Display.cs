using VeRazov;
using ZuzOzidi;

namespace Mirad;

// Limits how many other players are shown in a crowd.
public partial class GameSceneManager
{
    private readonly DisplayBudget _display = new();

    public void UpdateCharacterWeight(float dt) => _display.Update(dt);

    /// <summary>The next frame recomputes the view box.</summary>
    public void InitCenterDisplayDirOffset() => _display.ResetBox();

    public ModelLODLevel GetRPCharacterLOD(Player player) => player.RenderSelfLOD = _display.LevelOfNewcomer(player);

    /// <summary>Reconsiders whether a hidden player is shown, because of what it is doing now.</summary>
    /// <param name="type">One of the types in <see cref="CharacterWeightData"/>.</param>
    public void CheckPlayerLOD(Player? player, int type) => _display.Move(player, type);

    internal void ResetCharacterLOD(Character character) => _display.PlaceAgain(character);

    private void ResetCharacterWeight() => _display.Clear();

    private void CheckRemove(Character character) => _display.Remove(character);

    /// <summary>Players that the client offers to the server to unload, to make room for others.</summary>
    /// <param name="crowd">With fewer players than this around, none are offered.</param>
    internal List<ulong> GetFreeCharacter(int count, int crowd) =>
        GetCharacterWithType((int)CharacterType.RemotePlayer) is { } players && players.Count >= crowd ? _display.Dispensable(count) : [];
}
