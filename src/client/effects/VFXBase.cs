namespace Mirad;

/// <summary>One effect, taken from a pool.</summary>
public partial class VFXBase;
