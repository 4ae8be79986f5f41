/*
 * Shows each text on its own copy of one of two template objects, placed at a widget's position.
 * ShowText makes the copy and adds it to the list, and OnFrame advances the copies: the delay runs
 * down, the animation plays, and the copy is destroyed. The panel switches itself off when the
 * list is empty, and ShowText switches it on again. Copies still listed when the panel is disabled
 * are destroyed unfinished.
 */
using Common;

namespace Mirad;

/// <summary>Plays short texts over widgets, in one of two styles.</summary>
public sealed class FloatTextExPanel : UIScene
{
    [Child("Gain")] private readonly GameObject _gain = null!;
    [Child("Loss")] private readonly GameObject _loss = null!;

    private readonly List<FloatInfo> showList = [];

    /// <param name="showType">The style: 1 or 2.</param>
    /// <param name="delay">In seconds.</param>
    public void ShowText(string info, int showType, Transform? showRect, float delay)
    {
        if (showType is not (1 or 2) || showRect == null)
        {
            ULogFile.sharedInstance.LogError("FloatTextExPanel ShowText 必要参数为空！"); // "A required argument is null"
            return;
        }
        var shown = new FloatInfo(showType == 1 ? _gain : _loss);
        shown.SetInfo(info, delay, showRect, showType);
        showList.Add(shown);
        SetActive(true);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        foreach (var shown in showList) shown.Destroy();
        showList.Clear();
    }

    protected override void OnFrame()
    {
        // Goes from the end, because RemoveAt shifts the later entries and a forward loop would
        // skip one.
        for (var i = showList.Count - 1; i >= 0; i--)
        {
            if (!showList[i].Update(Clock.Delta)) continue;
            showList[i].Destroy();
            showList.RemoveAt(i);
        }
        if (showList.Count == 0) SetActive(false);
    }

    /// <summary>A text that is delayed or playing.</summary>
    private sealed class FloatInfo
    {
        private readonly GameObject _copy;
        private readonly ClipPlayer? anim;
        private readonly Text? text;
        private float delayTime;
        private string animName = "";

        public FloatInfo(GameObject template)
        {
            _copy = Clone(template, template.Transform.Parent!);
            _copy.Transform.LocalScale = Vector3.One;
            anim = _copy.Get<ClipPlayer>();
            text = _copy.Transform.Find("Text").OrNull()?.Get<Text>();
        }

        public void SetInfo(string str, float delay, Transform showRect, int showtype)
        {
            if (text != null) text.Value = str;
            else ULogFile.sharedInstance.LogError("NO TEXT" + str);
            _copy.Transform.Position = showRect.Position;
            // Hidden means waiting: Update takes the active flag as the sign that the delay is
            // over.
            _copy.SetActive(false);
            (delayTime, animName) = (delay, "float" + showtype);
        }

        /// <summary>True when it has finished.</summary>
        public bool Update(float dt)
        {
            if (_copy.ActiveSelf) return anim == null || !anim.IsPlayingAny;
            // With a delay of 0.05 and frames of 0.02, the rest is 0.03, 0.01, then -0.01, so the
            // text starts on the third frame.
            delayTime -= dt;
            if (delayTime > 0) return false;
            _copy.SetActive(true);
            // Without a player or a matching clip there is no end to wait for, so OnFrame removes
            // the text in this same frame.
            if (anim == null || anim[animName] is not { } clip) return true;
            // A looping clip would keep IsPlayingAny true, and the copy would stay.
            clip.Wrap = WrapMode.Once;
            anim.Play(animName);
            return false;
        }

        public void Destroy() => KivoUtils.DestroyObject(_copy);
    }
}
