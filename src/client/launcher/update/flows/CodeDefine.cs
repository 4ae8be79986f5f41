namespace Tamsik.Update.Flow;

/// <summary>How a flow ended. Below 1 the update has failed.</summary>
public static class CodeDefine
{
    public const int RET_SUCCESS = 1;

    /// <summary>The player declined a download. What follows has nothing to do.</summary>
    public const int RET_SKIP_BY_CANCEL = 2;

    /// <summary>A new program is being installed, and this one ends.</summary>
    public const int RET_SKIP_BY_DOWNLOAD_APP = 3;

    /// <summary>The run begins again, with the package copied anew.</summary>
    public const int RET_SKIP_BY_FORCE_TRANS_RESOURCE = 4;

    /// <summary>The files are left for the game to fetch while it runs.</summary>
    public const int RET_SKIP_BY_BACKDOWNLOAD = 5;

    /// <summary>This installation takes no updates.</summary>
    public const int RET_SKIP_BY_DISABLEDOWNLOAD = 6;

    /// <summary>There is nothing newer. What follows has nothing to do.</summary>
    public const int RET_SKIP_BY_RESVERSION_EQUAL = 7;

    /// <summary>The program's own code has changed, and it has to start anew.</summary>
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
