namespace Mirad;

/// <param name="tip">The text shown with the progress.</param>
public delegate void SetUpdateTip(string tip);
