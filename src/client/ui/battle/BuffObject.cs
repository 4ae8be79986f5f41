namespace Mirad;

/// <summary>The small picture of a buff on a panel.</summary>
/// <param name="m_id">Its row.</param>
/// <param name="m_target">Who has it.</param>
/// <param name="m_layout">Shows how many times it lies on its target.</param>
public sealed record BuffObject(ulong m_instanceID, int m_id, ulong m_target, Text m_time, Text m_layout, GameObject Icon);
