namespace VisualEffect.PostProcessing;

public sealed class RippleModel : PostProcessingModel<RippleModel.Settings>
{
    /// <summary>Whether a drop pushes the water down or up.</summary>
    public enum Type { In = 0, Out = 1 }

    public struct Settings()
    {
        /// <summary>The distortion by the steepest wave, in pixels.</summary>
        public Vector2 rippleSize = new(64, 64);
        public Vector2 dropTextureScale = new(1.1f, 1.1f);

        /// <summary>The minimum and maximum seconds between two drops.</summary>
        public Vector2 dropTimeRange = new(0.1f, 0.1f);
        public float ripplePower = 2;

        /// <summary>The part of a wave that remains after each step.</summary>
        public float rippleAttenuate = 0.96f;
        public int maxDrop = 5;
        public Type type;
    }
}
