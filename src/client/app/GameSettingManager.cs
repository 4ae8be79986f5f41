/*
 * Holds the choices for quality, number of players, sound and targeting, and turns the first two
 * into limits on how much is shown. Initialize reads the limits for each class of device from the
 * setup table; they are -1 before, so it has to run first. SetGameQuality and
 * SetRealPlayerSettingNum store a choice and call ImplementRenderQuality, which works out the
 * current limits anew and can therefore be repeated at any change. Sound choices are kept here and
 * passed on to SFXManager, at start-up and whenever they change.
 */
using Common;
using Network;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>The player's settings while the game runs. Scripts change and store them; a change takes effect at once.</summary>
public sealed partial class GameSettingManager : Singleton<GameSettingManager>
{
    public const int DefaultMaxRemoteCharacter = 18;
    public const int DefaultMaxRemoteCharacterLowMemory = 1;
    public const int CityMoreShowIndexMapID = 0;
    public const int CityMoreShowIndexMoreNum = 1;
    private const int SwitchON = 1;
    private const int DefaultVisual = 1;
    /// <summary>
    /// The counter is raised first and must then exceed 15, so the 16th choice in a row opens the
    /// report. Further choices of high open it again, until another quality resets the counter.
    /// </summary>
    private const int HighChoicesBeforeReport = 15;

    // The maximum number of other players on a strong, an average and a weak device.
    public int MaxFullPlayerNum = -1;
    public int MaxMuchPlayerNum = -1;
    public int MaxNormalPlayerNum = -1;
    public int MaxFullCarrierNum = -1;
    public int MaxMuchCarrierNum = -1;
    public int MaxNormalCarrierNum = -1;

    private EGameQuality m_gameQuality = EGameQuality.Medium;
    /// <summary>
    /// The number that was asked for. ImplementRenderQuality derives m_maxPlayerSettingNum from it
    /// without changing it, so the full choice returns once a limit no longer applies.
    /// </summary>
    private int m_gameSettingPlayerNum = 4;
    private bool m_musicOn = true;
    private bool m_soundOn = true;
    private float m_musicValue = 1;
    private float m_soundValue = 1;
    private readonly bool m_shakeOn = true;
    private bool m_autoReborn;
    private readonly bool m_autoUseHPItem = false;
    private bool m_openCinematic = true;
    private bool m_automaticResurrection;
    /// <summary>
    /// Negative means not read yet. ImplementRenderQuality fills this rate and the next from the
    /// setup table and then keeps them.
    /// </summary>
    private float m_remoteRealPlayerSettingRate = -1;
    private float m_remoteEnemyCarrierSettingRate = -1;
    private int m_maxPlayerSettingNum = 10;
    private int m_maxCarrierSettingNum = 10;
    private int m_maxRealPlayerSettingNum;
    private int m_renderQualityCount;
    private int m_guildCampMaxPlayer = -1;
    private EXPSkillSetting m_xpSkillSetting = EXPSkillSetting.WithBoss;
    private EHelpSkillSetting m_helpSkillSetting = EHelpSkillSetting.WithBoss;
    private ETargetSelectSetting m_targetSelectSetting = ETargetSelectSetting.Normal;

    public enum EGameQuality
    {
        Low = 0,
        Medium = 1,
        High = 2,
    }

    /// <summary>
    /// SetXPSkillSetting casts its int straight to this type, so renumbering the members would
    /// change the meaning of the values that callers pass. The same holds for the two enums below
    /// and their setters.
    /// </summary>
    public enum EXPSkillSetting
    {
        WithBoss = 0,
        Normal = 1,
        None = 2,
    }

    public enum EHelpSkillSetting
    {
        WithBoss = 0,
        Normal = 1,
        None = 2,
    }

    public enum ETargetSelectSetting
    {
        Normal = 0,
        Player = 1,
        Monster = 2,
    }

    public EGameQuality GameQuality => m_gameQuality;
    public bool IsHighQualitySetting => m_gameQuality == EGameQuality.High;
    public int MaxPlayerSettingNum => m_maxPlayerSettingNum;

    /// <summary>The maximum number of other players with full models.</summary>
    public int MaxRealRemotePlayerNum => m_maxRealPlayerSettingNum;

    public int MaxCarrierSettingNum => m_maxCarrierSettingNum;

    /// <summary>The enemies' share of the free carrier slots, 0 to 1.</summary>
    public float RemoteEnemyCarrierSettingRate => m_remoteEnemyCarrierSettingRate;

