using Network.Messages;
using VeRazov;

namespace Mirad;

// The player's lover or spouse, and how the relationship is shown on both.
public sealed partial class DatingActionManager
{
    private const int Lovers = 1, Married = 2;

    private GS2U_WeddingInfo? weddinginfo;

    private Player? Lover => Scene.FindEntity(GetLoverID()) as Player;

    public ulong GetLoverID() => weddinginfo?.m_otherPlayerID ?? 0;
    public string GetLoverName() => weddinginfo?.m_otherPlayerName ?? "";

    public void SetWeddingInfo(ulong playerid, string plaeyrName, int state)
    {
        ReleaseVFX();
        weddinginfo = new() { m_otherPlayerID = playerid, m_otherPlayerName = plaeyrName, m_state = (byte)state };
    }

    /// <summary>The character leaves the game, and the next one may be alone.</summary>
    public void BackToLogin()
    {
        ReleaseVFX();
        weddinginfo = null;
    }

    /// <summary>1 for lovers and 2 for a married couple, if the player is one of them; otherwise 0.</summary>
    public int GetPlayerRelationship(ulong playerid) =>
        playerid != 0 && playerid == GetLoverID() || playerid == Scene.localPlayer?.code ? weddinginfo?.m_state ?? 0 : 0;

    /// <summary>The local player if it has that sex, otherwise its partner.</summary>
    public Player? GetPlayerWithSex(int sex) => Scene.localPlayer is { } player && player.Sex == sex ? player : Lover;

    /// <summary>Describes a player as the wife, husband or lover of its partner; empty for players outside the local player's couple.</summary>
    public string GetPlayerTitleInDating(Player? player)
    {
        if (player == null || Scene.localPlayer is not { } own) return "";
        var isWoman = (own.Sex == 1) == (player == own);
        var key = GetPlayerRelationship(player.code) switch
        {
            Married => isWoman ? "LOVEMain_DESC174" : "LOVEMain_DESC175",
            Lovers => isWoman ? "Tiqin_text59" : "Tiqin_text60",
            _ => null,
        };
        return key == null ? "" : LuaCallCS.String1(key, player == own ? GetLoverName() : own.Name ?? "");
    }

    /// <summary>The couple's effect shows while both are in the scene.</summary>
    public void OnUpdateVfx() => ShowVFX(Lover != null);

    public void ReleaseVFX() => ShowVFX(false);

    private void ShowVFX(bool show)
    {
        if (GetLoverID() == 0) return;
        foreach (var player in (ReadOnlySpan<Player?>)[Scene.localPlayer, Lover])
            if (player != null && player.HasVFXFlag(ECharacterVFXFlag.Marry) != show)
                player.SetVFXFlag(ECharacterVFXFlag.Marry, show);
    }
}
