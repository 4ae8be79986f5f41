/*
 * Tells kinds of carrier apart; Count equals the number of usable kinds.
 */
namespace VeRazov;

public enum ECarrierType { Undefine = -1, Convoy = 0, Wedding = 1, Count = 2 }
