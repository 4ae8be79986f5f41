/*
 * Plays a second, headless player on the sample servers and keeps a picture of its map from the
 * messages it hears. The constructor logs in at the login port; from there Hear leads on by
 * itself, each answer sending the next request, through the game port and the choice of a
 * character into a map. The owner has to call Listen again and again, which SampleEvening does
 * after each frame. Deeds go out through Do and are dropped while the player has no entry of its
 * own in Seen.
 */
using System.Buffers.Binary;
using System.Net.Sockets;
using Common;
using Mirad.Maths;
using Mirad.Sample;
using Network.Messages;

namespace Mirad.Tests;

/// <summary>Another player in the sample world. It has no game, only a connection, and knows of the others what the server tells it.</summary>
internal sealed class Bystander : IDisposable
{
    /// <summary>
    /// SampleEvening.Hero tells the two players apart by this name, so the tested player must not
    /// use it.
    /// </summary>
    public const string Account = "Bystander";

    private const uint Slash = 1001;

    private readonly Servers _servers;
    private readonly Loop _loop = new(Console.WriteLine, isPaced: true);
    private Peer _line = null!;
    /// <summary>
    /// Zero leaves length and id unmasked, which is how a new line begins until the server's
    /// greeting brings its keys.
    /// </summary>
    private ushort _commandKey, _lengthKey;
    /// <summary>
    /// Given by the login server and shown to the game server, so it has to outlive the change of
    /// line.
    /// </summary>
    private int _identity;

    public Bystander(Servers servers)
    {
        _servers = servers;
        Connect(servers.LoginPort);
        Send(new U2LS_Login { m_platformAccount = Account });
    }

    /// <summary>Everybody on its map, itself too, as it has last heard of them.</summary>
    public Dictionary<ulong, LookInfoPlayer> Seen { get; } = [];

    public ulong Code { get; private set; }
    public uint Map { get; private set; }

    /// <summary>Null while it is on its way.</summary>
    public LookInfoPlayer? Self => Seen.GetValueOrDefault(Code);

    public void Listen()
    {
        _line.Read();
        _loop.Advance(0);
    }

    /// <summary>
    /// Its own entry jumps to the goal at once, so a Stop or a second walk right after starts from
    /// the goal and not from somewhere along the way.
    /// </summary>
    public void WalkTo(Vector2 place)
    {
        if (Self is not { } me) return;
        var (from, to) = (Actor.Point(me.m_x, me.m_y), Actor.Point(place.x, place.y));
        Send(new U2GS_MoveTo { m_id = Code, m_posX = from.m_x, m_posY = from.m_y, m_posInfos = [from, to] });
        (me.m_x, me.m_y) = (place.x, place.y);
    }

    public void Stop()
    {
        if (Self is not { } me) return;
        var here = Actor.Point(me.m_x, me.m_y);
        Send(new U2GS_StopMove { m_id = Code, m_posX = here.m_x, m_posY = here.m_y });
    }

    public void Ride(bool on) => Do(new U2GS_MountChangeStatus { m_mountStatus = (byte)(on ? 1 : 0) });

    public void Strike(ulong target)
    {
        Do(new U2GS_UseSkill { m_attackerid = Code, m_skillid = Slash, m_targetList = [target] });
        // The hit's id is made from the skill's: 1001 * 100 = 100100.
        Do(new U2GS_SkillHit { m_attackerid = Code, m_skillid = Slash * 100, m_targetList = [target] });
    }

    public void BeginToTake(ulong find) => Do(new U2GS_CollectStart { m_collectionID = find });
    public void Take(ulong find) => Do(new U2GS_CollectStop { m_collectionID = find });

    public void GoTo(uint map) => Do(new U2GS_RequestEnterMap { m_mapDataID = map });

    public void Dispose() => _line.Close();

    private void Connect(int port)
    {
        // There is no line yet on the first call. The keys belong to the old line and must go with
        // it, or the first frames to the new server would be masked.
        _line?.Close();
        (_commandKey, _lengthKey) = (0, 0);
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        socket.Connect(OwnAddress.Value, port);
        _line = new(socket, _loop) { Received = (id, body) => Hear(MessageFactory.Create(id, new FastBinaryReader(body))) };
    }

