/*
 * Lays the ground for tests of dungeon machines: it writes models, effects and the tables that
 * describe machines and their blessing, so that a test only has to name a type and a place.
 * Machine loads one the way the server would announce it, StandAt moves the player to it or away,
 * and LookAt decides whether the camera sees it. The last two act on a player or camera that must
 * exist already.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;

namespace Mirad.Tests;

/// <summary>A field with one machine of each kind in its table, under the kind's number.</summary>
public abstract class MachineTest : FightTest
{
    protected const int Blessing = 70;
    /// <summary>
    /// Shared by whatever Machine loads, so a test has one machine at a time and finds it again by
    /// this code.
    /// </summary>
    protected static readonly ulong MachineCode = CharacterUtils.GenerateCode(1, ObjectType.MachineTrap);

    protected MachineTest(bool clientRun) : base(clientRun)
    {
        // The collider is 4 wide and 6 deep, which gives the machine using this model a body that
        // reaches 2 and 3 from its centre.
        Write("resources/Prefabs/Block.tree.xml", "<Node><BoxCollider name=\"Body\" size=\"4 2 6\"/></Node>");
        Write("resources/Prefabs/Something.tree.xml", "<Node/>");
        Write("resources/Prefabs/Flag0.tree.xml", "<Node/>");
        Write("resources/Prefabs/Items/kongbox.tree.xml", "<Node/>");
        Write("resources/Prefabs/VFX/machine/glow.tree.xml", "<Node/>");
        Write("resources/Prefabs/VFX/machine/pieces.tree.xml", "<Node><SkinnedRenderer name=\"Piece\" material=\"Materials/stone\"/></Node>");
        Write("resources/Materials/stone.mat.xml", "<Material shader=\"Carvane/NoLit/Diffuse\"/>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n1,Something,Something");
        Table("Item", "ID,Name,Character\n1001,Gold,1");
        Table("CharacterShader", "ID,Power\n1,1");
        Table("BuffBase", $"ID,EffectType,TimePara\n{Blessing},1,60000 60000 1 1");
        const string Dissolving = "DissolveBegin,DissolveTime,DissolveShader";
        // The tests draw on these numbers: a Range of 5 bounds the blessing of a glory, and
        // Active_Delay and Att_CD are milliseconds.
        Table("Dungeon_machine", $"""
            ID,Type,Camp,Range,Model,Scale,Hp,Skill,Att_CD,Active_Param,Active_Delay,damage,TakeDamage,IdleEffect,ActiveEffect,{Dissolving}
            1,1,2,0,Something,10000,10,0,0,0,0,0,10 11,,,0,0,0
            2,2,2,1,Something,10000,10,0,3000,{Blessing},500,0,,glow,,0,0,0
            3,3,2,1,Flag,10000,10,0,0,0,0,0,,,,0,0,0
            4,4,2,0,Something,10000,10,2001,0,0,1000,19,,,,0,0,0
            5,5,2,0,Something,10000,10,0,0,0,0,0,,,,0,0,0
            6,6,2,1,Something,10000,10,2001,0,0,0,19,,,,0,0,0
            7,7,2,5,Something,10000,20,0,0,{Blessing},0,0,10 11,,pieces,1,2,1
            8,8,2,1,Something,10000,10,2001,0,0,0,100,,,,0,0,0
            9,9,2,0,Block,10000,99,0,0,0,0,0,1 2,,nowhere,0,0,0
            10,10,2,1,Something,10000,10,0,0,0,0,0,,,,0,0,0
            11,11,2,3,Something,10000,10,0,0,31,0,0,10 11,,,0,0,0
            12,12,2,0,Something,10000,10,0,0,0,0,0,10 11,,,0,0,0
            13,13,2,0,Something,10000,10,0,0,0,0,0,,,,0,0,0
            """);
    }

    /// <summary>
    /// The place on the ground goes into m_x and m_y, so z becomes m_y. The 0.3 seconds of Fight
    /// count towards any delay of the machine, and the result is null if the scene does not hold it
    /// afterwards.
    /// </summary>
    protected Dungeon? Machine(MachineType type, float x, float z, sbyte state = 1, MapTombInfo? tomb = null)
    {
        Scene.LoadMachineTrap(new LookInfoMachineTrap
        {
            m_id = MachineCode, m_dataID = (ushort)type, m_x = x, m_y = z, m_stat = state,
            m_map_tomb = tomb!
        }, null);
        Fight(0.3);
        return (Dungeon?)Scene.FindEntity(MachineCode);
    }

    protected void StandAt(float x, float z, double seconds)
    {
        Scene.localPlayer!.SetPosition(new Vector3(x, 0, z), true);
        Fight(seconds);
    }

    protected static void LookAt(float x, float z)
    {
        // With its control off, the camera stays where it is put: 10 above the place and 1 behind,
        // looking down at it.
        CameraManager.Instance.EnableCameraControl(false);
        var camera = CameraManager.Instance.mainCamera!.Transform;
        camera.Position = new Vector3(x, 10, z - 1);
        camera.LookAt(new Vector3(x, 0, z));
    }
}
