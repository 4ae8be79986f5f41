namespace Tamsik.Update.Flow;

/// <summary>The result codes of flows. Below 1 the update has failed.</summary>
public static class CodeDefine
{
    public const int RET_SUCCESS = 1;

    /// <summary>The player declined a download. The following flows do nothing.</summary>
    public const int RET_SKIP_BY_CANCEL = 2;

    /// <summary>A new program is being installed, and this one exits.</summary>
    public const int RET_SKIP_BY_DOWNLOAD_APP = 3;

    /// <summary>The run restarts and copies the package again.</summary>
    public const int RET_SKIP_BY_FORCE_TRANS_RESOURCE = 4;

    /// <summary>The game downloads the files while it runs.</summary>
    public const int RET_SKIP_BY_BACKDOWNLOAD = 5;

    /// <summary>Updates are disabled for this installation.</summary>
    public const int RET_SKIP_BY_DISABLEDOWNLOAD = 6;

    /// <summary>There is no newer version. The following flows do nothing.</summary>
    public const int RET_SKIP_BY_RESVERSION_EQUAL = 7;

    /// <summary>The program's own code has changed, so it has to restart.</summary>
    public const int RET_RESTART_APP = 8;

    public const int RET_INIT = 0;
    public const int RET_FAIL = -1;
    public const int RET_FAIL_DOWNLOAD_LOCAL_XML = -2;
    public const int RET_FAIL_DOWNLOAD_RES_XML = -3;
    public const int RET_FAIL_RES_XML_PATH_ERROR = -4;
    public const int RET_FAIL_DOWNLOAD_MAP_FILE = -5;
    public const int RET_FAIL_MAP_MD5_ERROR = -6;
    public const int RET_FAIL_LOCAL_XML_NOT_EXIST = -7;
    public const int RET_FAIL_RES_FILE_NOT_EXIST = -8;
    public const int RET_FAIL_RES_FILE_MD5_ERROR = -9;
    public const int RET_FAIL_PARSE_MAP_FILE = -10;
    public const int RET_FAIL_UNZIP_RES_FILE = -11;
    public const int RET_FAIL_PARSE_LOCAL_XML_FILE = -12;
    public const int RET_FAIL_SAVE_LOCAL_XML_FILE = -13;
    public const int RET_FAIL_PARSE_RES_XML_FILE = -14;
    public const int RET_FAIL_EXCEPTION_DOWNLOAD = -15;

    /// <summary>The package could not be unpacked.</summary>
    public const int RET_FAIL_TRANS_FAIL = -16;

    public const int RET_SKIP_BY_ABORT = -17;
    public const int RET_FAIL_DISK_SPACE_INSUFFICIENT = -18;
}
