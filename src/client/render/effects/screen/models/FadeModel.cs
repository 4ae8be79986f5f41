namespace VisualEffect.PostProcessing;

public sealed class FadeModel : PostProcessingModel<FadeModel.Settings>
{
    public struct Settings()
    {
        public Color fadeColor = Color.Black;
        public float startAlpha = 1, endAlpha;

        /// <summary>Duration of the fade, and how long the colour stays afterwards, in seconds.</summary>
        public float fadeTime = 5, lifeTime = 1;
    }
}
