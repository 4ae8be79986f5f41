/*
 * Carries the details of one death as plain fields; unless set, the type is Disappear and the
 * killer's code 0.
 */
namespace VeRazov;

/// <summary>How a character died.</summary>
public sealed class DeadInfo
{
    public const float DefaultDisappearTime = 3;
    public enum EDeadType { Disappear = 0, Lying = 1 }

    public float m_disapperTime = DefaultDisappearTime;
    public EDeadType m_deadFlag;
    public ulong m_killerCode;
    public string m_killerName = "";
    public uint m_killerSkillID;
}
