using ZuzOzidi.VFX;

namespace Mirad;

public sealed partial class SceneLoader
{
    /// <summary>A box of the level, and the objects in it.</summary>
    private sealed class SceneBlockInfo(string name, Bounds box)
    {
        /// <summary>Seconds without the player nearby after which the block is unloaded.</summary>
        public const float DefaultObjLifeTime = 5;

        public readonly string blockName = name;
        public readonly Bounds bounds = box;
        public readonly List<VFXActiveController> vfxActiveController = [];
        public readonly List<BlockObj> objs = [];

        /// <summary>The block is in range.</summary>
        public bool enabled;
        public float liftTime = DefaultObjLifeTime;

        public void Add(VFXActiveController effect)
        {
            effect.EnableActive(false);
            vfxActiveController.Add(effect);
        }

        /// <summary>Updates the first effect whose state differs from the block's.</summary>
        public void SwitchOneEffect()
        {
            foreach (var effect in vfxActiveController)
            {
                if (effect.IsActived == enabled) continue;
                effect.EnableActive(enabled);
                return;
            }
        }
    }
}
