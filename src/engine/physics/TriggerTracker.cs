namespace Mirad.Engine;

/// <summary>Tells triggers and those who walk through them about each other.</summary>
sealed class TriggerTracker
{
    public void Step() { }
}
