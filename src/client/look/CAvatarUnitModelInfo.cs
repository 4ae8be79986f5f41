namespace Mirad;

/// <summary>The pieces that a player's body is made of.</summary>
public static class CAvatarDef
{
    public const int AvatarUnitHead = 0;
    public const int AvatarUnitCloth = 1;
    public const int AvatarUnitHand = 2;
    public const int AvatarUnitShoulder = 3;
    public const int AvatarUnitLeg = 4;
    public const int AvatarUnitFoot = 5;
    public const int AvatarUnitCount = 6;
}

/// <summary>One worn piece.</summary>
public sealed class CAvatarUnitModelInfo
{
    public string modelFileName = "";
    public ModelData? modelInfo;
    public EquipBaseData? equipData;
    public EquipStreamerNewData? streamerData;
    public int equipLevel;

    /// <summary>It was just put on; the player's highlight clears this.</summary>
    public bool isSwitchUnit;
    public float blinkTime;

    /// <summary>Its model hangs on the body. Only these pieces have a renderer and a material, in the order of their places.</summary>
    public bool IsOnBody { get; set; }
}
