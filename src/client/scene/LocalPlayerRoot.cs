/*
 * Hangs the player under one named object below Root.ProgramRoot, which the first BindInstance
 * call creates and later calls reuse while it isn't null.
 */
using Common;

namespace Mirad;

/// <summary>The player's root object. It persists across all maps.</summary>
internal static class LocalPlayerRoot
{
    public const string LocalPlayerRootName = "[LocalPlayer]";

    private static Transform? _root;

    public static void BindInstance(Transform player)
    {
        if (_root == null)
        {
            _root = new GameObject(LocalPlayerRootName).Transform;
            _root.SetParent(Root.ProgramRoot);
        }
        player.SetParent(_root);
    }
}
