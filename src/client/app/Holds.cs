namespace Mirad;

/// <summary>Lists what is disabled on the current map, for testers and the log.</summary>
public static class Holds
{
    /// <summary>All held switches with their holders. Empty if nothing is held.</summary>
    public static string Describe()
    {
        var scene = GameSceneManager.Instance;
        (string What, string? Holders)[] all =
        [
            ("Fight", Of(scene.FightHold)), ("Panels", Of(UIManager.Instance.ScreenHold)), ("Player", Of(scene.localPlayer?.ActionHold)),
            ("Input", Of(scene.localPlayer?.InputHold)), ("Time", GameSpeed.Holders),
        ];
        return string.Join("; ", from hold in all where !string.IsNullOrEmpty(hold.Holders) select $"{hold.What}: {hold.Holders}");
    }

    private static string? Of(Hold? hold) => hold is { IsHeld: true } ? hold.ToString() : null;
}
