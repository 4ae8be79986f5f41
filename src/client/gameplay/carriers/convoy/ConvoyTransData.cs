namespace Mirad;

/// <summary>Where the player's car is received ("rec") and delivered ("com"): the map, the NPC, and the NPC that stands in for the car.</summary>
public sealed record ConvoyTransData(
    uint recMapDataID, uint recNpcDataID, uint recVehicleNpcID, uint comMapDataID, uint comNpcDataID, uint comVehicleNpcID);
