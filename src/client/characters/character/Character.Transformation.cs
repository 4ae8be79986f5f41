using Mirad;
using Mirad.Engine;

namespace VeRazov;

// Other shapes, and what the character breaks its walk for: bonfires and collection points.
public partial class Character
{
    /// <summary>0 while the character has its own shape.</summary>
    public uint TransformID { get => Number(CharacterBaseAttribute.TransformID); set => SetBaseProp(CharacterBaseAttribute.TransformID, value); }

    public virtual void UpdateTransformBody() => Unbuilt.Report();
    public void InitTransformAttribute() => Unbuilt.Report();
    public void InitTransformSkill(List<int> skillDatas, sbyte transType) => skillComponent?.InitializeTransform(skillDatas, transType);
    public bool IsXPTransform() => TransformModelData.Get((int)TransformID)?.IsXP == 1;
    public void DeadTransformBody() => Unbuilt.Report();

    public ulong CurCollectID { get => m_curCollectID; set => m_curCollectID = value; }
    public void StartCollect(ulong collectID, int id) => Unbuilt.Report();
    public void StartLocalCollect(ulong collectID) => Unbuilt.Report();
    public void CheckCollectionState() => Unbuilt.Report();
    public void StartBonfire(ulong targetID, int eatType, int pointIndex) => Unbuilt.Report();
    public void GoBonfireAndSit(int pointIndex, int sitType, ulong targetID) => Unbuilt.Report();
}
