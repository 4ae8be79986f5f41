namespace Mirad;

/// <summary>Where casts find their timelines.</summary>
public static class AnimationEventData
{
    /// <summary>Null for an action without a file.</summary>
    public static SkillConfigData? GetSkillData(int actionID) => SkillConfigData.Find(actionID);
}
