namespace Mirad;

/// <summary>The combined model of one character.</summary>
public partial class AvatarController;
