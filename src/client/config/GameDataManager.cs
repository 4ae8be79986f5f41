using System.Text;
using Common;

namespace Mirad;

/// <summary>Local data of each character: challenge records, voice clips, and the logs of the roulette.</summary>
public sealed class GameDataManager : Singleton<GameDataManager>
{
    private string playerID = "";
    private bool m_isInitOK;

    private const int MAX_CHALLENGE_DATA_COUNT = 50;
    private const int MAX_ROTARY_DATA_COUNT = 50;
    private const int MAX_VOICE_DATA_COUNT = 50;

    private static readonly (ChatChannels Channel, string Name)[] VoiceChannels =
    [
        (ChatChannels.Channel_World, "_World"),
        (ChatChannels.Channel_Scene, "_Scene"),
        (ChatChannels.Channel_CrossServer, "_CrossServer"),
        (ChatChannels.Channel_Guild, "_Guild"),
        (ChatChannels.Channel_Team, "_Team"),
        (ChatChannels.Channel_Private, "_Private"),
    ];

    private readonly Dictionary<ChatChannels, DataRing> _voices = [];
    private DataRing? _challenges;

    public static string ChallengeDataRootPath => PathUtils.STREAMINGASSETS_PATH + "/Data/Challenge/";
    public static string RotaryDataRootPath => PathUtils.STREAMINGASSETS_PATH + "/Data/Rotary/";
    public static string VoiceDataRootPath => PathUtils.STREAMINGASSETS_PATH + "/Data/Voice/";
    public static string ChatDataRootPath => PathUtils.STREAMINGASSETS_PATH + "/Data/Chat/";

    private string ChallengeDataRoot => $"{ChallengeDataRootPath}{playerID}/";
    private string VoiceDataRoot => $"{VoiceDataRootPath}{playerID}/";
    private string m_ChallengeFirstIndexKey => playerID + "ChallengeFirstIndex";
    private string m_ChallengeIndexKey => playerID + "ChallengeIndex";

    /// <summary>Switches to the data of the character that the player has chosen.</summary>
    public void InitLocalData()
    {
        var selected = StoredSettings.GetText("CurSelectPlayer", "");
        if (m_isInitOK && selected == playerID) return;
        SaveLocalData();
        playerID = selected;
        LoadLocalData();
        // The scripts write the chats. On a full disk, the next map tries again.
        m_isInitOK = Array.TrueForAll([ChallengeDataRoot, VoiceDataRoot, $"{ChatDataRootPath}{playerID}/"], FileUtils.CreateFolder);
    }

    private void LoadLocalData()
    {
        _challenges = new DataRing(MAX_CHALLENGE_DATA_COUNT, slot => $"{ChallengeDataRoot}Challenge_{slot}.data",
            m_ChallengeFirstIndexKey, m_ChallengeIndexKey, unusedOldest: 0);
        foreach (var (channel, name) in VoiceChannels)
        {
            _voices[channel] = new DataRing(MAX_VOICE_DATA_COUNT, slot => GetVoiceDataPath(channel, (sbyte)slot),
                $"{playerID}{name}_FirstIndex", $"{playerID}{name}_Index", unusedOldest: -1);
        }
    }

    /// <summary>Saves the start and end of all rings. Every write also does that for its own ring.</summary>
    public void SaveLocalData()
    {
        _challenges?.Save();
        foreach (var ring in _voices.Values) ring.Save();
    }

    public override void Uninitialize() => SaveLocalData();

    /// <summary>The first row of that id and quality, or null.</summary>
    public Character_AmbitData? GetCharacterAmbitData(int id, int quality)
    {
        foreach (var key in Character_AmbitData.Keys() ?? [])
        {
            if (Character_AmbitData.Get(key) is { } row && row.ID == id && row.Quality == quality) return row;
        }
        return null;
    }

    public PetBaseData? GetPetBaseData(int id) => PetBaseData.Get(id);

