using Network.Messages;

namespace Mirad.Sample;

/// <summary>The game server: the players in the world and the handlers of their requests.</summary>
public sealed partial class GameServer
{
    private const int RefusedEntry = 1;
    private const double SaveInterval = 60; // Seconds.
    private const double SilentSeconds = 15; // Clients send a heartbeat every 11 seconds.
    private const float ReconnectTimeout = 90; // Seconds that a character stays in the world after its connection is lost.

    private readonly Requests<Client> _requests;
    private readonly WorldPlan _plan;
    private readonly Accounts _accounts;
    private readonly HeroStore _heroes;
    private readonly Loop _loop;
    private readonly Random _dice;
    private readonly Dictionary<uint, GameMap[]> _maps;
    private readonly Dictionary<uint, SkillPlan> _skills;
    private readonly Dictionary<ulong, Player> _players = [];
    private uint _lastId = 1000;

    private sealed class Client(Peer peer)
    {
        public readonly Peer Peer = peer;
        public string Account = "";
        public int Login;
        public Player? Player;

        /// <summary>The pieces of a voice message, until the client says which belong together.</summary>
        public readonly Dictionary<uint, byte[]> VoicePieces = [];

        /// <summary>True if the client reconnects and still has its map loaded.</summary>
        public bool IsReconnecting;
    }

    public GameServer(Loop loop, WorldPlan plan, Accounts accounts, HeroStore heroes, Random dice, Action<string> log)
    {
        _loop = loop;
        _plan = plan;
        _accounts = accounts;
        _heroes = heroes;
        _dice = dice;
        _maps = plan.Maps.ToDictionary(map => map.Id, CreateLines);
        _skills = plan.Skills.ToDictionary(skill => skill.Id);
        _requests = new(log);
        RegisterLogin(log);
        RegisterWalking();
        RegisterFighting();
        RegisterOutfit();
        RegisterCollections();
        RegisterTasks();
        RegisterDrops();
        RegisterLines();
        RegisterChat();
        loop.Tick += Tick;
        SaveRegularly();
    }

    public IReadOnlyCollection<Player> Players => _players.Values;

    /// <summary>The version that the content server offers; 0 for none. Clients with an older one ask their players to start again.</summary>
    public uint UpdateVersion { get; set; }

    /// <summary>By the id of the request. All others are handled at once.</summary>
    public Dictionary<ushort, Answer> Answers { get; } = [];

    public void Welcome(Peer peer)
    {
        var client = new Client(peer);
        peer.Closed += () => OnDisconnected(client);
        var (command, length) = ((ushort)_dice.Next(1, 65536), (ushort)_dice.Next(1, 65536));
        peer.Send(new GS2U_InitMsg { m_serverTime = Time, m_cmdkey = command, m_lenkey = length });
        peer.UseKeys(command, length);
        peer.Received = (id, body) => Handle(client, id, body);
    }

    private void Handle(Client client, ushort id, byte[] body)
    {
        if (client.Player is { } player) player.HeardAt = _loop.Now;
        if (!Answers.TryGetValue(id, out var answer)) _requests.Handle(client, id, body);
        else if (answer.Refusal is { } refusal) client.Peer.Send(refusal);
        else if (answer.Delay > 0) _loop.After(answer.Delay, () => _requests.Handle(client, id, body));
    }

    private static uint Time => (uint)DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    private void Tick(float passed)
    {
        var now = _loop.Now;
        foreach (var map in _maps.Values.SelectMany(lines => lines)) map.Tick(_skills.GetValueOrDefault, passed, now);
        foreach (var player in _players.Values.Where(player => player.Peer == null && now - player.DisconnectedAt > ReconnectTimeout).ToList())
            Remove(player);
    }

