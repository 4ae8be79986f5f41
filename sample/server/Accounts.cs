namespace Mirad.Sample;

/// <summary>Who has logged in. The login server hands out an identity, and the game server wants to see it.</summary>
public sealed class Accounts
{
    private readonly Dictionary<string, int> _identities = [];

    public int Admit(string account) => _identities[account] = Random.Shared.Next(1, int.MaxValue);

    public bool IsAdmitted(string account, int identity) => _identities.TryGetValue(account, out var known) && known == identity;
}
