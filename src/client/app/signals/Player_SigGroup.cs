namespace Mirad;

/// <summary>What players alone do.</summary>
public sealed class Player_SigGroup
{
    public event GameSigDef.PlayerRevived slot_PlayerRevived = GameSigDef.dummy_handle_PlayerRevived;
    public GameSigDef.PlayerRevived emit_PlayerRevived => slot_PlayerRevived;

    public event GameSigDef.PlayerEntityInited slot_PlayerEntityInited = GameSigDef.dummy_handle_PlayerEntityInited;
    public GameSigDef.PlayerEntityInited emit_PlayerEntityInited => slot_PlayerEntityInited;

    public void Clear()
    {
        slot_PlayerRevived = GameSigDef.dummy_handle_PlayerRevived;
        slot_PlayerEntityInited = GameSigDef.dummy_handle_PlayerEntityInited;
    }
}
