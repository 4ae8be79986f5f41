using Common;
using Tamsik.Update;

namespace Mirad;

/// <summary>Starts the game after the launcher's update.</summary>
public static class GameStart
{
    private const string RootName = "[ClientProxy]";

    public static void Start() => DoImplementClientProxy();

    // Files of older updates stay in the data folder. One of them could have the name of a newer sound in another format.
    private static void UseUpdatedResources()
    {
        const string Folder = "resources";
        var list = new MapFileManage();
        var isKnown = list.parseMapFile(ResourcesUtils.InDataFolder(VersionFileNames.Map), "", PathUtils.STREAMINGASSETS_PATH);
        var installed = list.GetMapFileDataList().Select(file => file.ReletePath).ToHashSet();
        PackagedResources.UseUpdates(ResourcesUtils.InDataFolder(Folder), file => !isKnown || installed.Contains($"{Folder}/{file}"));
    }

    private static void DoImplementClientProxy()
    {
        // Only now: the launcher's screens have to work after a broken update too, so that they can install the next one.
        UseUpdatedResources();
        LayerUtils.Initialize();
        Root.Initialize();
        PlatformHelper.SoftID.Init();
        var version = GameLocalVersion.Instance;
        version.LoadFile("");
        GameResourceVersion.Instance.LoadFile();
        if (version.ISOBBPack)
        {
            var package = PlatformToGame.GetObbFilePath();
            FileUtils.JarFilePath = package;
            PathUtils.ASSETSBUNDLE_PATH = package + "/assets";
        }
        AssetBundleLoader.Instance.RefreshCacheAssetVersion(version.resVersion, true);
        ResourcesManager.sharedInstance.Init();
        OpenTables();
        // Updated scripts are in the data folder, the original ones in the package.
        Lua.LusScrptsPathRoot = Path.GetDirectoryName(ResourcesUtils.GetOwnPath("Scripts/main.lua")) + "/";
        DownloadResManager.Create();
        CreateClientProxy();
    }

    private static void OpenTables()
    {
        ConfigManager.Open = name => ResourcesUtils.GetAssetRealPath(name) is var path && FileUtils.Exist(path)
            ? FileUtilsExtend.OpenFileStream(path)
            // An update may leave one out, and to wait for it at every access would stop the game.
            : null;
        ConfigManager.ColumnsDiffer = Log.Warning;
        ConfigManager.DuplicateKey = Log.Error;
        ConfigManager.LoadFailed = (file, failure) =>
        {
            var path = ResourcesUtils.GetAssetRealPath(file);
            ULogFile.sharedInstance.LogExceptionEx(LogFile.AssetsLog, $"OpenFileStream Exception, file: {path}, StackTrace:{failure}");
            RepairAssetHelper.ShowFixAssetsMessage(true);
        };
    }

    private static void CreateClientProxy()
    {
        if (Root.ProgramRoot!.Find(RootName) != null) return;
        var o = new GameObject(RootName);
        o.Transform.SetParent(Root.ProgramRoot, false);
        KivoUtils.RequireComponent<ClientProxy>(o);
    }
}
