namespace Mirad.Sample;

/// <summary>The accounts that have logged in. The login server issues an identity, which the game server checks.</summary>
public sealed class Accounts(Random dice)
{
    private readonly Dictionary<string, int> _identities = [];

    public int Admit(string account) => _identities[account] = dice.Next(1, int.MaxValue);

    public bool IsAdmitted(string account, int identity) => _identities.TryGetValue(account, out var known) && known == identity;
}
