namespace Mirad;

/// <summary>Marks templates whose effects are hidden along with a list.</summary>
public sealed class ListHideVFX : Behaviour;
