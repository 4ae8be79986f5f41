/*
 * Tells platforms and their editor variants apart; an unset value is None.
 */
namespace Tamsik.Update.Platform;

public enum MyRuntimePlatform { None, AndroidEditor, IOSEditor, StandaloneEditor, Android, IOS, Standalone }
