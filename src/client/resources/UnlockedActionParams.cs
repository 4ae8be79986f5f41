namespace Mirad;

/// <summary>The answer to a load, waiting for its turn.</summary>
public readonly record struct UnlockedActionParams(Action<EngineObject?, AssetBundleInfo?> m_action, EngineObject? m_retObject, AssetBundleInfo? m_retBundle);
