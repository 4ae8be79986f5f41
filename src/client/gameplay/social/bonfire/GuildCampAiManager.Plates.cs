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

    private readonly Dictionary<int, Transform> PlateInfo = [];

    /// <summary>Between the seat and the fire: on the table if two players sit there, otherwise on the ground.</summary>
    public Vector3 GetPlatePos(int sit)
    {
        if (BonfireSeat.At(sit) is not { } place) return Vector3.Zero;
        bool hasTable = DeskInfo.ContainsKey(sit) || m_sitInfo.GetValueOrDefault(sit) is { m_playerId1: not 0, m_playerId2: not 0 };
        return place.Table.GetTerrainPosition() + Vector3.Up * (hasTable ? TableHeight : 0);
    }

    public void GenPlate(int sit)
    {
        if (!PlateInfo.ContainsKey(sit) && PutPlate(sit, LoadWeapon(FullPlate)))
            Root.UILoadingCoro!.StartTask(PostPlate(sit, SecondsFull, SecondsEmpty));
    }

    private IEnumerator PostPlate(int sit, float time1, float time2)
    {
        yield return Wait.Seconds(time1);
        if (TakePlate(sit)) PutPlate(sit, LoadWeapon(EmptyPlate));
        yield return Wait.Seconds(time2);
        TakePlate(sit);
    }

    private bool PutPlate(int sit, Transform? plate)
    {
        if (plate == null) return false;
        plate.SetPositionAndRotation(GetPlatePos(sit), Quaternion.Identity);
        plate.LocalScale = Vector3.One * PlateSize;
        PlateInfo[sit] = plate;
        return true;
    }

    private bool TakePlate(int sit)
    {
        if (!PlateInfo.Remove(sit, out var plate)) return false;
        GameAssetsLoader.Release(plate);
        return true;
    }

    private void ClearPlates()
    {
        foreach (var plate in PlateInfo.Values) GameAssetsLoader.Release(plate);
        PlateInfo.Clear();
    }
}
