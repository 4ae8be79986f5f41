/*
 * Routes two server messages, registered in BindSocial: the state of the guild's camp goes to
 * GuildCampAiManager, which also gets each loaded guild actor, while the charm leaders get their
 * effects here.
 */
using Network.Messages;
using VeRazov;

namespace Mirad;

// The server's messages about the guild's camp and the most charming players.
public partial class GameSceneManager
{
    public GuildActor? LoadGuildActor(CharacterUtils.MonsterInitInfo info) => LoadEntity<GuildActor>(info, GuildCampAiManager.Instance.AddActor);

    private void BindSocial()
    {
        Bind<GS2U_Guild_Camp_StateNotify>(static msg => GuildCampAiManager.Instance.OnMsg_GS2U_Guild_Camp_StateNotify(msg));
        Bind<GS2U_CharmTopFirst>(OnNetMessage);
    }

    private void OnNetMessage(GS2U_CharmTopFirst msg)
    {
        // A leader who isn't found in this scene is skipped, but BattleManager still receives both
        // ids.
        FindCharacter(msg.m_charmPlayerID)?.SetVFXFlag(ECharacterVFXFlag.Charm, true);
        FindCharacter(msg.m_cherishPlayerID)?.SetVFXFlag(ECharacterVFXFlag.Cherish, true);
        (BattleManager.Instance.m_charmPlayerID, BattleManager.Instance.m_cherishPlayerID) = (msg.m_charmPlayerID, msg.m_cherishPlayerID);
    }
}
