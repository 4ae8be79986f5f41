namespace Mirad;

/// <summary>Lists the bones of a skeleton, so that they don't have to be searched each time.</summary>
public sealed class AvatarBonesCollector : Behaviour
{
    private Transform[] m_skinBones = [];

    public Transform[] SkinBones => m_skinBones;

    protected override void OnCreated()
    {
        if (m_skinBones.Length == 0) m_skinBones = [.. GameObject.GetAllInChildren<Transform>(true)];
    }
}
