/*
 * Tests how typed values from the server are decoded and how they change a player. Changes builds
 * an update message from hex strings, Receive delivers it, and GetValueBinaryData turns the bytes
 * into a value by their type number. Updates may come before their player exists, so some tests
 * call Play before they look at it. Settings, tables and scripts are set up before the player, who
 * depends on them when it is created.
 */
using Network.Messages;
using VeRazov;
using Xunit;
using static Mirad.GameSceneManager;

namespace Mirad.Tests;

public sealed class PlayerInfoTests : SceneTest
{
    private static readonly ulong Other = CharacterUtils.GenerateCode(99, ObjectType.Player);

    /// <summary>
    /// Numbers are little-endian. Texts and byte arrays start with a two-byte length, lists with a
    /// two-byte count, and a list's type is 100 plus that of an item. So "02000500000006000000" is
    /// a count of 2, then 5 and 6. In the row of type 115 the second item claims 255 bytes with one
    /// left, so that item is null and the first survives.
    /// </summary>
    public static TheoryData<byte, string, object?> Values => new()
    {
        { 1, "02", true }, { 2, "FE", (sbyte)-2 }, { 5, "FEFFFFFF", -2 }, { 10, "01000080", 0x80000001u }, { 12, "0000C03F", 1.5f },
        { 14, "0300E4BA91", "云" }, { 14, "0000", "" }, { 15, "020001FF0200", new byte[] { 1, 2 } },
        { 109, "02000500000006000000", new List<uint> { 5, 6 } },
        { 114, "0100010041", new List<string> { "A" } }, { 101, "02000002", new List<bool> { false, true } },
        { 102, "020001FE", new List<sbyte> { 1, -2 } },
        { 103, "0100FEFF", new List<short> { -2 } }, { 105, "0100FEFFFFFF", new List<int> { -2 } },
        { 106, "0100FEFFFFFFFFFFFFFF", new List<long> { -2 } },
        { 107, "0100FE", new List<byte> { 254 } }, { 108, "0100FEFF", new List<ushort> { 65534 } },
        { 111, "0100FFFFFFFFFFFFFFFF", new List<ulong> { ulong.MaxValue } },
        { 112, "01000000C03F", new List<float> { 1.5f } }, { 113, "0100000000000000F83F", new List<double> { 1.5 } },
        { 115, "0200010007FF0000", new List<byte[]?> { new byte[] { 7 }, null } },
        // Nothing, an unknown type, and values that are cut off or claim too much.
        { 15, "0000", null }, { 109, "FFFF", null }, { 16, "01", null }, { 6, "01020304", null }, { 14, "FFFF41", null },
        { 109, "020005000000", null },
    };

    [Theory, MemberData(nameof(Values))]
    public void A_value_is_read_by_its_type(byte type, string bytes, object? expected) =>
        Assert.Equal(expected, GetValueBinaryData(new any_value { m_type = type, m_value = Convert.FromHexString(bytes) }));

    /// <summary>
    /// Weapon 6 is not open and 7 belongs to profession 2, so 5 and 8 remain for a player of career
    /// 1.
    /// </summary>
    [Fact]
    public void Scripts_hear_of_the_weapons_that_are_open_to_the_player_s_career()
    {
        Table("WeaponBaseNew", "ID,Profession,Open\n5,1,1\n6,1,0\n7,2,1\n8,1,1");
        LoadPlayer();
        Assert.Equal([5, 8], LuaCallCS.GetWeaponBaseIdList());
    }

    /// <summary>
    /// The setting arrives before LoadPlayer, so creating the player has to apply it; there is no
    /// later message to do so.
    /// </summary>
    [Fact]
    public void The_marks_that_the_server_hides_are_also_hidden_on_a_player_who_is_created_later()
    {
        GameSettingManager.Instance.SetServerSetting(0, 1, 1);
        var player = LoadPlayer();
        Assert.Equal((true, true, true), (player.HudVipHide, player.ChatVipHide, player.HideNotice));
    }

