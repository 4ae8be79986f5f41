/*
 * Measures writing and reading of each sample message against MemoryPack. All turns each entry of
 * Messages into a Pair, which copies the message into its twin and prepares buffers and bytes for
 * both sides. The four measured methods then only rewind and serialise, so they can be repeated
 * and called in any order. Copy fills the twins by field name, which keeps the values on both
 * sides the same.
 */
using System.Buffers;
using System.Collections;
using System.Linq.Expressions;
using Common;
using MemoryPack;
using Mirad.Benchmarks.Twins;
using Network.Messages;

namespace Mirad.Benchmarks;

/// <summary>Serialises ten typical messages; the peer is MemoryPack with the same fields.</summary>
public static class MessageSpeed
{
    /// <summary>
    /// The factory takes an object, so pairs of different types fit into one array. No pair is
    /// built before All reaches its entry.
    /// </summary>
    private static readonly (BaseMessage Ours, Func<object, IPair> Pair)[] Messages =
    [
        (new GS2U_KeepAlive { m_timesTamp = 1, m_resVersion = 2 }, Pair<GS2U_KeepAlive, KeepAlive>.Of),
        (new GS2U_ObjectHP { m_code = 68169720923113, m_value = 12345 }, Pair<GS2U_ObjectHP, ObjectHP>.Of),
        (new GS2U_AddBuff { m_id = 5, m_actor_id = 6, m_caster_id = 7, m_buff_data_id = 8, m_allValidTime = 9 }, Pair<GS2U_AddBuff, AddBuff>.Of),
        (new U2GS_MoveTo { m_id = 5, m_posX = 6, m_posY = 7, m_posInfos = Many(3, () => new Network.Messages.PosInfo { m_x = 8, m_y = 9 }) },
            Pair<U2GS_MoveTo, MoveTo>.Of),
        (new U2GS_UseSkill { m_attackerid = 5, m_skillid = 6, m_pos_x = 7, m_pos_y = 8, m_targetList = [1, 2, 3] }, Pair<U2GS_UseSkill, UseSkill>.Of),
        (new GS2U_SKillHitRet { m_skillid = 5, m_attackerid = 6, m_damageList = Many(4, () => new Object_Damage { m_objectId = 7, m_value = 8 }) },
            Pair<GS2U_SKillHitRet, HitResult>.Of),
        (new LS2U_LoginResult { m_account = "somebody@somewhere", m_identity = 77, m_msg = "welcome" }, Pair<LS2U_LoginResult, LoginResult>.Of),
        (new GS2U_ChatInfo { m_serverName = "Sample", m_senderName = "Ada", m_content = "Who comes along to the old gate?", m_p1_list = [1, 2],
            m_p2_list = ["gate"] }, Pair<GS2U_ChatInfo, Chat>.Of),
        (new GS2U_item_bag_change { m_delete_item_list = [1, 2], m_update_item_list = Many(20, () => new item_info { m_id = 3, m_amount = 4 }) },
            Pair<GS2U_item_bag_change, BagChange>.Of),
        (new GS2U_MonsterList { m_info_list = Many(10, () => new LookInfoMonster { m_id = 5, m_hp = 6, m_guildName = "Wolves" }) },
            Pair<GS2U_MonsterList, MonsterList>.Of),
    ];

    /// <summary>
    /// Calls make once per element, so the list holds separate objects and not one object many
    /// times.
    /// </summary>
    private static List<T> Many<T>(int count, Func<T> make) => [.. Enumerable.Range(0, count).Select(_ => make())];

    public static IEnumerable<(string Name, Action Ours, Action Peer)> All()
    {
        foreach (var (message, pair) in Messages)
        {
            var both = pair(message);
            yield return ($"write {message.GetType().Name}", both.Write, both.WritePeer);
            yield return ($"read {message.GetType().Name}", both.Read, both.ReadPeer);
        }
    }

    /// <summary>
    /// Hides the two type parameters, so All can treat each pair alike.
    /// </summary>
    private interface IPair
    {
        void Write();
        void WritePeer();
        void Read();
        void ReadPeer();
    }

    private sealed class Pair<TOurs, TPeer> : IPair where TOurs : BaseMessage, new() where TPeer : new()
    {
        // `new TOurs()` would use the Activator here, which takes longer than reading a short message.
        private static readonly Func<TOurs> s_create = Expression.Lambda<Func<TOurs>>(Expression.New(typeof(TOurs))).Compile();

        private readonly TOurs _ours;
        private readonly TPeer _peer;
        private readonly ByteStream _buffer = new(new byte[BaseMessage.BYTE_BUFFER_SIZE]);
        private readonly FastBinaryWriter _writer;
        private readonly ByteStream _bytes;
        private readonly FastBinaryReader _reader;
        private readonly ArrayBufferWriter<byte> _peerBuffer = new(BaseMessage.BYTE_BUFFER_SIZE);
        private readonly byte[] _peerBytes;

        private Pair(TOurs ours)
        {
            _ours = ours;
            // The twin must exist before its bytes are made at the end of the constructor.
            _peer = (TPeer)Copy(ours, typeof(TPeer));
            _writer = new(_buffer);
            var bytes = new ByteStream();
            // Writes the message once to a stream of its own, so Read has its input even if Write
            // has never run.
            ours.Serialize(new FastBinaryWriter(bytes));
            _bytes = new(bytes.ToArray());
            _reader = new(_bytes);
            _peerBytes = MemoryPackSerializer.Serialize(_peer);
        }

        public static IPair Of(object ours) => new Pair<TOurs, TPeer>((TOurs)ours);

        public void Write()
        {
            // Without this, each write would go on behind the last one and the buffer would run
            // out.
            _buffer.Position = 0;
            _ours.Serialize(_writer);
        }

        public void WritePeer()
        {
            // Sets the count back but doesn't clear the old bytes, which would add time that isn't
            // serialising.
            _peerBuffer.ResetWrittenCount();
            MemoryPackSerializer.Serialize(_peerBuffer, _peer);
        }

        public void Read()
        {
            // The last read left the position at the end of the message.
            _bytes.Position = 0;
            // A new message for each read, because the peer creates a new object as well.
            s_create().Deserialize(_reader);
        }

        public void ReadPeer() => MemoryPackSerializer.Deserialize<TPeer>(_peerBytes);
    }

    /// <summary>
    /// Goes through the fields of the target type, so fields that only the source has are left out.
    /// A field that the source lacks ends in a NullReferenceException, so a twin's names must match
    /// exactly.
    /// </summary>
    private static object Copy(object source, Type type)
    {
        var copy = Activator.CreateInstance(type)!;
        foreach (var field in type.GetFields())
        {
            var value = source.GetType().GetField(field.Name)!.GetValue(source);
            // Lists with another element type are rebuilt element by element: 20 item_info become
            // 20 Item. A list of the same type is shared with the source, and null stays null.
            if (value is IList list && list.GetType() != field.FieldType)
            {
                var target = (IList)Activator.CreateInstance(field.FieldType)!;
                foreach (var element in list) target.Add(Copy(element, field.FieldType.GetGenericArguments()[0]));
                value = target;
            }
            field.SetValue(copy, value);
        }
        return copy;
    }
}
