namespace Mirad.Engine;

/// <summary>Rows: each child stands below the one before it.</summary>
public sealed class RowLayoutGroup() : LineLayoutGroup(Axis.Vertical);
