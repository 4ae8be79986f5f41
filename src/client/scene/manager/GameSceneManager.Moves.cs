using Common;
using MapElement;
using Mirad.Engine;
using Mirad.Maths;
using Network;
using VeRazov;
using VisualEffect;
using VisualEffect.PostProcessing;
using ZuzOzidi;

namespace Mirad;

// Walks, stops and teleports the local player.
public partial class GameSceneManager
{
    // The way down in the maps with floors.
    private const int NextFloor = 9998;
    private const float Arrived = 0.1f;

    private sealed partial class OfMap
    {
        public int DestinationTrigger;
        public Teleportation? Teleportation;
    }

    /// <summary>The trigger that the player is walking to; its panel opens on arrival.</summary>
    public int DestinationTriggerID { get => _map.DestinationTrigger; set => _map.DestinationTrigger = value; }

    /// <summary>Walks to the target of a row in the table of ways, through the map's exit if it is on another map.</summary>
    public bool LocalPlayerMoveTo(int wayId)
    {
        if (UIMoveWayData.Get(wayId) is not { } way || way.NoMoveMap?.Contains(m_mapId) == true) return false;
        TaskManager.Instance.EndCurTask();
        if (way.Map == 0 || way.Map == m_mapId) return LocalPlayerMoveToTrigger(way.Trigger);
        return LocalPlayerMoveToTrigger(way.Map);
    }

    /// <summary>False when there is no such trigger, the player is controlled by hand, or is already there.</summary>
    public bool LocalPlayerMoveToTrigger(int triggerId)
    {
        if (SinglePanelManger.Instance.inputControlPanel is { isJoystickDragging: true } || localPlayer is not { } player)
            return false;
        if (FindSceneObject((uint)triggerId) is not { } trigger) return false;
        DestinationTriggerID = triggerId;
        var at = trigger.Transform.Position;
        var walks = player.SetMoveTarget(new Vector2(at.x, at.z), static () => UIVFXManager.Instance.StopPathFindingVFX());
        player.SetFlag(ECharacterFlag.PathFinding, true);
        var reach = Arrived;
        if (trigger is UITrigger && trigger.Get<SphereCollider>() is { } area && area != null)
            reach = MathF.Pow(area.Radius + player.LogicBodyRadius, 2);
        if (player.GetSqrDistance2d(at) < reach) return false;
        if (walks) UIVFXManager.Instance.PlayPathFindingVFX();
        return walks;
    }

    public void LocalPlayerTeleportNextFloorNpc_TheSeaOfDemons() => TeleportNextFloor();

    public void LocalPlayerTeleportNextFloorNpc_ColdWindForest() => TeleportNextFloor();

    private void TeleportNextFloor()
    {
        if (FindSceneObject(NextFloor) is not { } stairs) return;
        Teleport(FuncExtend.GetTerrainPosition(stairs.Transform.Position), true);
        DestinationTriggerID = NextFloor;
        localPlayer?.SetFlag(ECharacterFlag.PathFinding, true);
    }

    /// <summary>Teleports the local player within the map, with an effect at both positions.</summary>
    /// <param name="sendFlyMove">Report the new position to the server.</param>
    public void Teleport(Vector3 target, bool sendFlyMove)
    {
        // Passengers stay in their car.
        if (localPlayer is not { CanWalk: true } player) return;
        SceneLoader.Instance.LoadBlocksAround(target, useAsync: true);
        ClosePhotoPanel();
        player.BreakSkill();
        _map.Teleportation?.GiveUp();
        player.StartTeleport();
        _map.Teleportation = new(player, target, sendFlyMove);
        _map.Teleportation.Start();
    }

    /// <summary>Plays the wiggle effect once; null where it isn't available.</summary>
    /// <param name="time">In the effect's own time, which it passes to the callback each frame.</param>
    internal WiggleComponent? StartWiggleTeleport(
        float maxIntensity, float time, float maxSize, VisualEffectActionPerFrame? perFrame, VisualEffectAction? revert)
    {
        if (localPlayer?.props == null) return null;
        if (VisualEffectManager.Instance.EnableVisualEffect(CVisualEffectType.Wiggle, true) is not WiggleComponent { active: true } wiggle)
            return null;
        // The map may waver by itself.
        wiggle.SetDynmicWiggle(maxIntensity, time, maxSize, perFrame, revert, () => EnableImplementWiggle(true));
        return wiggle;
    }

    /// <summary>Ignores the local player's input, or lets go of it again. Its orders are dropped in both cases.</summary>
    public void FreezeLocalPlayer(Holder who, bool freezes)
    {
        DropLocalOrders();
        localPlayer?.InputHold.Set(who, freezes);
    }

    /// <summary>The local player forgets its target, and what it was about to do.</summary>
    public void DropLocalOrders()
    {
        if (localPlayer is not { } player) return;
        player.ClearCurrentSelection();
        if (player.actionCmdController is not { } controller) return;
        controller.Clear();
        controller.GetCmd().Reset();
    }

    /// <summary>Stops the local player, and keeps it from acting until it is made active again.</summary>
    public void StopLoaclCharacterAction(Holder who, bool active)
    {
        StopLocalPlayer();
        localPlayer?.HoldStill(who, !active);
    }

    /// <summary>Ends what the local player is doing.</summary>
    public void StopLocalPlayer()
    {
        if (localPlayer is not { } player) return;
        try
        {
            player.BreakSkill();
            player.actionCmdController?.StopAction();
            StandIdle(player);
        }
        catch (Exception e)
        {
            LogException(e);
        }
    }

    private static void StandIdle(Character character)
    {
        if (character.IsDead()) return;
        character.stateAutomat?.RequestTransitionTo((uint)EntityState.Idle);
        character.stateAutomat?.Update(0);
    }

    public void StopLocalMonsterMove()
    {
        foreach (var monster in monsters)
        {
            if (!monster.IsMoveState()) continue;
            // The server has its monsters walk on, and sends their ways only once.
            if (isLocalMode) monster.actionCmdController?.StopAction();
            StandIdle(monster);
        }
    }

    public void ForceSyncLocalHerosPosition() => localPlayer?.Relics?.ResetRelic();
}
