using Common;

namespace Mirad;

/// <summary>Local data of each character: challenge records, voice clips, and the logs of the roulette.</summary>
public sealed partial class GameDataManager : Singleton<GameDataManager>
{
    private string playerID = "";
    private bool m_isInitOK;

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
        m_isInitOK = true;
    }

    private void LoadLocalData()
    {
        // The scripts write the chats.
        foreach (var folder in (string[])[ChallengeDataRoot, VoiceDataRoot, $"{ChatDataRootPath}{playerID}/"])
            FileUtils.CreateDirectory(folder);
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
}
