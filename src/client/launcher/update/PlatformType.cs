namespace Tamsik.Update.Enum;

/// <summary>How the game was installed: as one zip file, as a folder that only a store may replace, or as a plain folder.</summary>
public enum PlatformType { Android, IOS, Windows }
