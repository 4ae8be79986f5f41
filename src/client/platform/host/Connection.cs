namespace Mirad;

/// <summary>The type of network connection, with the host's numbers.</summary>
public enum Connection { None = -1, Mobile = 0, Local = 1 }
