namespace Mirad;

/// <summary>The result codes of downloads.</summary>
public static class CodeDefine
{
    public const int RET_SUCCESS = 1;

    /// <summary>The download is still running.</summary>
    public const int RET_INIT = 0;

    public const int RET_FAIL = -1;
    public const int RET_FAIL_EXCEPTION_DOWNLOAD = -2;
    public const int RET_SKIP_BY_ABORT = -3;
    public const int RET_FAIL_DISK_SPACE_INSUFFICIENT = -4;
}
