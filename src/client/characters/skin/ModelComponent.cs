/*
 * Combinable flags for a model's components; All is 1 | 8 = 9, without FastShadow, VFXPlayer or
 * ModelControl.
 */
using Mirad;
using Mirad.Engine;

namespace ZuzOzidi;

[Flags]
public enum ModelComponent
{
    None = 0, Collider = 1, LightProbeSampler = 8, FastShadow = 16, VFXPlayer = 32, ModelControl = 64,
    Default = Collider, All = Collider | LightProbeSampler,
}
