namespace Mirad;

/// <summary>The total kills on this map, visible from the first one on.</summary>
public sealed class KillTotalPanel() : KillCounter("BranchAuto2855")
{
    public void UpdateKillNum(int num)
    {
        if (num > 0) SetNumText(num);
    }
}
