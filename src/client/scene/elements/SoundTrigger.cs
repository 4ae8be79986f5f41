/*
 * Plays the sounds found below an element while the local player is there, and declares a second
 * element that only sets up a collider. In SoundTrigger the enter and exit events just switch
 * m_playing; OnFrame does the playing, with a countdown for each sound.
 */
using Mirad;
using VeRazov;

namespace MapElement;

/// <summary>The sounds of a place: they play, each in its own rhythm, while the player is there.</summary>
public sealed class SoundTrigger : VolumeElement
{
    public enum ESoundType { SoundNormal = 0, Sound3D = 1 }

    /// <summary>One sound, on an object below the trigger.</summary>
    public sealed class SoundInfo : Behaviour
    {
        public string soundName = "";
        public float intervalTime;
        public ESoundType soundType = ESoundType.SoundNormal;

        /// <summary>
        /// The time left until the next play. It starts at 0, so a sound is due in the first frame
        /// after the player enters. It only runs while m_playing is set, so a sound left with 3 to
        /// go continues from 3.
        /// </summary>
        private float curTime;

        public void UpdateTime() => curTime -= Clock.Delta;
        public bool CanPlay() => curTime <= 0;
        /// <summary>
        /// Drops any overshoot: with an interval of 2 and curTime at -0.1, the next wait is 2, not
        /// 1.9.
        /// </summary>
        public void Reset() => curTime = intervalTime;
    }

    public int m_soundNum;

    private SoundInfo[] m_soundInfos = [];
    private bool m_playing;

    public SoundTrigger() => m_volumeType = TriggerVolume.VolumeType.Sphere;

    public override ESceneElementType GetElementType() => ESceneElementType.SoundTrigger;

    protected override void OnInitilaize()
    {
        m_soundInfos = GameObject.GetAllInChildren<SoundInfo>();
        m_soundNum = m_soundInfos.Length;
    }

    public override bool IsInTrigger(Vector3 position, out float range)
    {
        range = 0;
        return false;
    }

    public override void OnTriggerCheck(Character character) { }

    /// <summary>
    /// For anybody but the local player this combines the flag with false, and the exit below with
    /// true, so neither changes it.
    /// </summary>
    protected override void OnTriggerEnter(Collider other) => m_playing |= IsLocalPlayer(other);

    protected override void OnTriggerExit(Collider other) => m_playing &= !IsLocalPlayer(other);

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
}

/// <summary>A place without fights. Nothing happens when somebody comes or goes.</summary>
public sealed class SafeTrigger : VolumeElement
{
    public override ESceneElementType GetElementType() => ESceneElementType.SafeTrigger;

    protected override void OnInitilaize() => InitCollider();

    public override bool IsInTrigger(Vector3 position, out float range)
    {
        range = 0;
        return false;
    }

    public override void OnTriggerCheck(Character character) { }
}
