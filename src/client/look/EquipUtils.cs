using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Which model a character shows for each piece of its equipment.</summary>
public static partial class EquipUtils
{
    public static EquipmentType GetPlayerWeaponEquimentType(Player player)
    {
        Unbuilt.Report();
        return EquipmentType.Weapon;
    }
    public static int GetModelId(Character character, EquipmentType type) => Unbuilt.Report<int>();
    public static string GetPlayerSkeletonModel(int dataId) => Unbuilt.Report<string>();

    /// <summary>Loads a body; without one of its own it is the placeholder.</summary>
    public static ResHolder LoadModelAsync(string path)
    {
        var body = GameAssetsLoader.LoadModelFromFile(path);
        return body.IsNull() ? GameAssetsLoader.LoadModelFromFile(CharacterUtils.EntityInfo.Placeholder) : body;
    }
}
