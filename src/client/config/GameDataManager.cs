using Common;

namespace Mirad;

/// <summary>What the device keeps for each character: records of challenges, voice clips, and the logs of the roulette.</summary>
public sealed partial class GameDataManager : Singleton<GameDataManager>
{
    private string playerID = "";
    private bool m_isInitOK;

    public static string ChallengeDataRootPath => PathUtils.STREAMINGASSETS_PATH + "/Data/Challenge/";
    public static string RotaryDataRootPath => PathUtils.STREAMINGASSETS_PATH + "/Data/Rotary/";
    public static string VoiceDataRootPath => PathUtils.STREAMINGASSETS_PATH + "/Data/Voice/";
    public static string ChatDataRootPath => PathUtils.STREAMINGASSETS_PATH + "/Data/Chat/";

    /// <summary>Turns to the character that the player has chosen.</summary>
    public void InitLocalData()
    {
        var selected = StoredSettings.GetText("CurSelectPlayer", "");
        if (m_isInitOK && selected == playerID) return;
        playerID = selected;
        m_isInitOK = true;
        _challenges = new DataRing(ChallengeDataRootPath + playerID + "/", "Challenge_", playerID + "ChallengeFirstIndex", playerID + "ChallengeIndex", 0);
        foreach (var (channel, name) in VoiceChannels)
        {
            _voices[channel] = new DataRing($"{VoiceDataRootPath}{playerID}/", $"Channel{name}_", $"{playerID}{name}_FirstIndex", $"{playerID}{name}_Index", -1);
        }
        // The scripts write the chats.
        FileUtils.CreateDirectory(ChatDataRootPath + playerID + "/");
    }

    /// <summary>The rings store their places with every write, so there is nothing left to save.</summary>
    public void SaveLocalData() { }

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
