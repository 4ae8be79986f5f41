/*
 * Builds the five statues from two sources: the script's StormDCManager tells who is shown, and
 * the setup text "statuaryid" tells where. For each index, LoadStormDCStatueByIndex fills a
 * record, adds the place to it and loads the entity, whose callback Label adds the name above it.
 * The list of statues drives the release, which LoadStormDCStatue runs first so that a reload
 * leaves no old ones behind.
 */
using System.Globalization;
using Common;
using HUD.NHUD;
using VeRazov;

namespace Mirad;

// Statues of the leaders of the guilds that own the shared city.
public partial class GameSceneManager
{
    private const int StatueCount = 5, FirstCareer = 1004;
    private const uint GuildLeader = 5;
    private const float OverStatue = 2;

    /// <summary>Null where a statue could not be made.</summary>
    private readonly List<Character?> stormDCCharacters = [];

    public LuaTable? GetStormStatueData(int statueId) =>
        Scripts()?.CallPushWithArrays("StormDCManager.GetStatueInfo", statueId) is [LuaTable statue, ..] ? statue : null;

    public void LoadStormDCStatue()
    {
        ReleaseStormDCCharacter();
        for (var index = 1; index <= StatueCount; index++) LoadStormDCStatueByIndex(index);
    }

    /// <param name="index">From 1; the last one is the lord of the city.</param>
    public StormDCCharacter? LoadStormDCStatueByIndex(int index)
    {
        var record = StatueRecord(index);
        // Without a valid place nothing is loaded, yet the null is added too, so after a full load
        // entry 0 belongs to index 1.
        var statue = PlaceStatue(record, index) ? LoadEntity<StormDCCharacter>(record, made => Label(made, record)) : null;
        stormDCCharacters.Add(statue);
        return statue;
    }

    private CharacterUtils.StormDCInitInfo StatueRecord(int index)
    {
        var record = new CharacterUtils.StormDCInitInfo
        {
            m_id = CharacterUtils.GenerateCode((int)GenerateId(), ObjectType.StormDCCharacter), m_dataId = FirstCareer, m_name = "",
        };
        // Without a leader the record stays inactive, with career 1004 and an empty name, but the
        // statue is still placed.
        if (GetStormStatueData(index) is not { } told || !Convert.ToBoolean(told.RawGet("m_haveInfo"))) return record;
        if (told.RawGet("m_chairman_ui") is not LuaTable leader) return record;
        record.m_isactive = true;
        record.m_dataId = Convert.ToInt32(leader.RawGet("m_career"));
        // Index 5 reads the award "0_3_5", the others "0_2_5"; a missing row gives title 0.
        record.m_AchievementTitle = (uint)(dcitypersonawardData.Get(index == StatueCount ? "0_3_5" : "0_2_5")?.WinTitleAward ?? 0);
        record.m_guildName = told.RawGet("m_guild_name") as string ?? "";
        record.m_serverName = told.RawGet("m_server_name") as string ?? "";
        record.m_name = $"[{record.m_serverName}]{leader.RawGet("m_name")}";
        return record;
    }

    // "number,scale,x,z,degrees|…"
    private static bool PlaceStatue(CharacterUtils.StormDCInitInfo record, int index)
    {
        // Index 1 reads the first part. "7,1.2,30,40,90" gives scale 1.2, x 30, z 40 and 90
        // degrees; the leading number isn't used. A missing part or one with fewer than five
        // fields returns false.
        if (LuaCallCS.GetGlobalSetupTextParam("statuaryid").Split('|').ElementAtOrDefault(index - 1)?.Split(',') is not { Length: >= 5 } place)
            return false;
        (record.m_scale, record.m_x, record.m_z, record.m_rotation) = (Number(1), Number(2), Number(3), Number(4));
        return true;

        float Number(int field) => float.Parse(place[field], CultureInfo.InvariantCulture);
    }

    private void Label(StormDCCharacter statue, CharacterUtils.StormDCInitInfo record)
    {
        statue.SwitchModelLod(m_sceneModelLod);
        // Career 1006 reads entry 2 of "Proid"; adding 2 puts the text above the statue.
        var height = LuaCallCS.GetGlobalSetupTextParam2ByIndexIJ("Proid", record.m_dataId - FirstCareer, 2) + OverStatue;
        HUDDataManager.Instance
            .AddHUDObjectInstance(statue.code, record.m_name ?? "", record.m_guildName ?? "", GuildLeader, record.m_AchievementTitle, height);
    }

    private void ReleaseStormDCCharacter()
    {
        foreach (var statue in stormDCCharacters)
        {
            if (statue == null) continue;
            // The label is registered under the statue's code, so it is removed while the statue
            // still exists to supply it.
            HUDDataManager.Instance.RemoveHUDObjectInstance(statue.code);
            DestoryObject(statue);
        }
        stormDCCharacters.Clear();
    }
}
