using Common;
using Network.Messages;
using VeRazov;

namespace Mirad;

// Ways over the map and out of it.
public sealed partial class BattleUIManager
{
    private const float PositionUnit = 100;

    /// <summary>Asks the player before this map is left.</summary>
    public void ExitBattle() => Panel<ExitBattlePanel>()?.ExitBattle();

    /// <summary>Asks the player before another map or line is entered.</summary>
    /// <param name="exitType">One of <see cref="ExitType"/>.</param>
    public void ChangeMap(int exitType, uint mapId) => Panel<ExitBattlePanel>()?.ChangeMap((ExitType)exitType, mapId);

    public void CloseExitBattle() => Panel<ExitBattlePanel>()?.NormalCancel();

    public void SetLine(int line) => BattleManager.Instance.MapLine = line;

    public void OpenWorldMap(bool normal) => Panel<WorldMapPanel>()?.OpenWorldMap();
    public void CloseWorldMap() => Panel<WorldMapPanel>()?.CloseWorldMap();

    /// <summary>Draws the player's way on the map.</summary>
    public void UpdateWorldMap(List<Vector2> path) => Panel<WorldMapPanel>()?.UpdateMapPoint(path);

    public void ClearMapPoint() => Panel<WorldMapPanel>()?.ClearMapPoint();

    public void FillMapObject(List<MapObject>? list)
    {
        if (!TooEarly(() => FillMapObject(list))) Panel<WorldMapPanel>()?.FillMapObject(list);
    }

    public void OnCollectionEntityInite(Character point)
    {
        if (TooEarly(() => OnCollectionEntityInite(point)) || !IsHere(point)) return;
        Panel<WorldMapPanel>()?.CollectInit(point);
        Panel<MiniMapPanel>()?.CollectInit(point);
    }

    public void CharacterCampChange(Character character)
    {
        Panel<WorldMapPanel>()?.ResetPlayer(character);
        Panel<MiniMapPanel>()?.ResetPlayer(character);
    }

    /// <summary>Goes to a character, also when only the server knows where it is.</summary>
    public void MoveToTarget(ulong code)
    {
        if (GameSceneManager.Instance.FindEntity(code) is Character character) character.OnSelect(true);
        else NetSender.Instance.SendGetObjectPos(code);
    }

    /// <summary>The server's answer to <see cref="MoveToTarget"/>.</summary>
    public void GetObjectPos(PosInfo place) =>
        GameSceneManager.Instance.localPlayer?.SetMoveTarget(new Vector2(place.m_x / PositionUnit, place.m_y / PositionUnit), null);

    /// <summary>Sends the player to one of the map's named points.</summary>
    public void SetLocalMoveTarget(int point, Action? done)
    {
        foreach (var place in MapPoint.Of(GameSceneManager.Instance.mapId))
        {
            if (place.Id != point) continue;
            GameSceneManager.Instance.localPlayer?.SetMoveTarget(place.Position, done);
            return;
        }
    }

    /// <summary>What the player drinks by itself could not be bought again.</summary>
    public void BuyItemFail(int item)
    {
        if (globalSetupData.Get("MedicineID") is { } medicine && medicine.Param == item) BattleManager.Instance.AutoUseHP = false;
    }
}
