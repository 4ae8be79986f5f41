/*
 * Holds the data of one buff in open fields that any holder may change; only the attribute value
 * is asked for by type.
 */
using VeRazov;

namespace Mirad;

/// <summary>A buff on a character.</summary>
public sealed class BuffInstance
{
    public ulong m_instanceID;
    public int m_layoutNum;
    public int m_buffId;
    public float m_lifeTime;
    public EBuffEffectType m_effectType;
    public long GetAttributeValue(CharacterBattleAttribute type) => Unbuilt.Report<long>();
}
