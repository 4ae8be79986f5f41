namespace Mirad;

/// <summary>The positions of caster and target in the part of a level where skills are demonstrated.</summary>
public sealed class SkillPreview : Behaviour
{
    public Transform? CharacterPosition, NearMonster, FarMonster;

    /// <summary>The corner's own markers, or its children with the default names. Null when one is missing.</summary>
    public static SkillPreview? Of(GameObject? corner)
    {
        if (corner == null) return null;
        var marks = corner.Get<SkillPreview>();
        if (marks == null)
        {
            marks = corner.Add<SkillPreview>();
            marks.CharacterPosition = corner.Transform.Find("jinengyulan/Character");
            marks.NearMonster = corner.Transform.Find("jinengyulan/Near");
            marks.FarMonster = corner.Transform.Find("jinengyulan/Far");
        }
        return marks.CharacterPosition != null && marks.NearMonster != null && marks.FarMonster != null ? marks : null;
    }
}