    // Reading and writing of records. Reading never throws: missing or damaged records are skipped.

    /// <summary>The last 50 challenge records, the oldest first.</summary>
    public List<string> ReadChallengeDatas() => _challenges?.ReadAll(ReadStringData) ?? [];

    public void WriteChallengeData(string text) => _challenges?.Add(path => WriteData(path, text));

    /// <summary>Stores a voice clip. False if it can't be written, or if the channel has no voice messages.</summary>
    public bool WriteVoiceData(ChatChannels channel, byte[] clip) =>
        _voices.GetValueOrDefault(channel)?.Add(path => WriteData(path, clip)) ?? false;

    public bool WriteVoiceData(byte channel, byte[] clip) => WriteVoiceData((ChatChannels)channel, clip);

    /// <summary>The slot of the channel's newest clip, or -1.</summary>
    public sbyte GetVoiceIndex(ChatChannels channel) => (sbyte)(_voices.GetValueOrDefault(channel)?.Newest ?? -1);

    public sbyte GetVoiceIndex(byte channel) => GetVoiceIndex((ChatChannels)channel);

    public byte[]? ReadVoiceData(ChatChannels channel, sbyte slot) => ReadBytesData(GetVoiceDataPath(channel, slot));
    public byte[]? ReadVoiceData(byte channel, sbyte slot) => ReadVoiceData((ChatChannels)channel, slot);

    public string GetVoiceDataPath(ChatChannels channel, sbyte slot) => $"{VoiceDataRoot}{channel}_{slot}.data";

    /// <summary>Inserts a line at the top of a roulette's log, which has up to 50.</summary>
    /// <param name="all">Use the log of everybody's results instead of the player's own.</param>
    public void WriteRotarySelfData(string text, int id = 1, bool all = false)
    {
        var path = RotaryPath(id, all);
        FileUtils.CreateDirectory(path);
        var lines = GetRotaryData(id, all);
        lines.Insert(0, text);
        WriteDataByStream(path, string.Concat(lines.Take(MAX_ROTARY_DATA_COUNT).Select(line => line + "\r\n")));
    }

    /// <summary>A roulette's log, the newest line first.</summary>
    public List<string> GetRotaryData(int id, bool all)
    {
        try
        {
            return [.. File.ReadLines(RotaryPath(id, all)).Take(MAX_ROTARY_DATA_COUNT)];
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }

    private string RotaryPath(int id, bool all) => $"{RotaryDataRootPath}{playerID}/{id}{(all ? "all" : "self")}.text";

    /// <summary>A text with a length prefix.</summary>
    public static bool WriteData(string path, string text) => Write(path, writer => writer.Write(text));

    /// <summary>Bytes with a length prefix.</summary>
    public static bool WriteData(string path, byte[] bytes) => Write(path, writer =>
    {
        writer.Write(bytes.Length);
        writer.Write(bytes);
    });

    /// <summary>A plain text file.</summary>
    public static void WriteDataByStream(string path, string text) => FileUtils.SaveStringFile(path, text);

    public static string? ReadStringData(string path) => Read(path, r => r.ReadString());

    public static byte[]? ReadBytesData(string path) => Read(path, r =>
    {
        var count = r.ReadInt32();
        return count < 0 ? null : r.ReadBytes((int)Math.Min(count, r.BaseStream.Length));
    });

    private static bool Write(string path, Action<BinaryWriter> write)
    {
        var content = new MemoryStream();
        write(new BinaryWriter(content, Encoding.UTF8));
        return FileUtils.SaveByteFile(path, content.ToArray());
    }

    private static T? Read<T>(string path, Func<BinaryReader, T?> read) where T : class
    {
        if (!File.Exists(path)) return null;
        try
        {
            using var reader = new BinaryReader(File.OpenRead(path), Encoding.UTF8);
            return read(reader);
        }
        catch (Exception e) when (e is IOException or FormatException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
