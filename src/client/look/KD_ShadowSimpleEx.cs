namespace Mirad;

/// <summary>The round shadow under a character.</summary>
public partial class KD_ShadowSimpleEx : Behaviour;
