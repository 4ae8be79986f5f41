/*
 * Passes most task messages on to TaskManager, but keeps the task NPCs itself. A full list
 * replaces the stored one; an update changes one stored NPC and, in a city, makes it appear or
 * disappear. The data sits in _login, so it outlasts a change of map.
 */
using MapElement;
using Network.Messages;
using VeRazov;

namespace Mirad;

// The server's messages about tasks, and the NPCs that appear and disappear with them.
public partial class GameSceneManager
{
    private sealed partial class OfLogin
    {
        public readonly List<TaskNpc> TaskNpcs = [];
        public int MainDungeon;
    }

    private List<TaskNpc> m_taskNpcData => _login.TaskNpcs;

    /// <summary>The map of the dungeon task that the player has begun; 0 for none.</summary>
    public int m_TriggerMainDungeonID { get => _login.MainDungeon; set => _login.MainDungeon = value; }

    private void BindTasks()
    {
        Bind<GS2U_TaskInfo>(static msg => TaskManager.Instance.TaskListMsg(msg));
        Bind<GS2U_TaskProgressUpdate>(static msg => TaskManager.Instance.TaskProgressUpdateMsg(msg));
        Bind<GS2U_TaskComplete>(static msg => TaskManager.Instance.TaskCompleteMsg(msg));
        Bind<GS2U_GuildTaskSync>(static msg => TaskManager.Instance.SetGuildTaskMsg(msg));
        Bind<GS2U_ActiveInfoList>(static msg => TaskManager.Instance.ActiveInfoListMsg(msg));
        Bind<GS2U_ActiveInfoUpdate>(static msg => TaskManager.Instance.ActiveInfoUpdateMsg(msg));
        Bind<GS2U_TaskNpcList>(OnNetMessage);
        Bind<GS2U_TaskNpcUpdate>(OnNetMessage);
    }

    private void OnNetMessage(GS2U_TaskNpcList msg)
    {
        m_taskNpcData.Clear();
        m_taskNpcData.AddRange(msg.m_taskNpcList ?? []);
    }

    private void OnNetMessage(GS2U_TaskNpcUpdate msg)
    {
        // An NPC that isn't in the list is ignored, so the full list has to arrive before its
        // updates.
        if (msg.m_taskNpc is not { } news || m_taskNpcData.Find(npc => npc.m_npcID == news.m_npcID) is not { } known)
            return;
        known.m_showState = news.m_showState;
        // Outside a city only the stored state changes.
        if (!IsCityScene) return;
        var code = CharacterUtils.GenerateCode((int)news.m_npcID, ObjectType.Npc);
        // State 0 removes the NPC. Any other state places it, but only if it isn't there yet and
        // the map has a stub for it, so a repeated update doesn't create a second one.
        if (news.m_showState == 0) PostRemove(code);
        else if (FindEntity(code) == null && FindSceneObject(news.m_npcID) is NpcStub place) PlaceNpc(place);
    }
}
