namespace Mirad;

/// <summary>Where the player's car is received ("rec") and where it is delivered ("com"): the map, the person, and the car that stands for it there.</summary>
public sealed record ConvoyTransData(
    uint recMapDataID, uint recNpcDataID, uint recVehicleNpcID, uint comMapDataID, uint comNpcDataID, uint comVehicleNpcID);
