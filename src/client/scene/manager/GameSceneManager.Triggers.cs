using System.Globalization;
using MapElement;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// The scene's support for triggers: deaths for which they wait, and actions that they start by id.
public partial class GameSceneManager
{
    private const int PushSteps = 12;

    private sealed partial class OfMap
    {
        public readonly DeadTriggers DeadTriggers = new();
    }

    /// <param name="m_CharacterID">The ids of the characters that still have to die.</param>
    public sealed record DeadTrigger(List<int> m_CharacterID, Action m_callBack);

    /// <summary>
    /// Lets a trigger send its second message once all characters named in its first one are dead. If it names none, the next death
    /// of anybody will do, unless it sends that message when the player leaves.
    /// </summary>
    public void LoadDeadTrigger(Trigger trigger)
    {
        // The number of an area may also be that of a monster, which has nothing to do with it.
        if (trigger.OutMsgId == MessageId.UnDefine || trigger is SpecTrigger { InMsgId: MessageId.ActiveArea or MessageId.ActiveBossArea }) return;
        var awaited = new List<int>();
        foreach (var text in trigger.m_inArgs ?? [])
        {
            // It may also be the name of a cinematic.
            if (int.TryParse(text, CultureInfo.InvariantCulture, out var id)
                && (FindSceneObject((uint)id) is MonsterStub or CollectionStub || AIPlayerBaseData.Get(id) != null))
                awaited.Add(id);
        }
        if (awaited.Count == 0 && trigger is SpecTrigger) return;
        AddDeadTrigger(awaited, () =>
        {
            if (trigger != null) trigger.DoTriggerOut();
        });
    }

    public void AddDeadTrigger(List<int> characters, Action callBack) => _map.DeadTriggers.Add(characters, callBack);

    public void ActiveDeadTrigger(Entity entity) => _map.DeadTriggers.Report(id => entity.code == CharacterUtils.GenerateCode(id, ObjectType.Monster)
        || entity.code == CharacterUtils.GenerateCode(id, ObjectType.Collection)
        || entity.code == CharacterUtils.GenerateCode(id, ObjectType.Player));

    /// <summary>Activates everything on the map that has this id.</summary>
    public void ActiveTrigger(int triggerID)
    {
        foreach (var element in MapObjects.Where(element => element.m_id == triggerID).ToList())
        {
            switch (element)
            {
                case Trigger trigger: trigger.DoTriggerIn(); break;
                case CinematicTrigger cinematic: cinematic.DoTriggerIn(); break;
                case DialogueTrigger talk: talk.DoTriggerIn(); break;
            }
        }
    }

    public void ActiveCinema(int cinama)
    {
        foreach (var cinematic in MapObjects.OfType<CinematicTrigger>().Where(cinematic => cinematic.m_id == cinama).ToList())
            cinematic.DoTriggerIn();
    }

    public void CreateTalk(AITriggerData trigger) => DoWaitDialogue(Ids(trigger.param));

    /// <summary>Activates the cinematics that still wait for a monster that has now appeared.</summary>
    public void CheckCinematicTrigger(int monsterID)
    {
        foreach (var cinematic in MapObjects.OfType<CinematicTrigger>())
            if (cinematic.enableTrigger && cinematic.m_triggerMonsterId == monsterID) cinematic.GameObject.SetActive(true);
    }

    private static List<int> Ids(string text) =>
        text.Length == 0 ? [] : [.. text.Split('|').Select(part => int.Parse(part, CultureInfo.InvariantCulture))];

    /// <summary>Sets up the exits of the map, and what blocks and opens them.</summary>
    public void OpenTeleport()
    {
        foreach (var element in MapObjects)
        {
            if (element is DynamicBlocker blocker) OpenOnce(blocker);
            else if (IsTeleport(element)) element.m_isActive = true;
        }
    }

    public void OpenTeleport(uint id)
    {
        switch (FindSceneObject(id))
        {
            case DynamicBlocker blocker: OpenOnce(blocker); break;
            case JumpTrigger pad: pad.SetActive(true); break;
            case Trigger trigger when IsTeleport(trigger): trigger.m_isActive = true; break;
            case Trigger trigger: trigger.DoTriggerIn(); break;
        }
    }

    private static void OpenOnce(DynamicBlocker blocker)
    {
        if (blocker.m_openBlocker) return;
        blocker.m_openBlocker = true;
        blocker.Open();
    }

    private static bool IsTeleport(SceneObject element) => element is Trigger { InMsgId: MessageId.Teleport or MessageId.TeleportInSameMap };

    public List<Trigger> GetTeleportTrigger() => [.. MapObjects.Where(IsTeleport).Cast<Trigger>()];

    /// <summary>The last exit or city function whose volume contains this point at the player's height.</summary>
    public SceneObject? IsInTrigger(float x, float z, out float range)
    {
        SceneObject? found = null;
        range = 0;
        var place = new Vector3(x, localPlayer?.position.y ?? 0, z);
        foreach (var element in MapObjects)
        {
            if (element is not (UITrigger or Trigger { InMsgId: MessageId.Teleport }) || !element.IsInTrigger(place, out var reach))
                continue;
            (found, range) = (element, reach);
        }
        return found;
    }

    public bool CheckPlayerIsInCampTrigger(uint tgid) =>
        FindSceneObject(tgid) is Trigger trigger && localPlayer is { } player && trigger.IsInTrigger(player.position, out _);

    /// <summary>Closes the boss areas that the player has left without an event from their triggers.</summary>
    public void UpdateTrigger()
    {
        if (localPlayer is not { } player) return;
        foreach (var trigger in MapObjects.OfType<Trigger>().ToList())
            if (trigger.OutMsgId == MessageId.DeActiveBossArea && !trigger.IsInTrigger(player.position, out _))
                trigger.DoTriggerOut();
    }

    /// <summary>A player who arrives inside an exit is moved beside it.</summary>
    public void ForceLocalPlayerOutTrigger()
    {
        if (localPlayer is not { } player) return;
        if (IsInTrigger(player.position.x, player.position.z, out var range) is { } trigger)
        {
            if (range > 0) player.SetPosition(Beside(trigger, player, range).GetTerrainPosition(), true);
            else if (FindDefualtStartPoint() is { } start) player.SetPosition(start, true);
        }
        player.CheckCameraOffset();
        if (IsBlocked(player.position) && FindDefualtStartPoint() is { } free) player.SetPosition(free, true);
        SceneLoader.Instance.LoadBlocksAround(player.position);
        player.OnTriggerSkill(ETriggerSkillType.EnterMap);
    }

    private bool IsBlocked(Vector3 place) => m_navigator?.IsBlocked(place.x, place.z, true) == true;

    private Vector3 Beside(SceneObject trigger, LocalPlayer player, float range)
    {
        var center = trigger.Transform.Position;
        // Horizontal, so that slopes don't shorten the distance. From the exact centre, the player moves in the direction it faces.
        var outwards = player.position2d - new Vector2(center.x, center.z);
        var direction = outwards == Vector2.Zero ? player.GetFacingDirection2d() : outwards.Normalized;
        var way = new Vector3(direction.x, 0, direction.y) * (range + 2 * player.LogicBodyRadius);
        for (var step = 0; step < PushSteps; step++)
        {
            var place = center + Quaternion.Euler(0, step * 360f / PushSteps, 0) * way;
            if (!IsBlocked(place)) return place;
        }
        return center + way;
    }
}
