using Common;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// Machines, from the server's lists and from the map's own file.
public partial class GameSceneManager
{
    private sealed partial class OfMap
    {
        /// <summary>The latest record of each machine whose model is still loading.</summary>
        public readonly Dictionary<ulong, CharacterUtils.MachineInitInfo> ComingMachines = [];
    }

    /// <summary>Creates a machine once its model is loaded; an existing one only gets the new state.</summary>
    /// <param name="position">The position from the map's file, if it has one.</param>
    public void LoadMachineTrap(LookInfoMachineTrap trapInfo, Transform? position)
    {
        if (StillHere<Dungeon>(trapInfo.m_id) is { } known)
        {
            known.UpdateState(trapInfo.m_stat);
            return;
        }
        if (Dungeon_machineData.Get(trapInfo.m_dataID) is not { } row) return;
        var record = new CharacterUtils.MachineInitInfo(trapInfo);
        _map.ComingMachines[record.m_id] = record;
        GameAssetsLoader.LoadModelFromFileAsync(record.GetResourcePath(), model =>
        {
            // Returned to the pool, from where the machine takes it.
            GameAssetsLoader.Release(model);
            // Meanwhile the server may have changed or removed the machine, or the map may have been left.
            if (_map.ComingMachines.GetValueOrDefault(record.m_id) != record) return;
            _map.ComingMachines.Remove(record.m_id);
            if (LoadMachine((MachineType)row.Type, record) is { } machine)
                KivoUtils.CopyTransformRT(position, machine.transform);
        });
    }

    private Dungeon? LoadMachine(MachineType type, CharacterUtils.MachineInitInfo record) => type switch
    {
        MachineType.CemeteryFlag => LoadAttackableDungeon<CemeteryFlag>(record),
        MachineType.Glory => LoadAttackableDungeon<Glory>(record),
        MachineType.Pot => LoadAttackableDungeon<Pot>(record),
        MachineType.Helper => LoadAttackableDungeon<Helper>(record),
        MachineType.Pillar => LoadAttackableDungeon<Pillar>(record),
        MachineType.Spring => LoadPassiveDungeon<Spring>(record),
        MachineType.ManorFlag => LoadPassiveDungeon<ManorFlag>(record),
        MachineType.Blade => LoadPassiveDungeon<BladeMachine>(record),
        MachineType.LandMine => LoadPassiveDungeon<LandMineMachine>(record),
        MachineType.Chest => LoadPassiveDungeon<Chest>(record),
        MachineType.BossCemetery => LoadPassiveDungeon<BossCemetery>(record),
        MachineType.Fire => LoadActiveMachine<FireMachine>(record),
        _ => null,
    };

    public T? LoadActiveMachine<T>(CharacterUtils.MachineInitInfo info) where T : ActiveDungeon, new() => LoadEntity<T>(info, ActiveDungeon.Add);

    public T? LoadPassiveDungeon<T>(CharacterUtils.MachineInitInfo info) where T : PassiveDungeon, new() => LoadEntity<T>(info, machine =>
    {
        PassiveDungeon.Add(machine);
        HUDManager.Instance.AddHUD(machine);
    });

    public T? LoadAttackableDungeon<T>(CharacterUtils.MachineInitInfo info) where T : AttackableDungeon, new() => LoadEntity<T>(info, machine =>
    {
        attackableObjects.Add(machine);
        if (machine.GetDungeonType() != MachineType.Pot) HUDManager.Instance.AddHUD(machine);
    });
}
