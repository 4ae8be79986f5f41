using System.Globalization;
using Network.Messages;

namespace Mirad;

// The servers that an account has played on, most recent first, with its character there. Stored per account.
public static partial class WebTools
{
    private const char BetweenRecords = ',';
    private const char BetweenFields = '|';
    private const int ServerIDIndex = 0, UserNameIndex = 1, UserLevelIndex = 2, UserIconIndex = 3, UserCareerIndex = 4;

    public static List<LoginInfo> listLoginInfo { get; } = [];

    /// <summary>Loads the account's servers; without an account, those of the last one.</summary>
    public static void LoadLocalLoginInfos(string strAccount = "")
    {
        listLoginInfo.Clear();
        var account = string.IsNullOrEmpty(strAccount) ? CurrentAccount : strAccount;
        if (account.Length > 0) PraseInfo(StoredSettings.GetText(account));
    }

    /// <summary>Stores the character that the player last used on this server.</summary>
    public static void SetLatestServerInfo(string name, int level, int headIcon, int carrerID) =>
        SetLatestServerInfo(StoredSettings.GetInt("ServerID", -1), name, level, headIcon, carrerID);

    /// <inheritdoc cref="SetLatestServerInfo(string, int, int, int)"/>
    public static void SetLatestServerInfo(int serverId, string name, int level, int headIcon, int carrerID)
    {
        if (serverId < 0) return;
        LoadLocalLoginInfos("");
        listLoginInfo.RemoveAll(info => info.m_serverid == serverId);
        listLoginInfo.Insert(0, new()
        {
            m_serverid = (ushort)serverId, m_name = name, m_level = level, m_headid = headIcon,
            m_career = (short)carrerID
        });
        SaveLatestServerInfo();
    }

    public static void SaveLatestServerInfo()
    {
        if (CurrentAccount.Length > 0 && listLoginInfo.Count > 0)
            StoredSettings.SetText(CurrentAccount,
                string.Join(BetweenRecords, listLoginInfo.Select(info => string.Create(CultureInfo.InvariantCulture,
                $"{info.m_serverid}|{Escape(info.m_name)}|{info.m_level}|{info.m_headid}|{info.m_career}"))));
    }

    /// <summary>Adds the servers of a stored text. Invalid records are skipped.</summary>
    public static void PraseInfo(string loginInfo)
    {
        foreach (var record in loginInfo.Split(BetweenRecords))
            if (InfoOf(record.Split(BetweenFields)) is { } info) listLoginInfo.Add(info);
    }

    private static LoginInfo? InfoOf(string[] fields) => fields.Length > UserCareerIndex
        && ushort.TryParse(fields[ServerIDIndex], CultureInfo.InvariantCulture, out var server)
        && int.TryParse(fields[UserLevelIndex], CultureInfo.InvariantCulture, out var level)
        && int.TryParse(fields[UserIconIndex], CultureInfo.InvariantCulture, out var head)
        && short.TryParse(fields[UserCareerIndex], CultureInfo.InvariantCulture, out var career)
            ? new()
            {
                m_serverid = server, m_name = Uri.UnescapeDataString(fields[UserNameIndex]), m_level = level, m_headid = head,
                m_career = career
            }
            : null;

    private static string CurrentAccount => StoredSettings.GetText("m_platformAccount");

    // Escapes only the separators of the list, so that names stay readable in the settings.
    private static string Escape(string name) => name.Replace("%", "%25").Replace(",", "%2C").Replace("|", "%7C");
}
