using Mirad;

namespace Mirad
{
    /// <summary>An effect among panels.</summary>
    public partial class VFXForUI : VFXBase
    {
        public virtual void AdaptCanvasScale(float factor) => Unbuilt.Report();

        /// <summary>The sorting order of the texts in the effect.</summary>
        public void SetTextOrder(int order) => Unbuilt.Report();
    }
}

namespace ZuzOzidi
{
    public partial class VFXManager
    {
        /// <summary>An effect for the interface; null when it cannot be had.</summary>
        /// <param name="withRootPath">The path counts from the folder of effects.</param>
        public VFXForUI? LoadUIVFX(string path, bool withRootPath, bool async) => Unbuilt.Report<VFXForUI?>();
    }
}
