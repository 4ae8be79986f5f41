namespace Mirad;

/// <summary>One worn piece.</summary>
public sealed class CAvatarUnitModelInfo
{
    public string modelFileName = "";
    public ModelData? modelInfo;
    public EquipBaseData? equipData;
    public EquipStreamerNewData? streamerData;
    public int equipLevel;

    /// <summary>It was just equipped; the highlight effect clears this.</summary>
    public bool isSwitchUnit;
    public float blinkTime;

    /// <summary>Its model is attached to the body. Only these pieces have a renderer and a material, in the order of their slots.</summary>
    public bool IsOnBody { get; set; }
}
