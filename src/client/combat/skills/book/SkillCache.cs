/*
 * Keeps a character's casts from EnCache until their destruction. A cast ends by being marked: the
 * next Tick that reaches it moves it from m_skillList to m_removeList, and destroys it after the
 * loop. Tick does nothing until SetOwner has given an owner with a transform.
 */
using Common;
using Mirad;

namespace VeRazov;

/// <summary>The active casts of a character.</summary>
public sealed class SkillCache
{
    private readonly List<Skill> m_skillList = [], m_removeList = [];

    public Character? Owner { get; private set; }
    public List<Skill> Skills => m_skillList;

    public void SetOwner(Character owner)
    {
        // Must come before ClearSkill, whose Tick returns early without an owner.
        Owner = owner;
        ClearSkill();
    }

    // Models in panels go on while the world rests.
    private bool IsAtRest => GameSceneManager.Instance.AreCastsAtRest && !Owner!.IsPatternEntity();

    /// <summary>The earliest one of that skill.</summary>
    public Skill? Get(uint id)
    {
        foreach (var skill in m_skillList)
            if (skill.SkillID == id) return skill;
        return null;
    }

    /// <summary>
    /// Includes casts that are marked but not yet removed.
    /// </summary>
    internal int Count(uint id)
    {
        var count = 0;
        foreach (var skill in m_skillList)
            if (skill.SkillID == id) count++;
        return count;
    }

    public uint EnCache(Skill skill)
    {
        m_skillList.Add(skill);
        return skill.SkillID;
    }

    public void Tick(float deltaTime)
    {
        // Counts both lists, because casts may still wait in m_removeList after a Destroy that
        // threw.
        if (Owner?.transform == null || m_skillList.Count + m_removeList.Count == 0) return;
        try
        {
            // Runs backwards, so that removing entry i shifts only entries already visited.
            for (var i = m_skillList.Count - 1; i >= 0; i--)
            {
                // A cast may have cleared the list.
                if (i >= m_skillList.Count) continue;
                var skill = m_skillList[i];
                if (!skill.IsToDeleted)
                {
                    // Rest holds back only the ticking; marked casts are still removed.
                    if (!IsAtRest) Tick(skill, deltaTime);
                    continue;
                }
                m_skillList.RemoveAt(i);
                m_removeList.Add(skill);
            }
            while (m_removeList.Count > 0)
            {
                var skill = m_removeList[0];
                // Taken out before Destroy, so a cast whose Destroy throws is not tried again, and
                // those behind it follow in the next Tick.
                m_removeList.RemoveAt(0);
                skill.Destroy();
            }
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
        }
    }

    /// <summary>
    /// Catches per cast, so that one failure does not cost the others their tick.
    /// </summary>
    private static void Tick(Skill skill, float deltaTime)
    {
        try
        {
            skill.Tick(deltaTime);
        }
        catch (Exception e)
        {
            // It would fail again in every frame, and its caster could do nothing else.
            skill.MarkToDelete();
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
        }
    }

    /// <summary>Ends all casts at once.</summary>
    public void ClearSkill()
    {
        foreach (var skill in m_skillList) skill.MarkToDelete();
        // A pass of zero seconds removes and destroys the marked casts right away, even while the
        // world rests.
        Tick(0);
    }

    public void Destroy() => ClearSkill();
}