    private void Do(BaseMessage deed)
    {
        if (Self != null) Send(deed);
    }

    private void Send(BaseMessage message)
    {
        var frame = Wire.Frame(message);
        // Overwrites the first two bytes with the masked length of the whole frame, these bytes
        // included, and the next two with the masked id. A length of 12 under the key 5 goes out
        // as 9.
        BinaryPrimitives.WriteUInt16LittleEndian(frame, (ushort)(frame.Length ^ _lengthKey));
        BinaryPrimitives.WriteUInt16LittleEndian(frame.AsSpan(2), (ushort)(message.GetId() ^ _commandKey));
        _line.Send(frame);
    }

    /// <summary>
    /// Messages without a case, and null, are ignored.
    /// </summary>
    private void Hear(BaseMessage? message)
    {
        switch (message)
        {
            case LS2U_LoginResult login:
                _identity = login.m_identity;
                Connect(_servers.GamePort);
                break;
            case GS2U_InitMsg greeting:
                (_commandKey, _lengthKey) = (greeting.m_cmdkey, greeting.m_lenkey);
                Send(new U2GS_RequestLogin { m_account = Account, m_identity = _identity, m_protocolVer = MessageFactory.ProtocolVersion });
                break;
            // Matches only a list with somebody in it; an empty or missing one falls to the next
            // case, which creates a character.
            case GS2U_UserPlayerList { m_info: [var hero, ..] }:
                Code = hero.m_roleID;
                Send(new U2GS_SelPlayerEnterGame { m_roleID = Code });
                break;
            case GS2U_UserPlayerList:
                Send(new U2GS_RequestCreatePlayer { m_name = Account, m_career = BuiltSample.Plan.Careers[0].Id });
                break;
            case GS2U_RequestEnterMapResult entry:
                Map = entry.m_mapDataID;
                // Self is null from here until a player list names its own code, so deeds are held
                // back meanwhile.
                Seen.Clear();
                Send(new U2GS_EnterMap());
                Send(new U2GS_SyncView());
                break;
            case GS2U_PlayerList players:
                foreach (var one in players.m_info_list ?? []) Seen[one.m_id] = one;
                break;
            case GS2U_ActorDisapearList left:
                foreach (var code in left.m_info_list ?? []) Seen.Remove(code);
                break;
            case GS2U_Dead dead when dead.m_deadActorCode == Code:
                Send(new U2GS_PlayerReborn { m_reviveID = 1 });
                break;
            // Only the last point of the way counts, so walkers stand at their goal at once.
            // Points come in hundredths: 1250 becomes 12.5.
            case GS2U_MoveInfo { m_posInfos: [.., var goal] } way:
                Put(way.m_id, goal.m_x / 100f, goal.m_y / 100f);
                break;
            case GS2U_StopMove stop:
                Put(stop.m_id, stop.m_posX / 100f, stop.m_posY / 100f);
                break;
            // These places come in whole units and are not divided.
            case GS2U_FlyMoveTo jump:
                Put(jump.m_id, jump.m_posX, jump.m_posY);
                break;
            case GS2U_PlayerRebornResult revival:
                Put(revival.m_playerID, revival.m_x, revival.m_y);
                break;
            case GS2U_ObjectHP health when Seen.TryGetValue(health.m_code, out var hurt):
                hurt.m_hp = health.m_value;
                break;
            case GS2U_MountChangeStatus ride when Seen.TryGetValue(ride.m_playerID, out var rider):
                (rider.m_mountStatus, rider.m_move_speed) = (ride.m_mountStatus, ride.m_move_speed);
                break;
        }
    }

    /// <summary>
    /// Whoever is not in Seen is passed over. The map's second axis is z in the scene and m_y in
    /// the messages.
    /// </summary>
    private void Put(ulong code, float x, float z)
    {
        if (Seen.TryGetValue(code, out var one)) (one.m_x, one.m_y) = (x, z);
    }
}
