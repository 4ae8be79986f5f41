/*
 * Tells what a CostCfg's value is paid in; None is the default.
 */
namespace Mirad;

public enum ECostType { None = 0, Anger = 1 }
