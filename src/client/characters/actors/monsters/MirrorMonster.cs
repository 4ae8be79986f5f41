/*
 * Runs as a local character of its own type, and at set-up takes its look from the record before
 * the common steps.
 */
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>The server's copy of a monster, run by this client.</summary>
public class MirrorMonster : SingleMonster
{
    public override bool IsLocal() => true;
    public override int GetCharacterType() => (int)CharacterType.MirrorMonster;

    protected override void InitRelatedAttributes(EntityInitInfo info)
    {
        if (info is CharacterUtils.MonsterInitInfo record) AppearAs(record);
        InitCommon(info);
        // Without a navigator, map settings or a way point, its facing isn't changed here.
        var scene = GameSceneManager.Instance;
        if (scene.navigator != null && scene.mapsettingData != null && scene.FindFarthestWayPoint(position) is { } point)
            LookAtPosition(point.pos);
    }
}
