/*
 * Keeps what characters are to each other up to date. CheckEntity compares a newcomer with the
 * local player and the living characters of the known kinds, in both directions, through Meet and
 * Sees. CampChange first wipes the old relations, then runs the same comparison again.
 */
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// Who is whose friend: found out when somebody comes, and anew when a side changes.
public partial class GameSceneManager
{
    static readonly CharacterType[] s_known =
        [CharacterType.Monster, CharacterType.RemotePlayer, CharacterType.MirrorPlayer, CharacterType.MirrorMonster, CharacterType.Summon];

    public void CheckEntity(Entity? target)
    {
        if (target is not Character character) return;
        BuffManager.Instance.HandleCharacterCachedBuff(character);
        var kind = (CharacterType)character.GetCharacterType();
        // Carriers and the local player are compared too, though s_known, which also names the
        // lists to walk, doesn't hold them.
        if (!character.IsLocalPlayer() && kind != CharacterType.Carrier && Array.IndexOf(s_known, kind) < 0) return;

        character.ClearTargetList();
        if (localPlayer is { } player) Meet(character, player);
        foreach (var type in s_known)
            foreach (var other in ListOf(type))
                if (!other.IsDead()) Meet(character, other);
        // One direction only: the machine judges the character, not the other way round.
        foreach (var machine in attackableObjects)
            if (!machine.IsDead()) Sees(machine, character);
        PhotoSettingCheck(character);
        character.RefreshFightBackList();
    }

    static void Meet(Character a, Character b)
    {
        Sees(a, b);
        Sees(b, a);
    }

    static void Sees(Character a, Character b)
    {
        a.CheckCamp(b);
        // Whoever rides a carrier is judged together with it.
        a.CheckCamp(b.CurrentCarrier);
    }

    /// <summary>The character has changed sides.</summary>
    public void CampChange(Character? character)
    {
        if (character == null) return;
        // Must come before CheckEntity, or it would remove the relations just found.
        ClearCamp(character.code);
        character.ClearTargetList();
        CheckEntity(character);
        BattleUIManager.Instance.CharacterCampChange(character);
        ResetCharacterLOD(character);
    }

    /// <summary>Makes everybody forget what the object was to them.</summary>
    void ClearCamp(ulong code)
    {
        foreach (var list in m_characters.Values)
            foreach (var character in list) character.RemoveCharacter(code);
        localPlayer?.RemoveCharacter(code);
    }
}
