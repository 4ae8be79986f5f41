using VeRazov;

namespace Mirad;

/// <summary>Something that is about to drop.</summary>
/// <param name="instanceID">Its object code on the map.</param>
/// <param name="m_character">The item's quality; for some kinds of items it replaces the one in the table.</param>
public record struct DropObject(DropType type, ulong instanceID, uint objectID, int number, int m_character)
{
    public DropObject(uint id, int num, DropType dropType) : this(dropType, NewCode(), id, num, 1) { }
    public DropObject(uint id, DropType dropType, int character) : this(dropType, NewCode(), id, 1, character) { }

    private static ulong NewCode() => CharacterUtils.GenerateCode(DropManager.GetInstanceID(), ObjectType.MonsterDrop);
}
