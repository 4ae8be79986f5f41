namespace Tamsik.Update.Delegate;

/// <summary>Called at the end of a run.</summary>
/// <param name="value">Details of a failure, such as the missing disk space in bytes.</param>
public delegate void FinishCallback(bool success, int ret, double value, object? obj);

/// <param name="path">The new program's file, or its store address where only the store may install it.</param>
public delegate void ClientDownloadFinishCallback(bool success, string path);

/// <summary>Called when a flow needs the player's consent to a download of this many bytes.</summary>
public delegate void DownloadNoticeCall(long size);

/// <summary>Called when a flow begins.</summary>
public delegate void ActionCall(object? obj);

public delegate void TransResourceFinishCallback(bool success);

/// <summary>Downloads a new program instead of the launcher.</summary>
public delegate void CustomDownClientFunc(string url, string storeDir);

/// <summary>True for a packaged file that is not copied.</summary>
public delegate bool IsTransitionAssetCheckAction(string name);

public delegate void DefaultLog(string log);

public delegate void WarnLog(string log);

public delegate void ErrorLog(string log);
