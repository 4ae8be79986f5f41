namespace Mirad;

/// <summary>What the game holds back on the current map, for testers and for the log.</summary>
public static class Holds
{
    /// <summary>Everything that is held, with those who hold it. Empty when the player can do anything.</summary>
    public static string Describe()
    {
        var scene = GameSceneManager.Instance;
        (string What, string? Holders)[] all =
        [
            ("Fight", Of(scene.FightHold)), ("Panels", Of(UIManager.Instance.ScreenHold)), ("Player", Of(scene.localPlayer?.ActionHold)),
            ("Input", Of(scene.localPlayer?.InputHold)), ("Time", GameSpeed.Holders),
        ];
        return string.Join("; ", all.Where(switched => !string.IsNullOrEmpty(switched.Holders)).Select(switched => $"{switched.What}: {switched.Holders}"));
    }

    private static string? Of(Hold? hold) => hold is { IsHeld: true } ? hold.ToString() : null;
}
