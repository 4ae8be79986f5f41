namespace VeRazov;

/// <summary>Cool-downs by skill or by group of skills. A linear search is enough, since a character has only a few.</summary>
public sealed class SkillCDInfo
{
    private readonly List<SkillCDItem> m_info = [];

    public List<SkillCDItem> items => m_info;

    public void Clear() => m_info.Clear();

    public int IndexOf(uint id)
    {
        for (var i = 0; i < m_info.Count; i++)
            if (m_info[i].id == id) return i;
        return -1;
    }

    public bool Contains(uint id) => IndexOf(id) >= 0;

    public SkillCDItem? Get(uint id) => IndexOf(id) is >= 0 and var i ? m_info[i] : null;

    /// <summary>Seconds left; 0 if there is no cool-down.</summary>
    public float GetCD(uint id) => Get(id)?.cd ?? 0;

    public void Set(uint id, float cd)
    {
        if (Get(id) is { } item) item.SetCD(cd);
        else m_info.Add(new SkillCDItem(id, cd));
    }

    /// <param name="cdHold">The total cool-down of which the remaining seconds are a part. A new entry uses the remaining seconds instead.</param>
    public void TryChangeCD(uint id, float cd, float cdHold)
    {
        if (Get(id) is { } item) item.ChangeCD(cd, cdHold);
        else m_info.Add(new SkillCDItem(id, cd));
    }

    public bool TrySet(uint id, int cd)
    {
        if (Get(id) is not { } item) return false;
        item.SetCD(cd);
        return true;
    }

    public void ResetCD(uint id) => Get(id)?.Reset();

    public void Remove(uint id)
    {
        var i = IndexOf(id);
        if (i < 0) return;
        m_info[i] = m_info[^1];
        m_info.RemoveAt(m_info.Count - 1);
    }

    public void Update(float dt)
    {
        foreach (var item in m_info) item.Update(dt);
    }
}
