namespace Mirad.Sample;

/// <summary>Who has logged in. The login server hands out an identity, and the game server wants to see it.</summary>
public sealed class Accounts(Random dice)
{
    private readonly Dictionary<string, int> _identities = [];

    public int Admit(string account) => _identities[account] = dice.Next(1, int.MaxValue);

    public bool IsAdmitted(string account, int identity) => _identities.TryGetValue(account, out var known) && known == identity;
}
