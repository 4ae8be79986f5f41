/*
 * Carries out what the triggers of a map ask for. Handle is the entry: it passes a message for a
 * particular entity on to that entity, and sorts the rest by msgId to a method that reads the
 * values and acts on the scene, the panels, the camera or the server. Values are read one after
 * another, so each method has to read them in the order in which they were written. Cinematics go
 * through PlayInTurn, which waits for a free screen. Two things are kept between messages: the
 * script functions, which InitUITriggerManager has to set before buttons can appear, and the area
 * entered last.
 */
using System.Globalization;
using Common;
using MapElement;
using Network;
using Network.Messages;
using VeRazov;
using ZuzOzidi;
using Message = ZuzOzidi.Message;

namespace Mirad;

/// <summary>Executes the messages that the triggers of a map send.</summary>
internal sealed partial class SceneMessageHandler(GameSceneManager scene)
{
    // The value in the message about a city function when the player leaves it.
    private const ulong LeftReceiver = 1;

    private const int FirstPanelAboveMenu = 103;
    /// <summary>
    /// The numbers by which the server is told which of the two sides the player enters or leaves.
    /// </summary>
    private const int SideO = 1, SideX = 2;

    /// <summary>
    /// Null until InitUITriggerManager has found its script. They are called with "?.", so a
    /// message about a city function shows no button until then.
    /// </summary>
    private LuaFunction? m_showInMainMenu, m_hideInMainMenu, m_openPanel;
    private bool m_isInitUITrigger;
    /// <summary>The area that the player has entered last.</summary>
    private int _area;

    /// <summary>The script function that opens the panel of a city function.</summary>
    public LuaFunction? OpenPanel => m_openPanel;

    private static BattleUIManager Panels => BattleUIManager.Instance;

    /// <summary>Sets the script functions that show what can be done at a place.</summary>
    public void InitUITriggerManager(string path)
    {
        // The flag is set only after the script has run, so a call that fails here can be repeated
        // later, while a call after a success changes nothing.
        if (string.IsNullOrEmpty(path) || m_isInitUITrigger || LuaScriptManager.Instance.OrNull()?.RunIns(path) is not { } script)
            return;
        m_showInMainMenu = script.RawGetFunction("showInMainMenu");
        m_hideInMainMenu = script.RawGetFunction("hideInMainMenu");
        m_openPanel = script.RawGetFunction("openPanel");
        m_isInitUITrigger = true;
    }

    /// <summary>Only the button of a city function still has to be hidden on the next map.</summary>
    public static bool OutlivesMap(Common.BitMsger.BaseMessage message) => message is Message { toId: LeftReceiver };

