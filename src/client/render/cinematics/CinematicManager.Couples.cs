using Mirad;
using VeRazov;

namespace UniCinematic;

// In the cinematics of weddings and dates the couple's own characters appear.
public sealed partial class CinematicManager
{
    /// <summary>The data id of the actor that represents the player's date.</summary>
    private const int PartnerOfDate = -1;

    // Its text has pairs of a part of a file path and a clip name; its lists start with the data ids of the man's and the woman's role.
    private globalSetupTextData? m_curModifyModelSetting;
    private bool m_curModifyFlag;

    private static globalSetupTextData? FindCoupleSetting(string path) =>
        ((string[])["CinematicDating", "CinematicWedding"]).Select(globalSetupTextData.Get)
        .FirstOrDefault(setting => CinematicsOf(setting).Any(cinematic => path.Contains(cinematic.File)));

    private static IEnumerable<(string File, string Clip)> CinematicsOf(globalSetupTextData? setting) =>
        (setting?.Param ?? "").Split(',').Chunk(2).Where(pair => pair.Length == 2).Select(pair => (pair[0], pair[1]));

    private bool IsCinematicOfCouple(string name) => CinematicsOf(m_curModifyModelSetting).Any(cinematic => cinematic.Clip == name);

    private CinematicObject? LendPartner(int dataID)
    {
        var role = m_curModifyFlag ? m_curModifyModelSetting?.Param2?.FindIndex(row => row is [var id, ..] && id == dataID) ?? -1 : -1;
        if (role < 0 || FindPartner(isWoman: role > 0) is not { } partner) return null;
        Dismount(partner);
        var actor = CinematicObject.Create(partner);
        actor?.LeaveHome();
        return actor;
    }

    private void Dismount(Player rider)
    {
        var (code, mount) = (rider.code, rider.MountState);
        if (mount == 0) return;
        rider.SyncMountState(0);
        m_currentCinematicClip?.Borrow(code, () =>
        {
            if (rider.code == code) rider.SyncMountState(mount);
        });
    }

    private static Player? FindPartner(bool isWoman) => Scene.currentMapAI is EMapAI.TripleHouse or EMapAI.Dating
        ? Scene.FindEntity(isWoman ? MarryManager.Instance.WomanCode : MarryManager.Instance.ManCode) as Player
        : DatingActionManager.Instance.GetPlayerWithSex(isWoman ? 1 : 0);

    /// <summary>The partner of a date may come into view after the cinematic has started.</summary>
    protected override void Dress(CinematicObject actor)
    {
        if (m_curModifyModelSetting == null || actor is not { DataID: PartnerOfDate, pattern: { } standIn }
            || Scene.currentMapAI != EMapAI.Dating) return;
        if (Scene.remotePlayers is not [var partner, ..] || partner.dataId == standIn.dataId) return;
        standIn.code = CharacterUtils.GenerateCode((int)GameSceneManager.GenerateId(), ObjectType.Player);
        standIn.SetBaseProp(CharacterBaseAttribute.Career, partner.dataId);
        if (standIn is not Player player) return;
        // Equipment only fits the skeleton of its own career.
        player.InitAvatarController(partner.dataId);
        foreach (var worn in partner.AvatarController?.avatarUnitModelInfos ?? [])
            if (worn?.equipData is { } piece) player.EquipWithEquipmentAndLevel((uint)piece.ID, worn.equipLevel);
    }
}
