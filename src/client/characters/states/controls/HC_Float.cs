/*
 * Runs HC_Fall with the clip "jifei" and the Float control bit.
 */
using VeRazov;

namespace Mirad;

internal sealed class HC_Float(Character owner) : HC_Fall(owner, "jifei", EHardControlType.Float);
