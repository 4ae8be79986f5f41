using Common;
using Network.Messages;

namespace Mirad;

public enum EmotionType { Static = 0, Dynamic = 1 }

/// <summary>The data of an emoticon's file.</summary>
public sealed class UIEmotionData
{
    public EmotionType etype { get; private set; }

    /// <summary>The names of its sprites.</summary>
    public List<string> imgs { get; } = [];

    /// <summary>The seconds for which each sprite is shown; empty for a static emoticon.</summary>
    public List<float> spacings { get; } = [];

    /// <summary>Without a file it has no sprites; for a corrupt one, it has those before the error.</summary>
    internal static UIEmotionData Read(int id)
    {
        var data = new UIEmotionData();
        try
        {
            using var file = FileUtils.OpenFileStream(ResourcesUtils.GetAssetRealPath($"EmotionInfo/{id}.bin"));
            if (file != null) data.Read(new BinaryReader(file));
        }
        catch (IOException)
        {
            ULogFile.sharedInstance.LogError("Load Emotion Error! Emotion id: " + id);
        }
        return data;
    }

    private void Read(BinaryReader reader)
    {
        etype = (EmotionType)reader.ReadInt32();
        if (etype == EmotionType.Static)
        {
            imgs.Add(MessageSerializer.Read_String(reader));
            return;
        }
        for (var left = BinarySerializer.Read_Count(reader); left > 0; left--)
        {
            var (name, seconds) = (MessageSerializer.Read_String(reader), reader.ReadSingle());
            imgs.Add(name);
            spacings.Add(seconds);
        }
    }
}
