/*
 * Tests a piece of equipment that grows on the player's skeleton along a curve of sizes and is
 * worn when the curve ends. The constructor writes prefabs and tables before it loads the player,
 * who is built out of them. Grow then starts the effect on the head, and Worn reads back what the
 * head slot holds.
 */
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

public sealed class GrowingPieceTests : SceneTest
{
    private const int Swordsman = 1004, Helmet = 106, HelmetModel = 16, Blade = 101;

    private readonly LocalPlayer _player;

    public GrowingPieceTests()
    {
        Write("resources/Prefabs/Players/Bones.tree.xml", "<Node><Node name=\"head\"/></Node>");
        Write("resources/Prefabs/IronHelmet.tree.xml", "<Node><Node name=\"plume\"/></Node>");
        Write("resources/Prefabs/VFX/Shine.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        // The rows hang together by their IDs: helmet 106 has part 6 and model 16, model 16 names
        // the prefab IronHelmet for occupation 1004, and 1004 has the skin Bones. The blade shares
        // the model but has part 1.
        Table("CharacterSwitch", $"ID,SkinModel\n{Swordsman},Bones");
        Table("Model", $"ID,Model,Occupation\n{HelmetModel},IronHelmet,{Swordsman}");
        Table("Item", $"ID,ItemType\n{Helmet},5\n{Blade},5");
        Table("EquipBase", $"ID,Part,Model\n{Helmet},6,{HelmetModel}\n{Blade},1,{HelmetModel}");
        GameObjectPoolManager.Instance.CreatePool("VFX");
        VFXManager.Create();
        Scene.LoadLocalPlayer(new CharacterUtils.LocalPlayerInitInfo
        {
            m_id = CharacterUtils.GenerateCode(7, ObjectType.Player),
            m_dataId = Swordsman
        });
        _player = Enter(Field, 4, 4);
    }

    /// <summary>
    /// Null both for an empty slot and for a model without equipment data.
    /// </summary>
    private int? Worn => _player.AvatarController!.avatarUnitModelInfos[CAvatarDef.AvatarUnitHead]?.equipData?.ID;

    private void Grow(int item) => _player.SetAvatarUnitScaleEffect(item, "Prefabs/VFX/Shine", "head", Curve.Linear((0f, 3f), (1f, 1f)));

    [Fact]
    public void A_piece_takes_its_size_from_the_curve_and_is_worn_at_its_end()
    {
        Grow(Helmet);
        var shine = VFXManager.Instance.Find(_ => true)!;
        // The effect hangs on the bone "head", and the parent of that bone is the root whose scale
        // follows the curve.
        var skeleton = shine.transform!.Parent!.Parent!;
        Assert.Equal("head", shine.transform.Parent.Name);
        Assert.NotNull(Common.KivoUtils.SearchHierarchy(skeleton, "plume"));

        Play(5);
        // The curve falls from 3 to 1, so a scale of 2 means that half of its time is over.
        Assert.Equal(2, skeleton.LocalScale.x, 0.01f);
        Assert.Equal(_player.transform!.Position, skeleton.Position);
        Assert.Null(Worn);

        Play(6);
        Assert.Equal(Helmet, Worn);
        Assert.False(VFXManager.Instance.Contains(shine.id));

        // The skeleton goes back to the pool, where the next player gets it from.
        Assert.Equal(Vector3.One, GameAssetsLoader.LoadModelFromFile("Prefabs/Players/Bones").transform!.LocalScale);
    }

    [Fact]
    public void A_piece_is_hidden_and_shown_with_its_player()
    {
        Grow(Helmet);
        var plume = GameObject.Find("plume")!;
        foreach (var hides in (bool[])[true, false])
        {
            _player.Hide(Holder.Photo, hides);
            Play(2);
            // On the second round the layer has to be the player's own again, not merely something
            // other than Hide.
            Assert.Equal((hides, _player.Layer), (plume.Layer == LayerUtils.Hide, plume.Layer));
        }
        _player.transform!.GameObject.SetActive(false);
        Play(2);
        Assert.Equal(LayerUtils.Hide, plume.Layer);
    }

    /// <summary>
    /// The blade has a row but belongs to part 1, and 999 has no row at all.
    /// </summary>
    [Theory]
    [InlineData(Blade)]
    [InlineData(999)]
    public void A_piece_that_cannot_grow_leaves_no_effect_behind(int item)
    {
        Grow(item);
        // Checked before any time passes, so a failed start has to clean up at once. Play(11) then
        // outlasts the curve, to show that nothing is put on later.
        Assert.Equal(0, VFXManager.Instance.ActiveCount);
        Play(11);
        Assert.Null(Worn);
    }
}