    /// <summary>
    /// Read from the setup table at the first use and kept from then on, as the field starts at -1.
    /// </summary>
    public int GuildCampMaxPlayer => m_guildCampMaxPlayer < 0 ? m_guildCampMaxPlayer = Setup("MapAI104ShowPlayer", 18) : m_guildCampMaxPlayer;

    public bool ShakeOn => m_shakeOn;
    public bool AutoUseHPItem => m_autoUseHPItem;
    public bool OpenCinematic { get => m_openCinematic; set => m_openCinematic = value; }
    public bool AutomaticResurrection { get => m_automaticResurrection; set => m_automaticResurrection = value; }

    public bool AutoReborn
    {
        get => m_autoReborn;
        set
        {
            m_autoReborn = value;
            // BattleManager has its own copy of the value, which must follow each change.
            BattleManager.Instance.AutoReborn = value;
        }
    }

    public EXPSkillSetting XPSkillSetting { get => m_xpSkillSetting; set => m_xpSkillSetting = value; }
    public EHelpSkillSetting HelpSkillSetting { get => m_helpSkillSetting; set => m_helpSkillSetting = value; }

    /// <summary>The preferred targets of automatic targeting. Always players on the guide maps for fights between players.</summary>
    public ETargetSelectSetting TargetSelectSetting
    {
        // The stored choice stays untouched, so it counts again as soon as the player leaves the
        // guide map.
        get => GameSceneManager.Instance.IsPvPGuide || GameSceneManager.Instance.IsBattleFieldGuide ? ETargetSelectSetting.Player
            : m_targetSelectSetting;
        set => m_targetSelectSetting = value;
    }

    public void SetXPSkillSetting(int setting) => XPSkillSetting = (EXPSkillSetting)setting;
    public void SetHelpSkillSetting(int setting) => HelpSkillSetting = (EHelpSkillSetting)setting;
    public void SetTargetSelectSetting(int setting) => TargetSelectSetting = (ETargetSelectSetting)setting;

    public override void Initialize() => InitCharacterNumSetting();

    public void InitCharacterNumSetting()
    {
        // The second argument applies if the table lacks the key. The two groups run from strong
        // to weak devices.
        MaxFullPlayerNum = Setup("HighPhoneModleShowAndroid", 10);
        MaxMuchPlayerNum = Setup("MiddlePhoneModleShowAndroid", 6);
        MaxNormalPlayerNum = Setup("LowPhoneModleShowAndroid", 4);
        MaxFullCarrierNum = Setup("HighPhoneCarShowAndroid", 10);
        MaxMuchCarrierNum = Setup("MiddlePhoneCarShowAndroid", 6);
        MaxNormalCarrierNum = Setup("LowPhoneCarShowAndroid", 4);
    }

    /// <summary>Passes the sound settings to the sound manager at start-up.</summary>
    public void InitLocalGameSettingData()
    {
        var sounds = SFXManager.Instance;
        sounds.SetSoundVolume(m_soundValue);
        sounds.SetMusicVolume(m_musicValue);
        sounds.SetSoundEnable(m_soundOn);
        sounds.SetMusicEnable(m_musicOn);
    }

    /// <summary>
    /// Only a missing value gives the fallback; a 0 in the table is used as it is.
    /// </summary>
    private static int Setup(string key, int otherwise) => globalSetupData.Get(key)?.Param ?? otherwise;

    /// <param name="quality">Negative for the device's default.</param>
    public bool SetGameQuality(int quality)
    {
        // Example: -1 becomes High (2) on a strong device and Medium (1) on others. Low is reached
        // only by asking for it.
        if (quality < 0) quality = (int)(Root.SupportFeatureHighPerformance ? EGameQuality.High : EGameQuality.Medium);
        m_gameQuality = (EGameQuality)quality;
        ImplementRenderQuality();
        if (!IsHighQualitySetting)
        {
            // Any quality other than high switches the robots off and also ends the row of high
            // choices counted below.
            AutoRobotManager.Instance.EnableRobot(false);
            m_renderQualityCount = 0;
            return true;
        }
        // Each map asks for its robots at its entrance, but not again.
        if (GameSceneManager.Instance.IsOnMap && !AutoRobotManager.Instance.WantsRobots) AutoRobotManager.Instance.EnableRobot(true);
        // Testers show the frame rate by choosing "high" several times in a row.
        if (++m_renderQualityCount > HighChoicesBeforeReport) DebugPanel.ShowSimpleInfo();
        return true;
    }

