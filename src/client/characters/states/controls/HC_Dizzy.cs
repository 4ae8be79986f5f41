/*
 * Loops "yunxuan"; HC_Animated starts it on focus gain and refresh.
 */
using Mirad.Engine;
using VeRazov;

namespace Mirad;

internal sealed class HC_Dizzy(Character owner) : HC_Animated(owner, "yunxuan", WrapMode.Loop);
