namespace Tamsik.Update.Flow;

/// <summary>The flows, with the numbers used in reports. Four numbers have no flow in this edition.</summary>
public enum FlowEnum
{
    Flow0_4RemoteXml,
    Flow0_5DownLoadObb,
    Flow1TransResource,
    Flow2LocalXml,
    Flow3RemoteXml,
    Flow4DownloadClient,
    Flow5DownloadBaseRes,
    Flow6ReleaseBaseRes,
    Flow7ExDownloadMapFile,
    Flow8CheckResource,
    Flow8ExCheckResource,
    Flow9RepairResource,
    Flow10DecompresseBundle,
    Flow11CheckBackDownloadResource,
    FlowFinish,
}
