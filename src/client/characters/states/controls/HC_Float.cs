using VeRazov;

namespace Mirad;

sealed class HC_Float(Character owner) : HC_Fall(owner, "jifei", EHardControlType.Float);
