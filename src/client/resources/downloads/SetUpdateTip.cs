namespace Mirad;

/// <param name="tip">The line that goes with the progress.</param>
public delegate void SetUpdateTip(string tip);