    /// <summary>False when the receiver doesn't exist.</summary>
    public bool Handle(Message message)
    {
        // Receivers 0 and 1 are handled below; a larger number is the code of an entity. The
        // result is then the entity's own answer, or false if there is none.
        if (message.toId > LeftReceiver) return scene.FindEntity(message.toId)?.HandleGameMessage(message) ?? false;
        // During a wedding some triggers only work for the couple.
        if (scene.currentMapAI == EMapAI.TripleHouse && MarryManager.Instance.isActiveTrigger((uint)message.fromId))
            return true;
        switch (message.msgId)
        {
            case MessageId.ActiveMapObject: ActivateMapObjects(message, true); break;
            case MessageId.DeActiveMapObject: ActivateMapObjects(message, false); break;
            case MessageId.ActiveCameraControl: MoveCamera((uint)message.Read<int>()); break;
            case MessageId.DeleteObject: Delete((uint)message.Read<int>()); break;
            case MessageId.ExitScene when scene.IsGuideScene: scene.ExitGuideScene(); break;
            case MessageId.UITrigger: ShowFunction(message); break;
            // Arguments are evaluated from left to right, so the name is read before the delay.
            // The delay comes in milliseconds: 1500 becomes 1.5 seconds.
            case MessageId.CinematicTrigger: PlayCinematic(message.Read<string>(), message.Read<int>() / 1000f); break;
            case MessageId.AddSkill: AddSkills(message.Read<string>(), message.fromId); break;
            // Ids reads from the message while it is enumerated, and a second pass would go on
            // where the first ended. The list keeps the ids for repeated use.
            case MessageId.ActiveServerTrigger: ActivateOnServer([.. Ids(message)]); break;
            case MessageId.DialogueTrigger: Talk(message.Read<string>()); break;
            case MessageId.Bubble: Speak(message.Read<int>()); break;
            case MessageId.CinematicJumperTrigger: JumpWithCinematic(message); break;
            case MessageId.ActiveArea: PassArea(message.Read<int>(), true); break;
            case MessageId.DeActiveArea: PassArea(message.Read<int>(), false); break;
            case MessageId.ActiveBossArea: PassBossArea(message.Read<int>(), true); break;
            case MessageId.DeActiveBossArea: PassBossArea(message.Read<int>(), false); break;
            case MessageId.EnterXOXArea: NetSender.Instance.SendEnterXoArea(SideX); break;
            case MessageId.ExitXOXArea: NetSender.Instance.SendExitXoArea(SideX); break;
            case MessageId.EnterXOOArea: NetSender.Instance.SendEnterXoArea(SideO); break;
            case MessageId.ExitXOOArea: NetSender.Instance.SendExitXoArea(SideO); break;
            case MessageId.GuideSceneEquip: DressForGuide(); break;
            case MessageId.AddAIPlayer:
                foreach (var id in Ids(message)) BattleManager.Instance.CreateGuidePlayer(id);
                break;
        }
        // A message without a matching case counts as handled too, for example ExitScene outside
        // the guide map.
        return true;
    }

    // The rest of a message is filled with zeros.
    private static IEnumerable<int> Ids(Message message)
    {
        while (message.reader.Remaining >= sizeof(int) && message.Read<int>() is > 0 and var id) yield return id;
    }

    private void Delete(uint code)
    {
        if (scene.FindEntity(code) is not { } entity) return;
        entity.VfxPlayer?.StopAll();
        scene.PostRemove(code);
    }

    private void MoveCamera(uint id)
    {
        // Zero, an unknown id and an object that isn't a CameraStub all leave the camera as it is.
        if (id == 0 || (scene.FindSceneObject(id) as CameraStub) is not { } stub) return;
        var cameras = CameraManager.Instance;
        cameras.cameraControl.OrNull()?.SetCameraInterpolateInfo(stub.m_cameraDistance, stub.m_cameraPitch, stub.m_cameraYaw,
            stub.m_cameraChangeSpeed);
        // An index outside the list of curves gives null, so the camera moves without shaking.
        if (GameConfigManager.Instance.m_cameraSceneShakeCurve?.ElementAtOrDefault(stub.m_cameraShakeCurveID) is { } curve)
            cameras.DoCameraShake(CameraShaker.Type.Vertical, curve, stub.m_shakeSound, stub.m_cameraShakeTime, stub.m_maxShakeCount,
                stub.m_intervalTime);
    }

    private void ShowFunction(Message message)
    {
        var function = message.Read<int>();
        // This comes before the check for the cruise, so that the button is hidden even while the
        // player takes part in one.
        if (message.toId == LeftReceiver)
        {
            m_hideInMainMenu?.Tell();
            return;
        }
        if (MarryCruiseManager.Instance.IsLocalPlayerCurising()) return;
        Panels.CloseWorldMap();
        // The player was on the way to this very trigger, so the panel opens without a click.
        // Clearing the destination keeps it from opening by itself at the next visit.
        if (scene.localPlayer?.HasFlag(ECharacterFlag.PathFinding) == true && (ulong)scene.DestinationTriggerID == message.fromId)
        {
            UIManager.Instance.PutAwayTopScene(FirstPanelAboveMenu);
            // The script that has sent the player here may have cleared the screen.
            UIManager.Instance.ShowBeHideScene();
            m_openPanel?.Tell((double)function);
            scene.DestinationTriggerID = 0;
        }
        // The button appears even if the panel has just been opened, but not at the trigger of the
        // current task.
        if (message.fromId != (ulong)TaskManager.Instance.GetCurrentTaskTriggerID())
            m_showInMainMenu?.Tell((double)function);
    }

