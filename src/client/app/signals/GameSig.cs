namespace Mirad;

/// <summary>Events between parts of the game: call emit_X to raise one, add and remove handlers with slot_X.</summary>
public static class GameSig
{
    public static readonly NetCondition_SigGroup NetCondition = new();
    public static readonly System_SigGroup System = new();
    public static readonly Scene_SigGroup Scene = new();
    public static readonly Monster_SigGroup Monster = new();
    public static readonly Player_SigGroup Player = new();
    public static readonly Propery_SigGroup Propery = new();
    public static readonly Buff_SigGroup Buff = new();
    public static readonly Dymic_SigGroup Dymic = new();

    /// <summary>Clears every group but <see cref="Dymic"/>, which belongs to the map.</summary>
    public static void Clear()
    {
        NetCondition.Clear();
        System.Clear();
        Scene.Clear();
        Monster.Clear();
        Player.Clear();
        Propery.Clear();
        Buff.Clear();
    }
}
