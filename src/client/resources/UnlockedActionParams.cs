namespace Mirad;

/// <summary>The answer to a load.</summary>
public readonly record struct UnlockedActionParams(Action<EngineObject?, AssetBundleInfo?> m_action, EngineObject? m_retObject, AssetBundleInfo? m_retBundle)
{
    /// <summary>A caller that fails is logged and keeps nobody else waiting.</summary>
    internal void Call()
    {
        try
        {
            m_action(m_retObject, m_retBundle);
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}
