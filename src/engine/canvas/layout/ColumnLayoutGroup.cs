namespace Mirad.Engine;

/// <summary>Arranges its children from left to right.</summary>
public sealed class ColumnLayoutGroup() : LineLayoutGroup(Axis.Horizontal);
