/*
 * Lays out the ground, tables and models that the tests of escort and wedding cars share. The
 * constructor writes them ahead of the derived one, which can then add or replace tables. Announce
 * plays the server's vehicle record and looks up the car built from it.
 */
using Common;
using Network.Messages;
using VeRazov;

namespace Mirad.Tests;

/// <summary>A field of 40 metres with way points for cars at (5, 5), (5, 20), (20, 20) and (32, 20), and scripts that note what they are
/// told.</summary>
public abstract class CarTest : FightTest
{
    protected const int Wagon = 1, Coach = 2, Wreck = 12;

    protected CarTest(params string[] effects) : base(clientRun: false)
    {
        // 80 cells over 40 metres make a cell half a metre wide.
        Ground("field", [.. Enumerable.Repeat(new string('.', 80), 80)]);
        Ways("field", ("StartPoint1", 5, 5), ("WayPoint1", 5, 20), ("WayPoint2", 20, 20), ("WayPoint3", 32, 20));
        var ways = $"{PathUtils.STREAMINGASSETS_PATH}/MapInfo/field_";
        System.IO.File.Copy(ways + "wayPoint.bytes", ways + "monsterWayPoint.bytes");
        // A Wagon becomes the Wreck at 90 percent scale from 40 percent health down, but its
        // health stops falling at 30 percent; its skills change below 50 and 20 percent. A Coach
        // has its animal at half size, 3 metres ahead.
        Table("CarBase", $"""
            ID,Type,ModelBase,Scale,MonsterBase,ModelChange,CanDie,Attribute,Skill,SkillChangeCorr,MonsterScale,ConnectPos
            {Wagon},1,11,100,13,100 11 100; 40 {Wreck} 90,1 30,86 500,1 2,1 5000 3 4; 1 2000 5 6
            {Coach},2,11,100,13,,,86 400,,,50,0 0 3
            """);
        Table("Model", $"""
            ID,Model,ModelLow,Semidiameter
            11,Cars/Whole_car,Cars/Whole_car,1
            {Wreck},Cars/Wrecked_car,Cars/Wrecked_car,1
            13,Cars/Draught_ox
            """);
        // The seats lie half a metre to either side of the middle; tests compare passengers'
        // positions with that.
        foreach (var car in (ReadOnlySpan<string>)["Whole_car", "Wrecked_car"])
            Write($"resources/Prefabs/Cars/{car}.tree.xml",
                """<Node><Node name="slot_zuoqi" pos="-0.5 1 0"/><Node name="slot_zuoqi2" pos="0.5 1 0"/></Node>""");
        Write("resources/Prefabs/Cars/Draught_ox.tree.xml", """<Node><Node name="Horns"/></Node>""");
        HaveEffects(["Social/soulball", .. effects]);
    }

    protected static ulong CarCode(int id) => CharacterUtils.GenerateCode(id, ObjectType.Carrier);

    /// <summary>The car of a vehicle record, once it has been built.</summary>
    protected ConvoyCar? Announce(ulong host, ulong health = 1000)
    {
        Receive(new GS2U_VehicleList
        {
            m_info_list = [new() { m_id = CarCode(1), m_dataID = Wagon, m_x = 5, m_y = 3, m_owern_id = host, m_hp = health, m_maxHp = 1000,
                m_move_speed = 500 }],
        });
        Fight(0.5);
        // Null if the record did not lead to a car, as for the player's own car before its escort
        // is known.
        return Scene.FindEntity(CarCode(1)) as ConvoyCar;
    }
}
