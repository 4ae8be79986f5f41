/*
 * Numbers the kinds of node; Composite writes these numbers into saved trees, so existing values
 * must stay.
 */
using Common;

namespace CharacterBT;

public enum NodeType { Root = 0, Selector = 1, Sequence = 2, Decorator = 3, Random = 4, Parallel = 5, Condition = 6, Action = 7 }