    /// <summary>Sets how many other players are shown.</summary>
    public void SetRealPlayerSettingNum(int num)
    {
        m_gameSettingPlayerNum = num;
        ImplementRenderQuality();
    }

    /// <summary>Applies the quality again, after a map was loaded or the player's guild changed.</summary>
    public void ImplementGameQualitySetting()
    {
        ImplementRenderQuality();
        // Only hiding has to be repeated here; otherwise the effects stay as the map has them.
        if (HideSceneEffect) KivoUtils.SetActiveSelf(GameSceneManager.Instance.SceneVFXEffects, false);
    }

    private void ImplementRenderQuality()
    {
        // Starts again from the stored choices, so that the limits of an earlier call do not carry
        // over.
        m_maxPlayerSettingNum = m_gameSettingPlayerNum;
        m_maxCarrierSettingNum = RenderQualityCarrierNum();
        // Example with the fallback limits: for high quality and 10 chosen players, a device
        // without this feature gets min(10, 6) = 6 players and min(10, 6) = 6 carriers.
        if (!Root.SupportFeatureHighPerformance)
        {
            m_maxPlayerSettingNum = Math.Min(m_maxPlayerSettingNum, MaxMuchPlayerNum);
            m_maxCarrierSettingNum = Math.Min(m_maxCarrierSettingNum, MaxMuchCarrierNum);
        }
        // Comes after the device limits and overrides them: one other player and one carrier
        // remain, whatever was chosen.
        if (OptimizeManager.Instance.IsVisualLowLevel || OptimizeManager.Instance.OnLowMemory())
            m_maxPlayerSettingNum = m_maxCarrierSettingNum = 1;
        // The table holds percent, so 50 becomes 0.5. Dividing by 100f keeps the fraction that an
        // integer division would lose.
        if (m_remoteRealPlayerSettingRate < 0)
            m_remoteRealPlayerSettingRate = Setup("RealPlayerRateAndroid", 50) / 100f;
        if (m_remoteEnemyCarrierSettingRate < 0) m_remoteEnemyCarrierSettingRate = Setup("RestCarEnemy", 50) / 100f;
        // Taken after all the limits above, so full models are limited like players. The guild
        // rule at the end can still lower it to 0.
        m_maxRealPlayerSettingNum = m_maxPlayerSettingNum;

        var scene = GameSceneManager.Instance;
        scene.EnableImplementGlow(true);
        scene.EnableImplementWiggle(true);
        // The limits are complete at this point, so a call without a local player still takes
        // effect; only the rest needs one.
        if (scene.localPlayer is not { } player) return;
        player.LoadMaterial(EquipmentType.Wing, DefaultVisual);
        // Without a guild, all other players count as strangers.
        if (HideNotGuildPlayer && player.GuildId == 0) m_maxRealPlayerSettingNum = 0;
    }

    /// <summary>
    /// Everything except High and Medium gets the smallest limit, also a number outside the enum
    /// that SetGameQuality has cast.
    /// </summary>
    public int RenderQualityCarrierNum() => m_gameQuality switch
    {
        EGameQuality.High => MaxFullCarrierNum,
        EGameQuality.Medium => MaxMuchCarrierNum,
        _ => MaxNormalCarrierNum,
    };

    /// <param name="on">Only 1 switches on, here and in <see cref="SetSound"/>.</param>
    public bool SetMusic(int on)
    {
        m_musicOn = on == SwitchON;
        SFXManager.Instance.SetMusicEnable(m_musicOn);
        // StopMusic has ended the music, so enabling it is not enough and the map's music must be
        // started again. SFXManager gets the new state before that.
        if (m_musicOn) GameSceneManager.Instance.TryPlaySceneMusicAndAmbient("");
        else SFXManager.Instance.StopMusic();
        return true;
    }

    public bool SetMusicVolume(float volume)
    {
        // Kept as well as passed on, because InitLocalGameSettingData reads the field.
        m_musicValue = volume;
        SFXManager.Instance.SetMusicVolume(volume);
        return true;
    }

    /// <summary>
    /// Takes the switch and the volume together, unlike the music, so a caller that changes one
    /// must also pass the current value of the other.
    /// </summary>
    public bool SetSound(int on, float volume)
    {
        m_soundOn = on == SwitchON;
        m_soundValue = volume;
        SFXManager.Instance.SetSoundEnable(m_soundOn);
        SFXManager.Instance.SetSoundVolume(volume);
        return true;
    }
}
