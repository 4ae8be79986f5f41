using VeRazov;
using ZuzOzidi;

namespace Mirad;

// How many of the other players are shown in a crowd.
public partial class GameSceneManager
{
    readonly DisplayBudget _display = new();

    public void UpdateCharacterWeight(float dt) => _display.Update(dt);

    /// <summary>Makes the next frame take the view and the kind of map anew.</summary>
    public void InitCenterDisplayDirOffset() => _display.ResetBox();

    public ModelLODLevel GetRPCharacterLOD(Player player) => player.RenderSelfLOD = _display.LevelOfNewcomer(player);

    /// <summary>Gives a hidden player another chance to be shown, for what it does now.</summary>
    /// <param name="type">One of <see cref="CharacterWeightData"/>'s.</param>
    public void CheckPlayerLOD(Player? player, int type) => _display.Move(player, type);

    internal void ResetCharacterLOD(Character character) => _display.PlaceAgain(character);

    void ResetCharacterWeight() => _display.Clear();

    void CheckRemove(Character character) => _display.Remove(character);

    /// <summary>Players whom the client offers to lose, so that it may get others.</summary>
    /// <param name="crowd">With fewer players around there is room for all.</param>
    internal List<ulong> GetFreeCharacter(int count, int crowd) =>
        GetCharacterWithType((int)CharacterType.RemotePlayer) is { } players && players.Count >= crowd ? _display.Dispensable(count) : [];
}
