namespace Mirad.Engine;

/// <summary>Columns: each child stands to the right of the one before it.</summary>
public sealed class ColumnLayoutGroup() : LineLayoutGroup(Axis.Horizontal);
