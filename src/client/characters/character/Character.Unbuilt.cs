using Mirad;
using Network.Messages;

namespace VeRazov;

// Skills, buffs and drops that the scene hands to a character; the fight is not built yet.
public partial class Character
{
    /// <summary>What a monster can do by itself.</summary>
    public void InitSkillList(List<int> skills) => Unbuilt.Report();

    public void InitSkillList(List<SkillFix>? fixes) => Unbuilt.Report();

    public void InitSkillList(List<SkillBase> skills, List<BindSkillBase> bound)
    {
        m_skillComponent?.Initialize(skills, bound, true);
        InitPrivateCinematic("");
    }

    public BuffInstance? GetBuffWithConfig(int id) => m_buffInstances.Find(buff => buff.m_buffId == id);

    public void DeleteBuffs(EBuffEffectType type)
    {
        foreach (var buff in m_buffInstances.FindAll(buff => buff.m_effectType == type)) DeleteBuff(buff);
    }

    /// <summary>Takes on once more the form that a buff gives.</summary>
    public void ReplayShapeBuff()
    {
        if (m_buffInstances.Exists(buff => buff.m_effectType == EBuffEffectType.ChangeShape)) Unbuilt.Report();
    }

    /// <summary>Falls when the character does.</summary>
    public void AddDrop(DropObject drop) => m_dropObject.Add(drop);
}
