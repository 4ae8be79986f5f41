namespace Tamsik.Update.Delegate;

/// <summary>The end of a run.</summary>
/// <param name="value">Goes with a failure, such as the bytes that are missing on the disk.</param>
public delegate void FinishCallback(bool success, int ret, double value, object? obj);

/// <param name="path">The new program's file, or where only a store may install it, its address.</param>
public delegate void ClientDownloadFinishCallback(bool success, string path);

/// <summary>A flow waits for the player's consent to a download of so many bytes.</summary>
public delegate void DownloadNoticeCall(long size);

/// <summary>A flow begins.</summary>
public delegate void ActionCall(object? obj);

public delegate void TransResourceFinishCallback(bool success);

/// <summary>Fetches a new program in the launcher's place.</summary>
public delegate void CustomDownClientFunc(string url, string storeDir);

/// <summary>True for a file of the package that is left out.</summary>
public delegate bool IsTransitionAssetCheckAction(string name);

public delegate void DefaultLog(string log);

public delegate void WarnLog(string log);

public delegate void ErrorLog(string log);
