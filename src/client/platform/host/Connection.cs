namespace Mirad;

/// <summary>How the device reaches the network, in the host's numbers.</summary>
public enum Connection { None = -1, Mobile = 0, Local = 1 }
