namespace VisualEffect.PostProcessing;

public sealed class FadeModel : PostProcessingModel<FadeModel.Settings>
{
    public struct Settings()
    {
        public Color fadeColor = Color.Black;
        public float startAlpha = 1, endAlpha;

        /// <summary>The seconds of the fade, and those for which the colour stays after it.</summary>
        public float fadeTime = 5, lifeTime = 1;
    }
}
