using System.Net;
using System.Text.Json;

namespace Mirad.Sample;

public sealed record ServerSettings
{
    /// <summary>The address or name at which players reach this machine; loopback by default.</summary>
    public string Host { get; init; } = "127.0.0.1";
    /// <summary>The address to listen at; the host's by default.</summary>
    public IPAddress Address { get => field ?? IPAddress.Parse(Host); init; }
    /// <summary>0 for any free port.</summary>
    public int ContentPort { get; init; }
    public int LoginPort { get; init; }
    public int GamePort { get; init; }
    /// <summary>The access token that a login needs; empty accepts any account.</summary>
    public string Token { get; init; } = "";
    public Action<string> Log { get; init; } = Console.WriteLine;
    /// <summary>The login and game servers run only in <see cref="Servers.Advance"/>.</summary>
    public bool IsPaced { get; init; }
    /// <summary>Decides damage, names and everything else that is random. A seeded one makes a session repeatable.</summary>
    public Random Dice { get; init; } = Random.Shared;
}

/// <summary>The content, login and game servers in one process.</summary>
public sealed class Servers : IAsyncDisposable
{
    private readonly Loop _loop;
    private readonly Listener _login;
    private readonly Listener _game;
    private readonly ContentServer _content;

    private Servers(Loop loop, GameServer world, Listener login, Listener game, ContentServer content) =>
        (_loop, World, _login, _game, _content) = (loop, world, login, game, content);

    /// <summary>Belongs to the servers' thread: use it through <see cref="Ask"/>.</summary>
    public GameServer World { get; }

    public int LoginPort => _login.Port;
    public int GamePort => _game.Port;
    public string ContentAddress => _content.Address;

    /// <param name="content">The folder with the client's updates.</param>
    /// <param name="heroes">The file that stores the characters.</param>
    public static async Task<Servers> StartAsync(WorldPlan plan, string content, string heroes, ServerSettings settings)
    {
        var loop = new Loop(settings.Log, settings.IsPaced);
        var accounts = new Accounts(settings.Dice);
        var world = new GameServer(loop, plan, accounts, new(heroes), settings.Dice, settings.Log);
        var game = new Listener(settings.Address, settings.GamePort, loop, world.Welcome);
        var login = new Listener(settings.Address, settings.LoginPort, loop,
            new LoginServer(accounts, settings.Token, settings.Host, () => game.Port, settings.Log).Welcome);
        var web = await ContentServer.StartAsync(content, settings, () => ServerList(settings.Host, login.Port));
        return new(loop, world, login, game, web);
    }

    /// <summary>Advances the clock of paced servers. Does nothing once they are disposed.</summary>
    public void Advance(double seconds) => _loop.Advance(seconds);

    public T Ask<T>(Func<GameServer, T> question) => _loop.Ask(() => question(World));

    /// <summary>Runs an action on the servers' thread and waits for it.</summary>
    public void Tell(Action<GameServer> order) => Ask(world =>
    {
        order(world);
        return true;
    });

    private static string ServerList(string host, int loginPort) => JsonSerializer.Serialize(new
    {
        error_code = "P1111",
        data = new
        {
            list = new[]
            {
                new
                {
                    name = "Sample login", serverid = "1000", ip = host, port = $"{loginPort}", version = "1", showorder = "1",
                    open_time = "2024-01-01 10:00:00", close_time = "", label = "isagent", status = "",
                },
            },
        },
    });

    public async ValueTask DisposeAsync()
    {
        _login.Dispose();
        _game.Dispose();
        await _content.DisposeAsync();
        _loop.Dispose();
    }
}