    private void RegisterLogin(Action<string> log)
    {
        _requests.On<U2GS_RequestLogin>((client, login) =>
        {
            var refusal = login.m_protocolVer != MessageFactory.ProtocolVersion ? "the program is of another version"
                : !_accounts.IsAdmitted(login.m_account, login.m_identity) ? "the login is unknown or was replaced by a newer one"
                : "";
            var accepted = refusal.Length == 0;
            if (!accepted) log($"The login of \"{Accounts.Print(login.m_account)}\" is refused: {refusal}.");
            if (accepted) (client.Account, client.Login, client.IsReconnecting) = (login.m_account, login.m_identity, login.m_roleID != 0);
            client.Peer.Send(new GS2U_LoginResult
            {
                m_result = accepted ? 0 : RefusedEntry,
                m_timezone_seconds = (int)TimeZoneInfo.Local.GetUtcOffset(DateTime.UtcNow).TotalSeconds,
            });
            if (accepted) SendHeroes(client);
        });
        _requests.On<U2GS_requestCreateName>((client, request) =>
            client.Peer.Send(new GS2U_createNameResult { m_name = FreeName() }));
        _requests.On<U2GS_RequestCreatePlayer>((client, request) =>
        {
            var career = _plan.Careers.Find(career => career.Id == request.m_career);
            var refusal = "the account or the class is unknown";
            var hero = client.Account.Length == 0 || career == null
                ? null
                : _heroes.Create(client.Account, request.m_name, request.m_sex, career, out refusal);
            if (hero == null) log($"The character \"{Accounts.Print(request.m_name)}\" is refused: {refusal}.");
            client.Peer.Send(new GS2U_CreatePlayerResult { m_errorCode = hero == null ? 1 : 0, m_roleID = hero == null ? 0 : Codes.Player(hero.Id) });
            if (hero == null) return;
            SendHeroes(client);
            _loop.Guard(_heroes.Save);
        });
        _requests.On<U2GS_SelPlayerEnterGame>((client, choice) => Enter(client, choice.m_roleID));
        _requests.On<U2GS_KeepAlive>((client, _) =>
        {
            client.Peer.Send(new GS2U_KeepAlive { m_timesTamp = (int)Time, m_resVersion = UpdateVersion });
            // The client doesn't request to enter its first map, so its first heartbeat after loading counts as the request.
            if (client.Player is { IsNewlyLoggedIn: true } player) ConfirmEntry(player);
        });
        _requests.On<U2GS_Logout>((client, _) =>
        {
            if (client.Player is { } player) Remove(player);
            client.Player = null;
        });
        _requests.On<U2GS_requestFuncList>((client, _) => client.Peer.Send(new GS2U_sendCloseFuncIDList()));
        // The comments are for weddings, which this world doesn't have, so the answer is empty.
        _requests.On<U2GS_getDanmakuChannel>((client, _) => client.Peer.Send(new GS2U_sendDanmakuChannel()));
        _requests.Ignore(MessageType.MSG_U2GS_ClientHardInfo, MessageType.MSG_U2GS_getGiftsReceived, MessageType.MSG_U2GS_DownloadProgress,
            MessageType.MSG_U2GS_AppearUpdate, MessageType.MSG_U2GS_BattleStatus, MessageType.MSG_U2GS_SkillStat,
            MessageType.MSG_U2GS_AllMapObjectsInfo, MessageType.MSG_U2GS_ShowInfoMark, MessageType.MSG_U2GS_MoveTrigger);
    }

    private string FreeName()
    {
        string[] first = ["Ar", "Bel", "Cor", "Dai", "El", "Fen", "Gal", "Hin", "Ir", "Jor", "Kel", "Lin"];
        string[] last = ["an", "dis", "eth", "gor", "ia", "lor", "mir", "na", "ric", "sha", "tan", "vel"];
        while (true)
        {
            var name = first[_dice.Next(first.Length)] + last[_dice.Next(last.Length)] + _dice.Next(100);
            if (_heroes.IsFree(name)) return name;
        }
    }

    private void SendHeroes(Client client) => client.Peer.Send(new GS2U_UserPlayerList
    {
        m_info = [.. _heroes.Of(client.Account).Select(hero => new UserPlayerData
        {
            m_roleID = Codes.Player(hero.Id), m_name = hero.Name, m_sex = hero.Sex, m_career = hero.Career, m_level = hero.Level,
            m_wingCfgID = hero.WearsWings ? Player.Wings : 0, m_equipCfgIDList = _plan.Careers.Find(career => career.Id == hero.Career)?.Equipment,
        })],
    });

