/*
 * Numbers the states of collecting, with Idle as the default value.
 */
namespace Mirad;

public enum CollectionState { Idle = 0, Opening = 1, Opened = 2 }
