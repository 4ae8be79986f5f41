namespace Mirad;

/// <param name="progress">From 0 to 1.</param>
public delegate void SetProgressTip(float progress);
