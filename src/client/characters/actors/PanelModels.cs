using Mirad;

namespace VeRazov
{
    /// <summary>A god weapon's model inside a panel.</summary>
    public partial class UIPatternGodWeapon : UIPatternObject;

    /// <summary>A player's model that wears ornaments; what the player doesn't own is grey.</summary>
    public partial class UIOrnamentPlayer : UIPatternPlayer
    {
        public void EquipWithOrnamentEquipment(uint itemID, bool equip) => Unbuilt.Report();
    }
}

namespace Mirad
{
    /// <summary>A dragon's model inside a panel, with or without a rider.</summary>
    public partial class UIPatternDragon : VeRazov.UIPatternObject
    {
        /// <summary>It shows in its rider's shape.</summary>
        public bool IsPlayerShape { get; set; }
    }
}
