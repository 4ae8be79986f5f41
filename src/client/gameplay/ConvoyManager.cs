/*
 * Keeps one convoy message in convoyTransData, null until somebody sets it, for others to read or
 * replace. The methods here call Unbuilt.Report and leave that message untouched, Clear included.
 */
using VeRazov;

namespace Mirad;

/// <summary>The cars that players bring across the maps.</summary>
public partial class ConvoyManager : Singleton<ConvoyManager>
{
    public Network.Messages.GS2U_convoyTransData? convoyTransData { get; set; }
    public bool IsConvoyMap(int map) => Unbuilt.Report<bool>();
    public void HandleConvoyHost(Character car) => Unbuilt.Report();
    public void HandleConvoyVehicleNPC(Npc npc, bool created) => Unbuilt.Report();
    public void HandleRemotePlayerConvoy(RemotePlayer player) => Unbuilt.Report();
    public void Clear() => Unbuilt.Report();
    public void StartTeleport() => Unbuilt.Report();
}
