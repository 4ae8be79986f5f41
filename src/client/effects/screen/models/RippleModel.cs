namespace VisualEffect.PostProcessing;

public sealed class RippleModel : PostProcessingModel<RippleModel.Settings>
{
    /// <summary>Whether a drop dents the water or lifts it.</summary>
    public enum Type { In = 0, Out = 1 }

    public struct Settings()
    {
        /// <summary>How many pixels the steepest wave moves the picture.</summary>
        public Vector2 rippleSize = new(64, 64);
        public Vector2 dropTextureScale = new(1.1f, 1.1f);

        /// <summary>The least and the most seconds between two drops.</summary>
        public Vector2 dropTimeRange = new(0.1f, 0.1f);
        public float ripplePower = 2;

        /// <summary>What is left of a wave after each step.</summary>
        public float rippleAttenuate = 0.96f;
        public int maxDrop = 5;
        public Type type;
    }
}
