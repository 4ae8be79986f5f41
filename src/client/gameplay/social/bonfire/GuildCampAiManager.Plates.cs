/*
 * Shows a full plate at a seat, swaps it for an empty one and then clears it away. GenPlate starts
 * this and PostPlate times it, while PutPlate and TakePlate keep the map's Plates dictionary in
 * step with the models, at one plate per seat.
 */
using System.Collections;
using Common;
using ZuzOzidi;

namespace Mirad;

// The food that is shown at the seats for a moment.
public sealed partial class GuildCampAiManager
{
    private const int FullPlate = 60108;
    private const string EmptyPlate = "Prefabs/Item/panzi_tudi";
    private const float PlateSize = 1.5f, TableHeight = 0.5f, SecondsFull = 2, SecondsEmpty = 1;

    private sealed partial class OfMap
    {
        public readonly Dictionary<int, Transform> Plates = [];
    }

    /// <summary>Between the seat and the fire: on the table if two players sit there, otherwise on the ground.</summary>
    public Vector3 GetPlatePos(int sit)
    {
        if (BonfireSeat.At(sit) is not { } place) return Vector3.Zero;
        // Two seated players count as a table even if no desk is registered yet. An unknown seat
        // yields null, which fails the pattern.
        var hasTable = _map.Desks.ContainsKey(sit) || _map.Seats.GetValueOrDefault(sit) is { m_playerId1: not 0, m_playerId2: not 0 };
        return place.Table.GetTerrainPosition() + Vector3.Up * (hasTable ? TableHeight : 0);
    }

    public void GenPlate(int sit)
    {
        // A seat that still has a plate is left alone, and no timer starts if the model can't be
        // loaded.
        if (!_map.Plates.ContainsKey(sit) && PutPlate(sit, LoadWeapon(FullPlate)))
            Root.UILoadingCoro!.StartTask(PostPlate(sit, SecondsFull, SecondsEmpty));
    }

    private IEnumerator PostPlate(int sit, float time1, float time2)
    {
        // Remembers the map's state object, because _map may be a different one after a wait, and
        // this coroutine must not touch the plates of another map.
        var map = _map;
        yield return Wait.Seconds(time1);
        if (map != _map) yield break;
        if (TakePlate(sit)) PutPlate(sit, LoadWeapon(EmptyPlate));
        yield return Wait.Seconds(time2);
        // If the empty plate failed to load, nothing is registered and TakePlate just returns
        // false.
        if (map == _map) TakePlate(sit);
    }

    private bool PutPlate(int sit, Transform? plate)
    {
        if (plate == null) return false;
        plate.SetPositionAndRotation(GetPlatePos(sit), Quaternion.Identity);
        plate.LocalScale = Vector3.One * PlateSize;
        _map.Plates[sit] = plate;
        return true;
    }

    private bool TakePlate(int sit)
    {
        if (!_map.Plates.Remove(sit, out var plate)) return false;
        GameAssetsLoader.Release(plate);
        return true;
    }
}