    private void Enter(Client client, ulong code)
    {
        var hero = _heroes.Of(client.Account).Find(hero => Codes.Player(hero.Id) == code);
        client.Peer.Send(new GS2U_SelPlayerResult { m_result = hero == null ? RefusedEntry : 0 });
        if (hero == null) return;

        RemoveLost(hero);
        _loop.After(SilentSeconds, () => RemoveLost(hero));

        var career = _plan.Careers.First(career => career.Id == hero.Career);
        var wasOnline = _players.TryGetValue(code, out var player);
        if (player != null)
        {
            // A reconnect or a second login: the newer connection takes over the character.
            var old = player.Peer;
            player.Peer = client.Peer;
            if (old != client.Peer) old?.Close();
        }
        else
        {
            ContinueTasks(hero);
            player = new(hero, career) { Peer = client.Peer, Hp = hero.Hp };
            _players.Add(code, player);
            var map = _maps.GetValueOrDefault(hero.Map) is [{ Plan.ClientRun: false } known, ..] ? known : City;
            // A house may have been built there since.
            var isKnown = map.Plan.Id == hero.Map && map.Plan.IsWalkable(hero.X, hero.Z);
            EnterMap(player, map, isKnown ? hero.X : map.Plan.Start[0], isKnown ? hero.Z : map.Plan.Start[1]);
        }
        client.Player = player;
        // Another window may have played the character meanwhile, perhaps while this one was still loading.
        var continues = wasOnline && client.IsReconnecting && player.Login == client.Login;
        player.Login = client.Login;
        player.IsNewlyLoggedIn |= !continues;
        // The others may still see the last game's walk.
        if (wasOnline && !continues)
        {
            var here = Actor.Point(player.X, player.Z);
            player.Map.Send(new GS2U_StopMove { m_id = code, m_posX = here.m_x, m_posY = here.m_y }, except: player);
        }
        SendOwnState(player);
        SendTasks(player);
        // The message that announces a new map may have been lost with the connection.
        if (!continues || player.IsEntering) SendLoadMap(player);
    }

    // Whoever lost the connection with another character doesn't come back for it. A second window may play one.
    private void RemoveLost(Hero hero)
    {
        foreach (var other in _heroes.Of(hero.Account))
        {
            if (other == hero || !_players.TryGetValue(Codes.Player(other.Id), out var left)) continue;
            if (left.Peer != null && _loop.Now - left.HeardAt < SilentSeconds) continue;
            left.Peer?.Close();
            Remove(left);
        }
    }

    private void SendOwnState(Player player)
    {
        var hero = player.Hero;
        var peer = player.Peer!;
        peer.Send(new PlayerBaseInfo
        {
            m_id = player.Code, m_name = hero.Name, m_sex = hero.Sex, m_career = hero.Career, m_level = hero.Level, m_camp = Player.Camp,
            m_equipCfgIDList = player.Career.Equipment, m_wingCfgID = player.WornWings, m_money = hero.Gold, m_isInit = 1,
        });
        peer.Send(new GS2U_SyncPlayerSkillList
        {
            m_skill_list =
            [
                .. player.Career.Skills.Where(slot => slot.Slot != SlotPlan.None)
                    .Select(slot => new SkillBase { m_index = slot.Slot, m_skill_id = slot.Skill, m_skill_level = 1 }),
            ],
            m_bind_skill_list =
            [
                .. player.Career.Skills.Where(slot => slot.Slot is not SlotPlan.None and < SlotPlan.FirstOfPet)
                    .Select(slot => new BindSkillBase { m_bind_index = (byte)(slot.Slot > 1 ? slot.Slot - 1 : slot.Slot),
                        m_skill_index = slot.Slot }),
            ],
        });
        peer.Send(new GS2U_BattlePropList
        {
            m_id = player.Code, m_objectType = 1,
            // Health, speed, attack and accuracy. The last two matter only where the client runs the fight.
            m_battleProp =
            [
                new() { m_index = 318, m_value = (long)player.MaxHp }, new() { m_index = 86, m_value = Player.Speed },
                new() { m_index = 3, m_value = 100 }, new() { m_index = 15, m_value = 1000 },
            ],
        });
    }

    private void OnDisconnected(Client client)
    {
        if (client.Player is not { } player || player.Peer != client.Peer) return;
        player.Peer = null;
        player.DisconnectedAt = _loop.Now;
        player.Store();
        _loop.Guard(_heroes.Save);
    }

    // So that little is lost if the server doesn't end properly.
    private void SaveRegularly() => _loop.After(SaveInterval, () =>
    {
        foreach (var player in _players.Values) player.Store();
        // An idle server leaves the file alone, which somebody may be editing.
        if (_players.Count > 0 || _heroes.IsUnsaved) _loop.Guard(_heroes.Save);
        SaveRegularly();
    });

    private void Remove(Player player)
    {
        player.Store();
        _loop.Guard(_heroes.Save);
        player.Map.Leave(player);
        // Its hero may come back as another player, who would not hear of a kill that counts for this one.
        foreach (var monster in _maps.Values.SelectMany(lines => lines).SelectMany(map => map.Monsters)) monster.Hunters.Remove(player);
        _players.Remove(player.Code);
    }
}
