namespace Mirad;

/// <summary>The next step of a load.</summary>
public enum AsyncActionStep
{
    /// <summary>Requests the bundles that its own depends on.</summary>
    AsyncloadDependencyWWWs,

    /// <summary>Waits for them.</summary>
    AsyncloadDependencyBundles,

    /// <summary>Requests its own bundle.</summary>
    AsyncloadWWW,

    /// <summary>Waits for its own bundle, then starts to load the asset.</summary>
    AsyncloadBundle,

    /// <summary>Waits for the asset.</summary>
    AsyncloadObject,

    /// <summary>Requests and waits for the bundle with a model's shared animations.</summary>
    AsyncloadObjectCommonAnimationsBundle = 7,

    /// <summary>Registers that bundle for the model.</summary>
    AsyncloadObjectCommonAnimations,

    Finish,
}
