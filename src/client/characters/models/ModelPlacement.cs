/*
 * Turns a row of a model's table into the scale, position and angles with which a panel shows the
 * model. OfThing picks the table by the kind of thing, OfModel goes by a model id, and OfDragon
 * takes a row that its caller has already found. Their rows all pass through Of, which puts 1 in
 * place of a scale of 0. An Npc row gives only x, y and a turn about the vertical axis, so its
 * depth and other angles are 0.
 */
namespace Mirad;

/// <summary>The placement of a model in a panel, from its tables. Angles are in degrees.</summary>
internal readonly record struct ModelPlacement(float Scale, Vector3 Position, Vector3 Angles)
{
    /// <summary>
    /// The answer when a lookup finds no row, or the kind has no table here: a Wing id without a
    /// row fails its `when`, and the switch falls through to the last arm. Use this and not
    /// `default`, whose Scale of 0 would shrink the model to nothing, because only Of replaces a
    /// zero scale.
    /// </summary>
    public static readonly ModelPlacement Plain = new(1, Vector3.Zero, Vector3.Zero);

    /// <summary>From the table of the thing itself.</summary>
    public static ModelPlacement OfThing(UIPatternObjectType kind, int id) => kind switch
    {
        UIPatternObjectType.Wing when WingBaseNewData.Get(id) is { } r =>
            Of(r.ModelUIScale, r.ModelUIPositionX, r.ModelUIPositionY, r.ModelUIPositionZ, r.ModelUIRotationX, r.ModelUIRotationY,
                r.ModelUIRotationZ),
        UIPatternObjectType.Mount when MountBaseNewData.Get(id) is { } r =>
            Of(r.ModelUIScale, r.ModelUIPositionX, r.ModelUIPositionY, r.ModelUIPositionZ, r.ModelUIRotationX, r.ModelUIRotationY,
                r.ModelUIRotationZ),
        UIPatternObjectType.Pet when PetBaseData.Get(id) is { } r =>
            Of(r.ModelUIScale, r.ModelUIPositionX, r.ModelUIPositionY, r.ModelUIPositionZ, r.ModelUIRotationX, r.ModelUIRotationY,
                r.ModelUIRotationZ),
        UIPatternObjectType.Guard when GuardBaseNewData.Get(id) is { } r =>
            Of(r.ModelUIScale, r.ModelUIPositionX, r.ModelUIPositionY, r.ModelUIPositionZ, r.ModelUIRotationX, r.ModelUIRotationY,
                r.ModelUIRotationZ),
        UIPatternObjectType.Horcux when HorcuxBaseData.Get(id) is { } r =>
            Of(r.ModelUIScale, r.ModelUIPositionX, r.ModelUIPositionY, r.ModelUIPositionZ, r.ModelUIRotationX, r.ModelUIRotationY,
                r.ModelUIRotationZ),
        UIPatternObjectType.GodWeapon when WeaponBaseNewData.Get(id) is { } r =>
            Of(r.ModelUIScale, r.ModelUIPositionX, r.ModelUIPositionY, r.ModelUIPositionZ, r.ModelUIRotationX, r.ModelUIRotationY,
                r.ModelUIRotationZ),
        UIPatternObjectType.Npc when NpcData.Get(id) is { } r =>
            Of(r.modelscal, r.xproportion, r.bodyproportion, 0, 0, r.circle, 0),
        _ => Plain,
    };

    /// <summary>From the table of models.</summary>
    public static ModelPlacement OfModel(int modelId) => ModelData.Get(modelId) is { } r
        ? Of(r.ModelUIScale, r.ModelUIPositionX, r.ModelUIPositionY, r.ModelUIPositionZ, r.ModelUIRotationX, r.ModelUIRotationY, r.ModelUIRotationZ)
        : Plain;

    /// <summary>From the table of dragons.</summary>
    public static ModelPlacement OfDragon(DragonBaseNewData r) =>
        Of(r.ModelUIScale, r.ModelUIPositionX, r.ModelUIPositionY, r.ModelUIPositionZ, r.ModelUIRotationX, r.ModelUIRotationY, r.ModelUIRotationZ);

    // As in the scene, a row without a scale means the model's own size.
    private static ModelPlacement Of(float scale, float x, float y, float z, float turnX, float turnY, float turnZ) =>
        new(scale == 0 ? 1 : scale, new Vector3(x, y, z), new Vector3(turnX, turnY, turnZ));
}
