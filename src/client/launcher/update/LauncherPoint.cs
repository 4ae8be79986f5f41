namespace Launcher;

/// <summary>The steps of a start that are reported to the operator.</summary>
public enum LauncherPoint
{
    NetworkChecked = 1003,
    Launched = 10010,
    UpdateAsked = 10040,
    UpdateStarted = 10050,
    ExpansionVersion = 10051,
    Expansion = 10052,
    Transfer = 10060,
    LocalVersion = 10070,
    RemoteVersion = 10080,
    Client = 10090,
    Maps = 10100,
    Check = 10110,
    Repair = 10120,
    Decompression = 10130,
    UpdateFinished = 10140,
    GameStarted = 10150,
}
