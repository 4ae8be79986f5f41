namespace Mirad.Engine;

/// <summary>Arranges its children from top to bottom.</summary>
public sealed class RowLayoutGroup() : LineLayoutGroup(Axis.Vertical);
