/*
 * Passes a Player to the subscribers of two signals, revival and initialisation of the entity,
 * each with its own delegate chain that emit_X hands to Listeners.Tell.
 */
using VeRazov;

namespace Mirad;

/// <summary>Events of players only.</summary>
public sealed class Player_SigGroup
{
    private GameSigDef.PlayerRevived _onPlayerPlayerRevived = GameSigDef.dummy_handle_PlayerRevived;
    private GameSigDef.PlayerEntityInited _onPlayerEntityInited = GameSigDef.dummy_handle_PlayerEntityInited;

    public void emit_PlayerRevived(Player player) => Listeners.Tell(_onPlayerPlayerRevived, player, static (l, player) => l(player));
    /// <summary>
    /// A handler added twice sits in the chain twice, and each removal takes out one entry, so adds
    /// and removes have to be paired.
    /// </summary>
    public event GameSigDef.PlayerRevived slot_PlayerRevived
    {
        add => _onPlayerPlayerRevived += value;
        remove => _onPlayerPlayerRevived = (_onPlayerPlayerRevived - value)!;
    }

    public void emit_PlayerEntityInited(Player player) => Listeners.Tell(_onPlayerEntityInited, player, static (l, player) => l(player));
    public event GameSigDef.PlayerEntityInited slot_PlayerEntityInited
    {
        add => _onPlayerEntityInited += value;
        remove => _onPlayerEntityInited = (_onPlayerEntityInited - value)!;
    }

    public void Clear()
    {
        _onPlayerPlayerRevived = GameSigDef.dummy_handle_PlayerRevived;
        _onPlayerEntityInited = GameSigDef.dummy_handle_PlayerEntityInited;
    }
}
