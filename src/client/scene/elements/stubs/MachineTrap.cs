/*
 * Creates a machine through NearStub's frame check, which asks MayCreate, compares the distance,
 * calls Create and retires the stub. Create also hands over the stub's Transform. The other
 * methods work on the model, effect and animation kept in the stub's fields, and OnUninitialize
 * releases the effect and the model.
 */
using Mirad;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace MapElement;

/// <summary>Creates its machine when the player comes near.</summary>
public sealed class MachineTrap : NearStub
{
    public enum RunType { Continue = 0, CdGap = 1, Once = 2 }

    // May be saved in a map, but the machine doesn't need it.
    [NotData] public Transform? m_firePoint;
    [NotData] public GameObject? machineModle;
    [NotData] public VFXBase? m_vfx;
    /// <summary>
    /// Has no NotData, unlike the other fields here, so it is written to the map's XML.
    /// </summary>
    public bool running;
    [NotData] public RunType runType = RunType.Once;
    [NotData] public float runCD, goneCD;
    [NotData] public AnimationPlayer? anim;

    public override ESceneElementType GetElementType() => ESceneElementType.MachineTrap;

    protected override string? RecordName => Dungeon_machineData.Get(m_dataId)?.Name;

    // On the wild map the machines belong to the guild that owns it; without an owner there are none.
    protected override bool MayCreate()
    {
        if (GameSceneManager.Instance.currentMapAI != EMapAI.WildMap) return true;
        // Must come before the guild's check: until the state has arrived the stub just asks again
        // in the next frame, whereas a guild of 0 read too early would retire it.
        if (!BattleManager.Instance.m_wildStateInit) return false;
        if (BattleManager.Instance.m_guildID != 0) return true;
        // Ends the check in each frame; the stub asks again only after Rearm.
        Retire();
        return false;
    }

    internal override ulong Code => CharacterUtils.GenerateCode(m_id, ObjectType.MachineTrap);

    internal override void Create()
    {
        var place = Transform.LocalPosition;
        var look = new LookInfoMachineTrap
        {
            m_id = Code, m_dataID = unchecked((ushort)m_dataId),
            m_x = place.x, m_y = place.z, m_stat = 1, m_rotw = Facing,
        };
        GameSceneManager.Instance.LoadMachineTrap(look, Transform);
    }

    public void PlayAttackAnimation() => anim?.Play("attack", WrapMode.Once, true, 1, 1, 0);

    public bool InitRunProps(Dungeon_machineData data)
    {
        // Fire gets CdGap, Blade gets Continue and any other type Once. The result is true in
        // every case.
        runType = (MachineType)data.Type switch { MachineType.Fire => RunType.CdGap, MachineType.Blade => RunType.Continue, _ => RunType.Once };
        goneCD = 0;
        return true;
    }

    public void AddSphereCollider(GameObject o)
    {
        // Without a row the object gets no collider. A repeated call adjusts the existing one.
        if (Dungeon_machineData.Get(m_dataId) is not { } row) return;
        var sphere = o.GetOrAdd<SphereCollider>();
        (sphere.Radius, sphere.IsTrigger) = (row.Range, true);
    }

    protected override void OnUninitialize()
    {
        UnLoadVfx();
        UnloadModel();
    }

    public void UnLoadVfx()
    {
        // Removed by its id at once; clearing the field then makes a second call do nothing.
        if (m_vfx != null) VFXManager.Instance.RemoveImmediate(m_vfx.id);
        m_vfx = null;
    }

    public void UnloadModel()
    {
        // The stub owns this model, so other holders of the object lose it here.
        if (machineModle != null) DestroyNow(machineModle);
        machineModle = null;
    }
}
