namespace ZuzOzidi;

/// <summary>Plays the effects of one entity.</summary>
public partial class VFXPlayer;
