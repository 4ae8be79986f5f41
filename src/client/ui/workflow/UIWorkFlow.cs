namespace UIWF;

/// <summary>A work flow of dependent steps. Link the steps first, then add them.</summary>
public sealed class UIWorkFlow
{
    /// <summary>The flow is paused until this is set.</summary>
    public bool mCouldBeRunning;

    private readonly Dictionary<string, UIWFUnit> mWFUnitCollection = [];
    private readonly List<UIWFUnit> mWFNetEntry = [];

    /// <summary>The current steps.</summary>
    private readonly List<IWFUnitWayOut?> mWFNetNonius = [];

    public void AddWFUnit(UIWFUnit? unit, string? name)
    {
        if (string.IsNullOrEmpty(name) || unit is null || !mWFUnitCollection.TryAdd(name, unit) || !unit.IsOriginUnit())
            return;
        mWFNetEntry.Add(unit);
        mWFNetNonius.Add(unit);
    }

    public void Reset()
    {
        foreach (var unit in mWFUnitCollection.Values) unit.Reset();
        mWFNetNonius.Clear();
        mWFNetNonius.AddRange(mWFNetEntry);
    }

    /// <summary>Runs each current step once. False if the flow is paused or finished.</summary>
    public bool Run()
    {
        if (!mCouldBeRunning || mWFNetNonius.Count == 0) return false;
        for (var i = 0; i < mWFNetNonius.Count; i++)
        {
            var unit = mWFNetNonius[i]!;
            unit.Run();
            if (!UIWFUnit.HasFinished(unit)) continue;
            var next = (unit as IWFUnitEntry)?.NextUnit;
            next?.SetFlagBit(unit);
            mWFNetNonius[i] = next as IWFUnitWayOut;
        }
        for (var i = mWFNetNonius.Count - 1; i >= 0; i--)
        {
            if (mWFNetNonius[i] is null || mWFNetNonius.IndexOf(mWFNetNonius[i]) < i) mWFNetNonius.RemoveAt(i);
        }
        return true;
    }
}
