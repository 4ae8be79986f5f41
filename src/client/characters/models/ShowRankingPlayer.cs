/*
 * Asks the server for the best players and puts their models on stands that the map provides.
 * RequireRankingData sends the request, and RefreshRankingData takes a list with its ranking type,
 * removes the statues of that type and builds new ones through ShowFighter or ShowKing. Both rely
 * on Erect, which finds the stand, loads the model and records it in m_rankingEntitys. Remove
 * works from that record alone, so a statue that is not in it would stay in the scene with its
 * label.
 */
using Network;
using Network.Messages;
using VeRazov;

namespace Mirad;

/// <summary>Statues in the city: the best player of the arena, and the leader of the ruling guild.</summary>
public sealed class ShowRankingPlayer : Singleton<ShowRankingPlayer>
{
    private const int Arena = 0, KingGuild = 66;
    private const string kingGuildPosName = "KingGuildEffigy";
    private const float DefaultNameHeight = 1.5f;

    /// <summary>
    /// Indexed by rank minus one: rank 1 stands on the first.
    /// </summary>
    private static readonly string[] posName = ["StatueTable01", "StatueTable02", "StatueTable03"];

    /// <summary>Each statue with its ranking: a newer list only replaces the statues of its own ranking.</summary>
    private readonly List<(int Ranking, Character Statue)> m_rankingEntitys = [];

    /// <summary>
    /// Looked up again on each read, so it follows a change of map; null while there is no scene.
    /// </summary>
    private static Transform? mNpcStubRoot => GameSceneManager.Instance.sceneObjectsRoot.OrNull()?.Find("[NpcStub]");

    private static List<int>? ArenaTitleList => Setting("JJCdiaoxiang");

    /// <summary>The height of the name above the statue's feet.</summary>
    private static float m_hudHigh => Setting("KingGuildEffigyHUD") is [var height, ..] ? height / 100f : DefaultNameHeight;

    public void RequireRankingData()
    {
        // A map without the first stand has no place for the fighters, so nothing is asked there.
        if (OptimizeManager.Instance.OnLowMemory() || mNpcStubRoot.OrNull()?.Find(posName[0]) == null) return;
        Networker.Instance.SendMessage(new U2GS_getBattleTopModel());
    }

    public void RefreshRankingData(List<topPlayer>? topPlayerList, int type)
    {
        // A null list leaves the old statues standing, while an empty one clears them.
        if (topPlayerList == null || type is not (Arena or KingGuild)) return;
        // After a lost connection the map is loaded anew, and asks again when it stands.
        if (mNpcStubRoot == null) return;
        Remove(type);
        foreach (var entry in topPlayerList.Take(type == Arena ? posName.Length : 1))
        {
            if (type == Arena) ShowFighter(entry);
            else ShowKing(entry);
        }
    }

    public void DestoryLingDiModel()
    {
        Remove(Arena);
        Remove(KingGuild);
    }

    private void Remove(int ranking)
    {
        // The filter reads the list lazily, so entries may only be taken out after the loop;
        // removing them inside it would throw.
        foreach (var (_, statue) in m_rankingEntitys.Where(placed => placed.Ranking == ranking))
        {
            HUDDataManager.Instance.RemoveHUDObjectInstance(statue.code);
            GameSceneManager.Instance.DestoryObject(statue);
        }
        m_rankingEntitys.RemoveAll(placed => placed.Ranking == ranking);
    }

    private void ShowFighter(topPlayer entry)
    {
        // Rank 0 gives -1 and rank 4 gives 3; both lie outside the three stands and are skipped.
        var place = (int)entry.m_rank - 1;
        if (place < 0 || place >= posName.Length) return;
        // The configured titles count only when there is one for each stand; a shorter list falls
        // back to the player's own title.
        var title = ArenaTitleList is { Count: >= 3 } titles ? (uint)titles[place] : entry.m_titleID;
        if (Erect(entry, title, posName[place], Arena) is not { } statue) return;
        statue.EquipWithGodWeapon(entry.m_weapon_id, entry.m_weapon_level, entry.m_weapon_star, entry.m_weapon_vfx == 1);
        Label(statue, statue.LogicBodyHeight);
    }

    private void ShowKing(topPlayer entry)
    {
        if (Erect(entry, entry.m_titleID, kingGuildPosName, KingGuild) is not { } statue) return;
        // A percentage: 150 makes the statue one and a half times its size.
        if (Setting("KingGuildEffigyShow") is [var percent, ..]) statue.BodyScale = percent / 100f;
        // The same row holds the clip's name in its text; an empty name leaves the statue without
        // a held pose.
        statue.HoldPose(globalSetupTextData.Get("KingGuildEffigyShow")?.Param ?? "");
        statue.EnableHideWeapon(true);
        Label(statue, m_hudHigh);
    }

    /// <summary>
    /// Param2 is a list of lists, of which only the first is used; a missing row or an empty outer
    /// list gives null.
    /// </summary>
    private static List<int>? Setting(string key) => globalSetupTextData.Get(key)?.Param2 is [var first, ..] ? first : null;

    private GeneralPlayer? Erect(topPlayer entry, uint title, string standName, int ranking)
    {
        if (mNpcStubRoot.OrNull()?.Find(standName) is not { } stand)
        {
            Log.Error($"ShowRankingPlayer   SceneNode:{standName} is not find!");
            return null;
        }
        var statue = GameSceneManager.Instance.LoadGeneralPlayer(new CharacterUtils.PlayerInitInfo
        {
            m_dataId = (int)entry.m_career, m_fateLevel = entry.m_fateLevel, m_name = entry.m_name, m_headID = entry.m_headID, m_vip = entry.m_vip,
            m_guildName = entry.m_guildName, m_guildTitle = entry.m_guildRank, m_AchievementTitle = title,
            m_fashion = entry.m_fashionCfgIDList, m_artiList = entry.m_eq_list,
        });
        if (statue == null) return null;
        statue.transform!.SetPositionAndRotation(stand.Position, stand.Rotation);
        statue.UseLowQualityModel();
        m_rankingEntitys.Add((ranking, statue));
        return statue;
    }

    private static void Label(Character statue, float height) => HUDDataManager.Instance
        .AddHUDObjectInstance(statue.code, statue.Name ?? "", statue.GuildName ?? "", statue.GuildTitle, statue.AchiTitle, height);
}
