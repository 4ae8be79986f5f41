namespace VisualEffect.PostProcessing;

public sealed class WiggleModel : PostProcessingModel<WiggleModel.Settings>
{
    public struct Settings()
    {
        public float wiggleSize = 20, wiggleIntensity = 100;

        /// <summary>0 to 1 over the picture. A range of 0 affects all of it.</summary>
        public Vector2 wiggleCenter = new(0.5f, 0.5f);
        public float wiggleRangeLimit = 0.5f;
    }
}
