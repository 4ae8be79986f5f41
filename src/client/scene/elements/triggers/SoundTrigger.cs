/*
 * Plays a set of sounds in a loop while the local player is in the volume. Each sound is a
 * SoundInfo on a child object with its own countdown; OnEntered and OnLeft switch m_playing, and
 * OnFrame runs the countdowns and plays what is due. FindSounds collects the children into
 * m_soundInfos, so it has to run again after children are added.
 */
using Mirad;
using VeRazov;

namespace MapElement;

/// <summary>The sounds of a place: they play at their own intervals while the player is there.</summary>
public sealed class SoundTrigger : ShapedElement
{
    public enum ESoundType { SoundNormal = 0, Sound3D = 1 }

    /// <summary>One sound, on a child object of the trigger.</summary>
    public sealed class SoundInfo : Behaviour
    {
        public string soundName = "";
        public float intervalTime;
        public ESoundType soundType = ESoundType.SoundNormal;

        /// <summary>
        /// Seconds until the next play. It starts at 0, so a sound is due in the first frame that
        /// the player is inside.
        /// </summary>
        private float curTime;

        /// <summary>
        /// Only called while the player is inside, so leaving pauses the countdown rather than
        /// resetting it.
        /// </summary>
        public void UpdateTime() => curTime -= Clock.Delta;
        public bool CanPlay() => curTime <= 0;
        /// <summary>
        /// Starts a full interval and drops any overshoot: with an interval of 5, a countdown at
        /// -0.1 goes back to 5, not 4.9. An interval of 0 makes the sound due in every frame.
        /// </summary>
        public void Reset() => curTime = intervalTime;

        internal void Serialize(BinaryWriter writer)
        {
            writer.Write(Transform.LocalPosition);
            writer.WriteText(soundName);
            writer.Write((int)soundType);
            writer.Write(intervalTime);
        }

        internal void Deserialize(BinaryReader reader)
        {
            Transform.LocalPosition = reader.ReadVector();
            soundName = reader.ReadText();
            soundType = (ESoundType)reader.ReadInt32();
            intervalTime = reader.ReadSingle();
        }
    }

    /// <summary>
    /// Derived from the children by FindSounds, which overwrites a value set by hand.
    /// </summary>
    public int m_soundNum;

    private SoundInfo[] m_soundInfos = [];
    private bool m_playing;

    public SoundTrigger() => m_volumeType = TriggerVolume.VolumeType.Sphere;

    public override ESceneElementType GetElementType() => ESceneElementType.SoundTrigger;

    protected override void OnInitilaize() => FindSounds();

    private void FindSounds()
    {
        m_soundInfos = GameObject.GetAllInChildren<SoundInfo>();
        m_soundNum = m_soundInfos.Length;
    }

    protected override bool IsChecked => false;

    /// <summary>
    /// Other colliders leave the flag as it is, both here and in OnLeft, so a passing monster
    /// neither starts nor stops the sounds.
    /// </summary>
    protected override void OnEntered(Collider other) => m_playing |= IsLocalPlayer(other);

    protected override void OnLeft(Collider other) => m_playing &= !IsLocalPlayer(other);

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!m_playing) return;
        foreach (var sound in m_soundInfos)
        {
            sound.UpdateTime();
            if (!sound.CanPlay()) continue;
            if (sound.soundType == ESoundType.Sound3D) SFXManager.Instance.Play3DSound(sound.soundName, Transform.Position);
            else SFXManager.Instance.Play2DSound(sound.soundName);
            sound.Reset();
        }
    }

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        SerializeVolumeType(writer);
        SerializeShape(writer);
        // Collects the children again, so that the count and the records match sounds added or
        // removed since the last search.
        FindSounds();
        writer.Write(m_soundNum);
        foreach (var sound in m_soundInfos) sound.Serialize(writer);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        DeserializeVolumeType(reader);
        DeserializeShape(reader);
        for (int i = 0, count = reader.ReadInt32(); i < count; i++)
        {
            var sound = new GameObject($"soundInfo{i}");
            // The parent is set before the record is read, because the stored position is relative
            // to the trigger.
            sound.Transform.SetParent(Transform);
            sound.Add<SoundInfo>().Deserialize(reader);
        }
        FindSounds();
    }
}