    /// <summary>
    /// Sent before the first frame, while the player is still queued. The VIP value is the signed
    /// byte -1, which does not fit, so 4 stays; what follows must still be applied. Speed comes
    /// first as 900, then as a 64-bit 300, which reads as 3, and the level goes from 5 to 6.
    /// </summary>
    [Fact]
    public void Changes_wait_for_their_player_and_one_that_does_not_fit_stops_no_other()
    {
        Table("Character_Ambit", "Index,ID,Quality\n1_0,1,0");
        Enter(Field, 2, 2);
        Receive(new GS2U_PlayerList
        {
            m_info_list = [new LookInfoPlayer { m_id = Other, m_career = 1, m_x = 3, m_y = 3, m_hp = 1, m_maxhp = 1,
            m_vip = 4 }]
        });
        Receive(Changes(Other, (EPlayerInfoType.Level, 7, "05"), (EPlayerInfoType.VIP, 2, "FF"), (EPlayerInfoType.MoveSpeed, 9, "84030000"),
            (EPlayerInfoType.GuildName, 14, "0300466F78"), (EPlayerInfoType.MoveSpeed, 6, "2C01000000000000"), (EPlayerInfoType.Level, 8, "0600")));
        Play(2);
        var other = Assert.IsType<RemotePlayer>(Scene.FindEntity(Other));
        Assert.Equal((6, 4u, "Fox", 3f), (other.Level, other.Vip, other.GuildName, other.Speed));
    }

    /// <summary>
    /// The answer 4294967297 is 2^32 + 1 and becomes 1 as a 32-bit number. The message then sets
    /// the record's team to 0: a script that says 1 still wins, nil gives 0, and a function that
    /// returns nothing or fails leaves the 7.
    /// </summary>
    [Theory]
    [InlineData("return 4294967297", 1, 1)]
    [InlineData("return nil", 7, 0)]   // the scripts don't know the team yet, and then there is none
    [InlineData("", 7, 7)]
    [InlineData("error 'slip'", 7, 7)]
    public void The_scripts_know_a_player_s_team_or_its_record_does(string answer, uint team, uint later)
    {
        Table("Character_Ambit", "Index,ID,Quality\n1_0,1,0");
        Scripts($"BaseTeamManager = {{ GetPlayerTeamId = function(code) {answer} end }}");
        Enter(Field, 2, 2);
        Receive(new GS2U_PlayerList { m_info_list = [new() { m_id = Other, m_career = 1, m_x = 3, m_y = 3, m_hp = 1, m_maxhp = 1, m_team_id = 7 }] });
        Play(2);
        var other = Assert.IsType<RemotePlayer>(Scene.FindEntity(Other));
        Assert.Equal(team, other.TeamId);
        Receive(Changes(Other, (EPlayerInfoType.TeamID, 10, "00000000")));
        Assert.Equal(later, other.TeamId);
        Errors.RemoveAll(error => error.Contains("slip"));
    }

    /// <summary>
    /// For the own player the level 99 (0x63) and the battle state are ignored, while the maximum
    /// health 0x03E8 = 1000 is taken.
    /// </summary>
    [Fact]
    public void The_own_player_keeps_its_level_and_takes_its_health()
    {
        var player = Enter(Field, 2, 2);
        var level = player.Level;
        Receive(Changes(player.code, (EPlayerInfoType.Level, 7, "63"), (EPlayerInfoType.BattleState, 7, "01"), (EPlayerInfoType.Maxhp, 8, "E803")));
        Assert.Equal((level, false, 1000L), (player.Level, player.IsBattleState, player.MaxHP));
    }

    /// <summary>
    /// The first list holds 0 and 70 (0x46), which puts on the coat with model 16 from UseParam4.
    /// The second holds two zeros, so the coat must come off and the model return to 0.
    /// </summary>
    [Fact]
    public void A_costume_is_worn_until_the_server_no_longer_lists_it()
    {
        const uint Coat = 70;
        Table("Item", $"ID,ItemType,DetailedType,UseParam4\n{Coat},{CItemType.Fashion},2,1 16");
        var player = Enter(Field, 2, 2);
        foreach (var (list, model) in (ReadOnlySpan<(string, int)>)[("020000000000" + "46000000", 16), ("02000000000000000000", 0)])
        {
            Receive(Changes(player.code, (EPlayerInfoType.FashionCfgIDList, 109, list)));
            Assert.Equal(model, player.FashionBodyId);
        }
    }

    /// <summary>
    /// Index says what changes, Type how the bytes are to be read. They are given separately, so a
    /// test can send the same index in different types.
    /// </summary>
    private static GS2U_LookInfoPlayer_update Changes(ulong who, params (EPlayerInfoType Index, byte Type, string Bytes)[] pairs) => new()
    {
        m_id = who,
        m_value_list = [.. pairs.Select(pair => new index_value { m_index = (byte)pair.Index,
            m_value = new() { m_type = pair.Type, m_value = Convert.FromHexString(pair.Bytes) } })],
    };
}
