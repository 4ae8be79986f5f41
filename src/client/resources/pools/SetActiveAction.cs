namespace Mirad;

/// <summary>Shows or hides an instance instead of activating or deactivating it.</summary>
public delegate void SetActiveAction(GameObject instance, bool active);
