namespace Common.Collections.Generic;

/// <summary>Whether a walk goes on.</summary>
public enum CollectionsIterationOp { Continue, Break }
