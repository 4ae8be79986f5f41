namespace Common.Collections.Generic;

/// <summary>Returned by a callback to continue or stop an iteration.</summary>
public enum CollectionsIterationOp { Continue, Break }
