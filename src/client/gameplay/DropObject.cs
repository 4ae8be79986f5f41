namespace Mirad;

/// <summary>Something that is about to drop.</summary>
public record struct DropObject(DropType type, ulong instanceID, uint objectID, int number, int m_character);
