using MapElement;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// Concerns of the scene that are not built yet.
public partial class GameSceneManager
{


    // Photos.
    public void InitPhotoSetting() => Unbuilt.Report();
    public void ResetPhotoSetting() => Unbuilt.Report();
    private void CheckPhotoSetting(Character character) => Unbuilt.Report();
    public void ClosePhotoPanel() => Unbuilt.Report();

    // Machines, cars and statues.
    private Character? LoadRemoteConvoyCar(CharacterUtils.CarrierInitInfo record) => Unbuilt.Report<Character?>();
    private Character? LoadLocalConvoyCar(CharacterUtils.CarrierInitInfo record) => Unbuilt.Report<Character?>();
    private void ReleaseStormDCCharacter() => Unbuilt.Report();

    // The rest.
    private void UpdatePlayerInfo(GS2U_LookInfoPlayer_update msg) => Unbuilt.Report();
    private void CreateGameStringFontTexture() => Unbuilt.Report();
    internal void DressForGuide(bool on) => Unbuilt.Report();

    // The city that several servers share.
    public uint CurrentBorderServer => Unbuilt.Report<uint>();
    public int GetStormDCTransferCanGoCount(int gate) => Unbuilt.Report<int>();
    public List<uint> GetBorderServers(int gate) => Unbuilt.Report<List<uint>?>() ?? [];
    public void ReqGoBorder(uint server, uint door) => Unbuilt.Report();
    public void ReqGoStormDC() => Unbuilt.Report();
}

/// <summary>What makes a boss speak.</summary>
public enum BossTalkType
{
    None = 0, BirthCinemaEnd = 1, WithHp = 2, ReachWayPoint = 3, CounterAttackEnd = 4, TriggerEnter = 5, UseSkill = 6, TalkEnd = 7,
    StartTransfer = 8, EndTransfer = 9, StartRun = 10, EndRun = 11, WithAI = 12, WithOther = 13, WithTime = 14, WithStage = 15,
}

/// <summary>How detailed models and effects of a scene are.</summary>
public static class SceneModelL0D
{
    public const int LOD0 = 0, LOD1 = 1, MaxLOD = 1;
}
