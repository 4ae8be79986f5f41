namespace Mirad;

/// <summary>Shows or hides an instance in place of switching its object on or off.</summary>
public delegate void SetActiveAction(GameObject instance, bool active);
