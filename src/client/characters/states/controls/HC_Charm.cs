using Mirad.Engine;
using VeRazov;

namespace Mirad;

/// <summary>Walks on the spot until the charm ends.</summary>
internal sealed class HC_Charm(Character owner) : HC_Animated(owner, owner.Speed <= owner.WalkSpeed ? "walk" : "run", WrapMode.Loop);
