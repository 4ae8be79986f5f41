/*
 * Switches an object and its children between the Hide and OnTerrainObjs layers, without fading.
 */
using Common;
using Mirad;

namespace MapElement;

/// <summary>Scenery that disappears at once.</summary>
internal sealed class LayeredScenery : HideableScenery
{
    protected override void Show(bool shown) => KivoUtils.SetLayer(Transform, shown ? LayerUtils.OnTerrainObjs : LayerUtils.Hide, recursive: true);
}
