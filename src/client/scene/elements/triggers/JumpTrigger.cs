using Common;
using Mirad;
using VeRazov;
using ZuzOzidi;

namespace MapElement;

/// <summary>Throws players who step on it to another position, where the next pad may throw them further.</summary>
public sealed class JumpTrigger : ShapedElement
{
    private const int ShortestPath = 5;

    public string m_vfxPath = Effects;
    public Vector3 m_targetPosition;
    /// <summary>The jump pad at the target; below 1 for none.</summary>
    public int m_nextTriggerID = -1;

    private VFXBase? m_vfx;
    private Transform? m_vfxRoot;
    private List<Player>? m_playersInTrigger;

    public override ESceneElementType GetElementType() => ESceneElementType.JumpTrigger;

    public Transform? VfxRoot { set => m_vfxRoot = value; }

    protected override bool TakesAnyCollider => true;

    protected override void OnInitilaize()
    {
        InitCollider();
        m_playersInTrigger ??= ListPool<Player>.Get();
    }

    protected override void OnUninitialize()
    {
        if (m_vfx != null) VFXManager.Instance.RemoveImmediate(m_vfx.id);
        m_vfx = null;
        if (m_playersInTrigger is not { } players) return;
        m_playersInTrigger = null;
        ListPool<Player>.Release(players);
    }

    public void SetActive(bool active)
    {
        if (active && m_vfx == null) CreateVFX();
        m_isActive = active;
    }

    public void CreateVFX()
    {
        if (m_vfxPath.Length < ShortestPath) return;
        VFXManager.Instance.AsyncRequireLoad<VFXffect>(EffectName(m_vfxPath), effect =>
        {
            // Meanwhile the map may have been left, or another load may have finished.
            if (effect?.transform is not { } place || this == null || m_playersInTrigger == null || m_vfx != null)
            {
                VFXManager.Instance.Remove(effect);
                return;
            }
            m_vfx = effect;
            KivoUtils.CopyTransformSRT(Transform, place);
            LieOnTerrain(place, m_vfxRoot);
        });
    }

    protected override bool Watches(Character character) => character.IsLocalPlayer();

    protected override void OnEntered(Collider other)
    {
        if (FindPlayer(other) is { } player && m_playersInTrigger?.Contains(player) == false)
            m_playersInTrigger.Add(player);
    }

    protected override void OnLeft(Collider other)
    {
        if (FindPlayer(other) is { } player) m_playersInTrigger?.Remove(player);
    }

    private static Player? FindPlayer(Collider body)
    {
        foreach (var entity in Scene.entities?.GetAll() ?? [])
            if (entity is Player { Controller: { } controller } player && controller == body) return player;
        return null;
    }

    protected override void OnFrame()
    {
        if (!m_isActive || m_playersInTrigger is not { Count: > 0 } players || m_triggerVolume is not { } volume)
            return;
        foreach (var player in players)
        {
            if (!player.CanJumpState() || !volume.Intersect(player.position, out _)) continue;
            var end = EndOfChain();
            // If this pad was the player's destination, the walk is over; otherwise the player would walk back.
            if (player is LocalPlayer { LocalAI.Goal: { } goal } local && volume.Intersect(goal.GetTerrainPosition(), out _))
                local.ClearMoveTarget();
            player.JumpTo(m_targetPosition, end);
            player.Update(Clock.Delta);
            // Only sent for the local player, since the request always moves its sender.
            if (player.IsLocalPlayer()) NetSender.Instance.SendRequestFlyMoveTo(end.x, end.z);
            // One player per frame.
            players.Remove(player);
            return;
        }
    }

    private Vector3 EndOfChain()
    {
        var last = this;
        var passed = new HashSet<JumpTrigger>();
        while (last.m_nextTriggerID >= 1 && passed.Add(last) && Scene.FindSceneObject((uint)last.m_nextTriggerID) is JumpTrigger next)
            last = next;
        return last.m_targetPosition;
    }
}
