namespace Mirad;

/// <summary>What a load does on its next turn.</summary>
public enum AsyncActionStep
{
    /// <summary>Asks for the bundles that its own depends on.</summary>
    AsyncloadDependencyWWWs,

    /// <summary>Waits for them.</summary>
    AsyncloadDependencyBundles,

    /// <summary>Asks for its own bundle.</summary>
    AsyncloadWWW,

    /// <summary>Waits for it, and begins to read the asset.</summary>
    AsyncloadBundle,

    /// <summary>Waits for the asset.</summary>
    AsyncloadObject,

    /// <summary>Asks and waits for the bundle with the animations that a model shares with others.</summary>
    AsyncloadObjectCommonAnimationsBundle = 7,

    /// <summary>Ties that bundle to the model.</summary>
    AsyncloadObjectCommonAnimations,

    Finish,
}
