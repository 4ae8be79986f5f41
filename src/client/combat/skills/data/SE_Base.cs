/*
 * Gives event arguments a common base, with a sealed record for each shape.
 */
namespace Mirad;

/// <summary>The arguments of an event.</summary>
public abstract record SE_Base;
public sealed record SE_Bool(bool m_bool) : SE_Base;
public sealed record SE_Int(int m_int) : SE_Base;
public sealed record SE_Float(float m_float) : SE_Base;
public sealed record SE_VFX(int m_int, bool m_bool) : SE_Base;
/// <summary>
/// Equality compares m_param by reference, so separate lists with equal numbers differ.
/// </summary>
public sealed record SE_Process(bool m_open, int m_type, List<float>? m_param) : SE_Base;
public sealed record SE_Recal(int m_int, bool m_target, float m_offset) : SE_Base;
