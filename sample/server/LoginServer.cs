/*
 * Answers the messages of the login phase, up to the address and port of the game server. The
 * constructor registers the handlers, and Welcome ties each new connection to them through a
 * Client of its own. A login has to be accepted first, because it sets the Client's account, which
 * the later choice of a game server checks. The server list and opening time are sent without that
 * check.
 */
using Network.Messages;

namespace Mirad.Sample;

/// <summary>Checks accounts and gives the client the address of the game server.</summary>
public sealed class LoginServer
{
    private const ushort ServerId = 10001;
    private const string ServerName = "Sample";

    private readonly Requests<Client> _requests;

    private sealed class Client(Peer peer)
    {
        public readonly Peer Peer = peer;
        public string Account = "";
    }

    /// <param name="token">The access token that a login needs; empty accepts any account.</param>
    public LoginServer(Accounts accounts, string token, string gameAddress, Func<int> gamePort, Action<string> log)
    {
        _requests = new(log);
        _requests.On<U2LS_Login>((client, login) =>
        {
            // An empty name is refused even when no token is needed, since an empty Account stands
            // for not logged in.
            var accepted = login.m_platformAccount.Length > 0 && (token.Length == 0 || login.m_accessToken == token);
            if (accepted) client.Account = login.m_platformAccount;
            else log($"The login of \"{Accounts.Print(login.m_platformAccount)}\" is refused: the account has no name, or the token is wrong.");
            client.Peer.Send(new LS2U_LoginResult
            {
                m_result = accepted ? 0 : 1,
                m_account = login.m_platformAccount,
                m_identity = accepted ? accounts.Admit(client.Account) : 0,
                m_msg = accepted ? "" : "The account or its token is wrong.",
            });
        });
        _requests.On<U2LS_Request_GameServerList>((client, _) => client.Peer.Send(new LS2U_GameServerList
        {
            m_gameServers =
            [
                new() { m_serverID = ServerId, m_realserverID = ServerId, m_name = ServerName, m_isnew = 1, m_begintime = $"{OpenedAt}" },
            ],
        }));
        _requests.On<U2LS_LoginHistory>((client, _) => client.Peer.Send(new LS2U_LoginHistory()));
        _requests.On<U2LS_NewServerTime>((client, _) =>
            client.Peer.Send(new LS2U_NewServerTime { m_server_id = ServerId, m_server_name = ServerName, m_open_time = OpenedAt }));
        // The port is read at each choice and wraps into the signed field: 40000 is sent as
        // -25536. State 0 needs an accepted login on this connection and the listed server id.
        _requests.On<U2LS_Request_SelGameServer>((client, choice) => client.Peer.Send(new LS2U_Request_SelGameServer
        {
            m_serverID = choice.m_serverID,
            m_name = ServerName,
            m_ip = gameAddress,
            m_port = unchecked((short)gamePort()),
            m_state = client.Account.Length > 0 && choice.m_serverID == ServerId ? 0 : 1,
        }));
        _requests.Ignore(MessageType.MSG_U2LS_Logout);
    }

    private static uint OpenedAt { get; } = (uint)new DateTimeOffset(2024, 1, 1, 10, 0, 0, TimeSpan.Zero).ToUnixTimeSeconds();

    public void Welcome(Peer peer)
    {
        var client = new Client(peer);
        // The closure passes the same Client with each frame, so the account is still known after
        // the login message.
        peer.Received = (id, body) => _requests.Handle(client, id, body);
    }
}
