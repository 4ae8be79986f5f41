using Mirad;
using Mirad.Engine;
using Network.Messages;

namespace VeRazov;

public partial class Character
{
    /// <summary>How often a kind of hard control was repeated, and how long that still shortens it (seconds).</summary>
    public sealed class BuffReduce
    {
        public float reduceTime;
        public int addCount;
    }

    public List<BuffInstance> BuffList => m_buffInstances;

    /// <returns>The buff that now counts: this one, or one that took it in.</returns>
    public BuffInstance? AddBuff(BuffInstance buff)
    {
        Unbuilt.Report();
        return null;
    }

    public void DeleteBuff(BuffInstance buff) => Unbuilt.Report();
    public void DeleteBuff(ulong id) => Unbuilt.Report();

    public void ClearBuff()
    {
        for (int i = m_buffInstances.Count - 1; i >= 0; i--) DeleteBuff(m_buffInstances[i]);
        m_buffInstances.Clear();
        WaitServerBuffID = 0;
    }

    protected void UpdateBuff(float dt)
    {
        if (m_buffInstances.Count > 0) Unbuilt.Report();
    }

    public void UpdateBuff(GS2U_UpdateBuff buffMsg) => Unbuilt.Report();

    public bool GetBuffWithType(int type)
    {
        Unbuilt.Report();
        return false;
    }

    /// <summary>What all buffs together add to a property.</summary>
    public long GetBuffAttribute(CharacterBattleAttribute type)
    {
        long sum = 0;
        foreach (var buff in m_buffInstances) sum += buff.GetAttributeValue(type);
        return sum;
    }
}