    private void JumpWithCinematic(Message message)
    {
        // All values are read before anything is decided: the name, the delay, the career, then x,
        // y and z. Another order would mix them up.
        var cinematic = message.Read<string>();
        int delay = message.Read<int>(), career = message.Read<int>();
        var target = new Vector3(message.Read<float>(), message.Read<float>(), message.Read<float>());
        if (scene.localPlayer is not { CanWalk: true } player) return;
        // The cinematic belongs to one career. Other careers, and jumps without a cinematic, are
        // simply teleported.
        if (cinematic.Length == 0 || career != player.dataId)
        {
            scene.Teleport(target, false);
            return;
        }
        // The move is part of the cinematic's callback. If the same cinematic is already running
        // or waiting, PlayInTurn drops this request, and the jump with it.
        PlayInTurn(cinematic, () => scene.StartCinematicBefore(() =>
        {
            Panels.StopBattleTip();
            player.SetPosition(target, true);
            CameraManager.Instance.SetCameraTarget(player, true);
            scene.ForceSyncLocalHerosPosition();
        }, cinematic, delay / 1000f));
    }

    private void Talk(string lines)
    {
        // A task's trigger may have no lines.
        if (lines.Length > 0)
            scene.DoWaitDialogue([.. lines.Split('-').Select(id => int.Parse(id, CultureInfo.InvariantCulture))]);
    }

    private void Speak(int line)
    {
        // Nothing is said if the line has no row or the player has no body yet.
        if (CutsenceData.Get(line) is { } row && scene.localPlayer is { gameObject: { } body } player)
            PopDialogManager.Instance.TryGetFreeText(body, player.code, TextManager.Instance.GetStringByName(row.Message), Color.White, 2);
    }

    private void ActivateOnServer(List<int> ids)
    {
        if (ids.Count == 0) return;
        // On a map that runs locally the triggers fire here; otherwise the server is asked to fire
        // them.
        if (!scene.isLocalMode)
        {
            NetSender.Instance.SendRequestMoveTrigger([.. ids.Select(id => new TriggerInfo { m_triggerId = (uint)id })]);
            return;
        }
        // ToList finishes the search before the first trigger fires, so a trigger may change the
        // map's objects without breaking the loop.
        foreach (var trigger in scene.MapObjects.OfType<Trigger>().Where(trigger => ids.Contains(trigger.m_id)).ToList())
            trigger.DoTriggerIn();
    }

    private void PassArea(int area, bool enters)
    {
        // Where two areas overlap, the player enters the next one before it leaves the last. Some maps don't name the one that is left.
        var counts = enters || area == 0 || area == _area;
        // Entering 1 and then 2 leaves 2 here, so the late exit from 1 doesn't count and the
        // display for 2 stays. An exit from 2, or from 0, does count.
        if (enters) _area = area;
        switch (scene.currentMapAI)
        {
            case EMapAI.Tower when enters: GhostGoManager.Instance.OnEnterBuildArea(area); break;
            case EMapAI.Tower when counts: GhostGoManager.Instance.OnOutBuildArea(); break;
            case EMapAI.Arena3v3:
                if (enters) Panels.ShowPointProcess(area);
                else if (counts) Panels.HidePointProcess();
                // The server hears of every entry (1) and exit (2), including exits that don't
                // count for the panel.
                NetSender.Instance.CroFightRingInOutArea(area, enters ? 1 : 2);
                break;
        }
    }

    // On the guide map the player wears equipment from much later in the game.
    private void DressForGuide()
    {
        if (scene.localPlayer is not { } player) return;
        // Each row of the player's career is put on in turn, and the skin is updated after its
        // equipment and wing. A missing table or list counts as empty.
        foreach (var key in Character_CreateData.Keys() ?? [])
        {
            if (Character_CreateData.Get(key) is not { } row || row.Career != player.dataId) continue;
            foreach (var item in row.Show_Equip ?? []) player.EquipWithEquipmentAndLevel((uint)item, row.Strengthen);
            player.EquipWithWing((uint)row.Show_Wing);
            player.DoUpdateSkin(0);
        }
    }
}
