namespace Mirad;

/// <summary>A callback of a finished load, with its result.</summary>
public readonly record struct UnlockedActionParams(Action<EngineObject?, AssetBundleInfo?> m_action, EngineObject? m_retObject,
    AssetBundleInfo? m_retBundle)
{
    /// <summary>Calls the callback. An exception in it is logged, so that the other callers are still called back.</summary>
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
