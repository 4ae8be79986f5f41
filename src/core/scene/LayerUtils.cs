/*
 * Turns the engine's layer names into layer numbers and bit masks. The values are computed once,
 * when the type is initialised: Names registers the layers through Define, the number fields look
 * their names up, and the mask fields combine those numbers through LayerToMask and MaskOf. Static
 * fields are initialised from top to bottom, so a field has to stand below the ones it reads.
 * ContainLayer tests a layer against such a mask.
 */
using Mirad.Engine;

namespace Mirad;

/// <summary>The layers of the scene, and masks of them.</summary>
public static class LayerUtils
{
    /// <summary>
    /// An int mask has one bit per layer, so layer numbers run from 0 to 31.
    /// </summary>
    public const int LayerMaxNum = 32;

    // From layer 1 on. Declared first, because the fields below read it.
    private static readonly string[] Names = Define(
        "VFX", "Ignore Raycast", "GlowEffect", "DistorionMask", "UI", "Hide", "Nothing", "UI3D", "UI_2", "UI3D_2", "UI_3", "UI3D_3", "UI_4", "UI3D_4",
        "UI_Cinematic", "UI3D_Cinematic", "LocalPlayer", "RemotePlayer", "HightLightPlayer", "MissionObj", "Trigger", "TerrainBlock", "OnTerrainObjs",
        "TerrainMesh", "Cinematic");

    /// <summary>
    /// This name isn't in Names, so the lookup relies on the engine knowing it without Define.
    /// </summary>
    public static readonly int Default = Layers.IndexOf("Default");
    public static readonly int HightLightPlayer = Layers.IndexOf("HightLightPlayer");
    public static readonly int MissionObjection = Layers.IndexOf("MissionObj");
    public static readonly int Hide = Layers.IndexOf("Hide");
    public static readonly int LocalPlayer = Layers.IndexOf("LocalPlayer");
    public static readonly int IgnoreRaycast = Layers.IndexOf("Ignore Raycast");
    public static readonly int Trigger = Layers.IndexOf("Trigger");
    public static readonly int Nothing = Layers.IndexOf("Nothing");
    public static readonly int RemotePlayer = Layers.IndexOf("RemotePlayer");
    public static readonly int TerrainBlock = Layers.IndexOf("TerrainBlock");
    public static readonly int OnTerrainObjs = Layers.IndexOf("OnTerrainObjs");
    public static readonly int TerrainMesh = Layers.IndexOf("TerrainMesh");
    public static readonly int VFX = Layers.IndexOf("VFX");
    public static readonly int GlowEffect = Layers.IndexOf("GlowEffect");
    public static readonly int DistorionMask = Layers.IndexOf("DistorionMask");
    public static readonly int Cinematic = Layers.IndexOf("Cinematic");
    public static readonly int UI = Layers.IndexOf("UI");
    public static readonly int UI3D = Layers.IndexOf("UI3D");
    public static readonly int UI_2 = Layers.IndexOf("UI_2");
    public static readonly int UI3D_2 = Layers.IndexOf("UI3D_2");
    public static readonly int UI_3 = Layers.IndexOf("UI_3");
    public static readonly int UI3D_3 = Layers.IndexOf("UI3D_3");
    public static readonly int UI_4 = Layers.IndexOf("UI_4");
    public static readonly int UI3D_4 = Layers.IndexOf("UI3D_4");
    public static readonly int UI_Cinematic = Layers.IndexOf("UI_Cinematic");
    public static readonly int UI3D_Cinematic = Layers.IndexOf("UI3D_Cinematic");

    /// <summary>The UI layer and the 3-D layer of each UI camera, alternating.</summary>
    public static readonly int[] UILayers = [UI, UI3D, UI_2, UI3D_2, UI_3, UI3D_3, UI_4, UI3D_4, UI_Cinematic, UI3D_Cinematic];

