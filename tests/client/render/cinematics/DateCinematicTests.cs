using Mirad.Engine;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class DateCinematicTests : CinematicTest
{
    private const int Helmet = 106, OtherCareer = 2;

    [Fact]
    public void The_stand_in_of_a_date_becomes_like_the_partner_who_arrives()
    {
        Write("resources/Prefabs/Players/Bones.tree.xml", """<Node><Node name="head"/></Node>""");
        Write("resources/Prefabs/Players/Helmet.tree.xml", """<Node><Node name="head"/><SkinnedRenderer bones="@head"/></Node>""");
        PackagedResources.Refresh();
        Rules("TimeLimit", "0", EMapAI.Dating);
        // The row names file date and clip A, the same pair that is loaded and played below.
        Table("globalSetupText", "Index,Param,Param2\nCinematicDating,\"date,A\",41; 42");
        Table("CharacterSwitch", $"ID,SkinModel\n1,Bones\n{OtherCareer},Bones");
        Table("Character_Ambit", "Index,ID,Quality\n1_0,1,0");
        Table("Item", $"ID,ItemType\n{Helmet},5");
        Table("EquipBase", $"ID,Part,Model\n{Helmet},6,11");
        // The helmet is found in steps: item 106 has equipment model 11, and row 11 gives
        // Players/Helmet for occupation 2, the partner's career.
        Table("Model", $"ID,Model,Occupation\n11,Players/Helmet,{OtherCareer}");
        DatingActionManager.Create();
        var player = Fighter();
        Cinematics.LoadCinematic(Cinematic("date", "clip A\nactor Date self id -1\n90 place 1 1 1"));
        LuaCallCS.PlayCinematic("A", null);
        Play(2);
        var standIn = (Player)Cinematics.currentCinematicClip!.Get("Date")!.pattern!;

        var partner = Stranger(9, 5, 5, career: OtherCareer);
        partner.SetBaseProp(CharacterBaseAttribute.Career, (uint)OtherCareer);
        partner.EquipWithEquipmentAndLevel(Helmet, 3);
        Play(2);
        Assert.Equal((OtherCareer, 1), (standIn.dataId, player.dataId));
        Assert.Equal((3, null), (LevelOfHelmet(standIn), LevelOfHelmet(player)));
    }

    /// <summary>
    /// Gives null when no worn piece has the helmet's id, which is what the local player must
    /// yield.
    /// </summary>
    private static int? LevelOfHelmet(Player player) =>
        player.AvatarController!.avatarUnitModelInfos.FirstOrDefault(worn => worn?.equipData?.ID == Helmet)?.equipLevel;
}
