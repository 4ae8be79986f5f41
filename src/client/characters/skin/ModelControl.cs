using Mirad.Engine;
using Mirad.Maths;
using ZuzOzidi;

namespace Mirad;

/// <summary>Presents a model: "idle" or "born", then "show", then idling with an extra clip now and then.</summary>
public sealed class ModelControl
{
    private readonly List<string> animationList = [];
    private AnimationPlayer? player;
    // How often the idle clip was played since the last extra clip.
    private int num;

    /// <summary>Play an extra clip now and then.</summary>
    public bool bIsTop;
    /// <summary>Start with "born".</summary>
    public bool bisDozIzu;
    public Transform? transform;

    public static AnimationPlayer? CreateAnimPlayer(Transform model)
    {
        var clips = model.GameObject.GetInChildren<ClipPlayer>(true);
        if (clips == null) return null;
        var player = new AnimationPlayer();
        player.Initialize(clips);
        return player;
    }

    public void Init(Transform? trans)
    {
        if (trans == null) return;
        transform = trans;
        animationList.Clear();
        animationList.Add(bisDozIzu ? "born" : "idle");
        animationList.Add("show");
        player = CreateAnimPlayer(trans);
    }

    public void setTop(bool bIs)
    {
        bIsTop = bIs;
        if (!bIs) return;
        animationList.Clear();
        num = 0;
    }

    /// <summary>Takes effect with the next <see cref="Init"/>.</summary>
    public void setDozIzu(bool isDozIzu) => bisDozIzu = isDozIzu;

    public void Update()
    {
        if (player == null || !player.IsPlayEnd()) return;
        if (animationList.Count > 0)
        {
            Play(animationList[0]);
            animationList.RemoveAt(0);
            return;
        }
        Play("idle");
        if (!bIsTop || Dice.Range(5, 10) >= ++num) return;
        animationList.Add("idle_4");
        num = 0;
    }

    private void Play(string clip) => player!.Play(clip, WrapMode.Default, true, 0.2f, 1, 0);
}
