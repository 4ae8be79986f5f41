namespace Mirad.Sample;

/// <summary>The accounts that have logged in. The login server issues an identity, which the game server checks.</summary>
public sealed class Accounts(Random dice)
{
    private const int MaxPrinted = 30;

    private readonly Dictionary<string, int> _identities = [];

    public int Admit(string account) => _identities[account] = dice.Next(1, int.MaxValue);

    public bool IsAdmitted(string account, int identity) => _identities.TryGetValue(account, out var known) && known == identity;

    /// <summary>A name as it may stand in the log. It comes from the network, so it may hold anything.</summary>
    public static string Print(string name) => string.Concat(name.Where(letter => !char.IsControl(letter)).Take(MaxPrinted));
}