    /// <summary>
    /// Leaves out the two cinematic UI layers, so they stay included in the masks that exclude
    /// these panels. It has to stand above Scene3DObjectMask and Scene3DBuildingMask, which would
    /// otherwise read 0 here.
    /// </summary>
    private static readonly int PanelsMask = MaskOf(UI, UI3D, UI_2, UI3D_2, UI_3, UI3D_3, UI_4, UI3D_4);

    public static readonly int VFX_Mask = LayerToMask(VFX);
    public static readonly int GlowEffect_Mask = LayerToMask(GlowEffect);
    public static readonly int DistorionMask_Mask = LayerToMask(DistorionMask);
    public static readonly int HightLightPlayer_Mask = LayerToMask(HightLightPlayer);
    public static readonly int LocalPlayer_Mask = LayerToMask(LocalPlayer);
    public static readonly int RemotePlayer_Mask = LayerToMask(RemotePlayer);
    public static readonly int Players_Mask = RemotePlayer_Mask | LocalPlayer_Mask;
    public static readonly int Cinematic_Mask = LayerToMask(Cinematic);
    public static readonly int Nothing_Mask = LayerToMask(Nothing);
    public static readonly int Hide_Mask = LayerToMask(Hide);
    public static readonly int None_Mask = 0;
    public static readonly int TerrainPath_Mask = LayerToMask(TerrainMesh);
    public static readonly int OnTerrainObjs_Mask = LayerToMask(OnTerrainObjs);
    /// <summary>
    /// Covers all ten UI layers, unlike PanelsMask. UILayers has to be initialised before this, or
    /// MaskOf would get null and the type initialiser would throw.
    /// </summary>
    public static readonly int UI_Mask = MaskOf(UILayers);
    /// <summary>
    /// Holds just the first 3-D layer; UI3D_2 and the later ones aren't in it.
    /// </summary>
    public static readonly int UI3D_Mask = LayerToMask(UI3D);

    /// <summary>Everything except the UI and the layer that ray casts ignore.</summary>
    public static readonly int NoneUI_Mask = ~(UI_Mask | 1 << 2);

    /// <summary>
    /// Of the UI layers only UI itself is taken out; UI3D and the others stay in.
    /// </summary>
    public static readonly int SceneObjectMask = ~MaskOf(LocalPlayer, UI, IgnoreRaycast);
    /// <summary>
    /// RemotePlayer and LocalPlayer stay in while HightLightPlayer is out; in Scene3DBuildingMask
    /// it is the other way round.
    /// </summary>
    public static readonly int Scene3DObjectMask = ~(PanelsMask | Hide_Mask | DistorionMask_Mask | HightLightPlayer_Mask);
    public static readonly int Scene3DBuildingMask = ~(PanelsMask | Hide_Mask | Players_Mask | DistorionMask_Mask | Cinematic_Mask);
    public static readonly int SceneWithCinematicMask = ~(UI_Mask | Players_Mask);

    /// <summary>Registers the layer names with the engine. Needed before templates with layers are loaded.</summary>
    public static void Initialize() => Layers.Define(Names);

    /// <summary>
    /// The test is != 0 because the mask of layer 31 is a negative int, which &gt; 0 would miss.
    /// </summary>
    public static bool ContainLayer(int layer, int mask) => (mask & LayerToMask(layer)) != 0;

    /// <summary>
    /// Only the low five bits count, so 33 gives the same mask as 1, which is 2, and -1 gives the
    /// bit of layer 31.
    /// </summary>
    public static int LayerToMask(int layer) => 1 << (layer & 31);

    /// <summary>
    /// Hands the names back so that the initialiser of Names can register them before the first
    /// IndexOf below it runs.
    /// </summary>
    private static string[] Define(params string[] names)
    {
        Layers.Define(names);
        return names;
    }

    /// <summary>
    /// Duplicates change nothing and an empty list gives 0. Layers 5 and 8 give 32 | 256 = 288.
    /// </summary>
    private static int MaskOf(params int[] layers) => layers.Aggregate(0, (mask, layer) => mask | LayerToMask(layer));
}
