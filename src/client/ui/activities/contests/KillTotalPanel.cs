namespace Mirad;

/// <summary>All kills on this map. It stays from the first one on.</summary>
public sealed class KillTotalPanel() : KillCounter("BranchAuto2855")
{
    public void UpdateKillNum(int num)
    {
        if (num > 0) SetNumText(num);
    }
}
