using Mirad.Engine;
using VeRazov;

namespace Mirad;

sealed class HC_Dizzy(Character owner) : HC_Animated(owner, "yunxuan", WrapMode.Loop);
