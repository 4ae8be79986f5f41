using System.Text;
using Common.BitMsger;
using Mirad.Engine;

namespace ZuzOzidi;

/// <summary>A request to the scene: its type, its sender on the map, its receiver, and some values.</summary>
public sealed partial class Message : BitMsg
{
    public enum DataType { Unknown = 0, Bool = 1, UnsignedInteger = 2, Integer = 3, Float = 4, String = 5 }

    /// <summary>Values with their types, in order.</summary>
    public sealed class Params : List<(DataType type, object value)>
    {
        public bool CheckType(DataType type, int index) => (uint)index < (uint)Count && this[index].type == type;

        public bool TryGet(out uint value, int index) => TryGet(DataType.UnsignedInteger, index, out value);
        public bool TryGet(out int value, int index) => TryGet(DataType.Integer, index, out value);
        public bool TryGet(out bool value, int index) => TryGet(DataType.Bool, index, out value);
        public bool TryGet(out float value, int index) => TryGet(DataType.Float, index, out value);

        public bool TryGet(out string value, int index)
        {
            bool found = TryGet<string>(DataType.String, index, out var text);
            value = text ?? "";
            return found;
        }

        private bool TryGet<T>(DataType type, int index, out T? value)
        {
            bool found = CheckType(type, index);
            value = found ? (T)this[index].value : default;
            return found;
        }
    }

    public MessageId msgId { get => (MessageId)id; set => id = (int)value; }

    /// <summary>Writes the values into the message. Those that don't fit are left out, with an error in the log.</summary>
    public static void SendParams(Message msg, Params? values)
    {
        msg.ResetWriter();
        int room = BUFFER_SIZE;
        foreach (var (type, value) in values ?? [])
        {
            int size = type switch
            {
                DataType.Bool => 1,
                DataType.String => 2 + Encoding.UTF8.GetByteCount((string)value),
                _ => 4,
            };
            if (type == DataType.Unknown)
            {
                Log.Error("Unknown data value!");
                continue;
            }
            if (size > room)
            {
                Log.Error($"The parameters of {msg.msgId} do not fit into a message.");
                return;
            }
            room -= size;
            switch (value)
            {
                case bool b: msg.Write(b); break;
                case uint u: msg.Write(u); break;
                case int i: msg.Write(i); break;
                case float f: msg.Write(f); break;
                case string s: msg.Write(s); break;
            }
        }
    }
}
