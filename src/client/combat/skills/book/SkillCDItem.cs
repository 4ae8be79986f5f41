namespace VeRazov;

/// <summary>One cool-down in seconds. At -1 it is stopped.</summary>
public sealed class SkillCDItem(uint id, float cd) : IComparable<SkillCDItem>
{
    public readonly uint id = id;
    public float cd = cd, cdHold = cd;
    // Above 1, the shown number is old.
    private float intervalTime = 1;

    public int CompareTo(SkillCDItem? other) => id.CompareTo(other?.id ?? 0);

    public void SetCD(float seconds) => ChangeCD(seconds, seconds);

    public void ChangeCD(float left, float whole) => (cd, cdHold, intervalTime) = (left, whole, 1);

    public void Reset() => SetCD(cdHold);

    public float GetFillAmount() => cdHold == 0 ? 0 : cd / cdHold;

    /// <summary>Should the displayed number be updated? Once a second, and always in the last two.</summary>
    public bool IsCanRefresh()
    {
        if (intervalTime <= 1) return cd < 2;
        intervalTime = 0;
        return true;
    }

    public void Update(float dt)
    {
        if (cd <= 0) return;
        cd = Math.Max(cd - dt, 0);
        intervalTime += dt;
    }
}
