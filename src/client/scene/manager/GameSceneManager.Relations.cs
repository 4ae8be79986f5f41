using VeRazov;
using ZuzOzidi;

namespace Mirad;

// Relations between characters: determined when a character appears, and updated when one changes sides.
public partial class GameSceneManager
{
    private static readonly CharacterType[] s_known =
        [CharacterType.Monster, CharacterType.RemotePlayer, CharacterType.MirrorPlayer, CharacterType.MirrorMonster, CharacterType.Summon];

    public void CheckEntity(Entity? target)
    {
        if (target is not Character character) return;
        BuffManager.Instance.HandleCharacterCachedBuff(character);
        PhotoSettingCheck(character);
        var kind = (CharacterType)character.GetCharacterType();
        if (!character.IsLocalPlayer() && kind != CharacterType.Carrier && Array.IndexOf(s_known, kind) < 0) return;

        character.ClearTargetList();
        if (localPlayer is { } player)
        {
            Sees(character, player);
            Sees(player, character);
        }
        foreach (var type in s_known) CheckEntity(character, (int)type);
        foreach (var type in s_known) CheckSelf(character, (int)type);
        CheckSelf(character, (int)CharacterType.AttackDungeon);
        localPlayer?.RefreshFightBackList();
    }

    /// <summary>Updates the character's relations to all living characters of one kind.</summary>
    private void CheckEntity(Character character, int index)
    {
        foreach (var other in m_characters[index])
            if (!other.IsDead()) Sees(character, other);
    }

    /// <summary>Updates the relations of all living characters of one kind to this one.</summary>
    private void CheckSelf(Character character, int index)
    {
        foreach (var other in m_characters[index])
            if (!other.IsDead()) Sees(other, character);
    }

    private static void Sees(Character a, Character b)
    {
        a.CheckCamp(b);
        a.CheckCamp(b.CurrentCarrier);
    }

    /// <summary>The character has changed sides.</summary>
    public void CampChange(Character? character)
    {
        if (character == null) return;
        ClearCamp(character.code);
        character.ClearTargetList();
        CheckEntity(character);
        BattleUIManager.Instance.CharacterCampChange(character);
        ResetCharacterLOD(character);
    }

    /// <summary>Removes the object from everybody's lists of relations.</summary>
    private void ClearCamp(ulong code)
    {
        foreach (var list in m_characters.Values)
            foreach (var character in list) character.RemoveCharacter(code);
        localPlayer?.RemoveCharacter(code);
    }
}
