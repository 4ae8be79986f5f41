namespace Mirad;

/// <summary>A buff icon on a panel.</summary>
/// <param name="m_id">Its id in the buff table.</param>
/// <param name="m_target">The character that has it.</param>
/// <param name="m_layout">Shows the number of stacks.</param>
public sealed record BuffObject(ulong m_instanceID, int m_id, ulong m_target, Text m_time, Text m_layout, GameObject Icon);
