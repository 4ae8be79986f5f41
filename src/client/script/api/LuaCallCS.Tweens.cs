namespace Mirad;

/// <summary>Tweens, tickers and animated sliders.</summary>
public static partial class LuaCallCS
{
    /// <param name="TweenerName">TweenPosition, TweenWorldPosition, TweenScale or TweenRotation. Null is returned for any other.</param>
    /// <param name="isResetToBeginning">If false, a tween that has run before continues from its current state.</param>
    public static TweenBase? PlayTween(EngineObject? item, string TweenerName, Vector3 from, Vector3 to, float duration, LuaFunction? onFinish,
        bool isResetToBeginning = false)
    {
        if (TweenerName is not (nameof(TweenPosition) or nameof(TweenWorldPosition) or nameof(TweenScale) or nameof(TweenRotation)))
            return null;
        if (AddOnFinishCallback(item, TweenerName, onFinish) is not TweenVector tween) return null;
        (tween.from, tween.to, tween.duration) = (from, to, duration);
        if (tween is TweenRotation turn) turn.quaternionLerp = true;
        if (isResetToBeginning) tween.Reset2Beginning(true);
        tween.PlayForward();
        return tween;
    }

    /// <summary>Replaces the tween's finish callback. A tween that is added for this isn't started.</summary>
    public static TweenBase? AddOnFinishCallback(EngineObject? obj, string TweenerName, LuaFunction? onFinish)
    {
        var isNew = GetComponent(obj, "", TweenerName) == null;
        if ((TweenBase?)AddComponent(obj, TweenerName) is not { } tween) return null;
        if (isNew) tween.Enabled = false;
        tween.onFinish = onFinish is null ? null : _ => onFinish.Tell();
        return tween;
    }

    /// <summary>The function gets the whole value, even if the slider only shows its fraction.</summary>
    public static void SetSliderTweenUpdateListener(EngineObject? tweenObj, string? path, LuaFunction? luaf)
    {
        if (TargetComponent<TweenSliderValue>(tweenObj, path) is { } tween)
            tween.onValueUpdate = luaf is null ? null : luaf.CallWithF_V;
    }

    /// <summary>Moves a marker smoothly to a row of a virtualised list.</summary>
    public static void TweenPositionMoveWithLoopScroller(EngineObject? tweenObj, EngineObject? loopScrollerObj, string childRootPath, float offset,
        int index) =>
        TweenPositionMoveWithLoopScroller(tweenObj, loopScrollerObj, childRootPath, offset, index,
            TargetComponent<TweenPosition>(tweenObj)?.duration ?? 0);

    public static void TweenPositionMoveWithLoopScroller(EngineObject? tweenObj, EngineObject? loopScrollerObj, string childRootPath, float offset,
        int index, float duration)
    {
        const int gap = 5;
        if (TargetComponent<TweenPosition>(tweenObj) is not { } tween || TargetComponent<LoopScrollerByLua>(loopScrollerObj) is not { } list)
            return;
        var content = Rect(list, childRootPath) ?? throw new ArgumentException($"{list.Name} has no content at \"{childRootPath}\".");
        (tween.method, tween.duration, tween.Enabled) = (TweenBase.Method.EaseOut, duration, true);
        (tween.from, tween.to) = (tween.value, new Vector3(content.AnchoredPosition.x, index * (list.cellHeight + gap) + offset, 0));
        tween.SetFactor(0);
    }

    /// <summary>Scrolls a text or grid that is too long for its parent.</summary>
    /// <param name="axisType">1 for horizontal, anything else for vertical.</param>
    public static LoopRollShow? AddLoopRollShow(EngineObject? obj, bool isText, float unitSpeed = 0.015f, bool autoPlay = false, int axisType = 2)
    {
        if (GetGameObjectType(obj)?.Add<LoopRollShow>() is not { } roll) return null;
        (roll.m_isText, roll.m_unitSpeed, roll.m_axisType) = (isText, unitSpeed, axisType);
        roll.Init();
        if (autoPlay) roll.BeginTween();
        return roll;
    }

    public static LoopRollShowList? AddLoopRollShowList(EngineObject? obj, LuaFunction? luaf, int dataCount, int showCount, float speed = 1)
    {
        if (Required<LoopRollShowList>(obj) is not { } ticker) return null;
        (ticker.m_dataCount, ticker.m_showCount, ticker.m_speed, ticker.m_initFunction) = (dataCount, showCount, speed, luaf);
        ticker.Init();
        return ticker;
    }

    public static LoopSliderRoll? AddLoopSliderRollByLua(Transform? targetTrf, float minPosX, float maxPosX, float speed = 1)
    {
        if (Required<LoopSliderRoll>(targetTrf) is not { } slider) return null;
        (slider.m_minPosX, slider.m_maxPosX, slider.m_targetTrans, slider.m_speed) = (minPosX, maxPosX, targetTrf, speed);
        slider.Init();
        return slider;
    }
}
