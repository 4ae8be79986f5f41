namespace Tamsik.Update.Manager;

/// <summary>The kinds of calls that are queued for the main thread.</summary>
public enum ConvertFuncEnum { TransFunc, DownloadClientFunc, NoticeFunc, FinishFunc, ActionCallFunc, CheckResFunc }
