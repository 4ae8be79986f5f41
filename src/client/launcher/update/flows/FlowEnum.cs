namespace Tamsik.Update.Flow;

/// <summary>The flows, by the numbers that reports know them under.</summary>
public enum FlowEnum
{
    Flow0_4RemoteXml = 0,
    Flow0_5DownLoadObb = 1,
    Flow1TransResource = 2,
    Flow2LocalXml = 3,
    Flow3RemoteXml = 4,
    Flow4DownloadClient = 5,
    Flow7ExDownloadMapFile = 8,
    Flow8ExCheckResource = 10,
    Flow9RepairResource = 11,
    Flow10DecompresseBundle = 12,
}
