namespace MapElement;

// For the map editor: summaries of what a map's binary file contains.
public static partial class MapInfoData
{
    /// <summary>Null when the file can't be read; empty for a file with another format.</summary>
    public static MapBody? LoadSceneMsg(string pathName, string sceneName) => ReadSummary(PathOf(pathName, sceneName, "", MapInfoFileName));

    /// <summary>The same with a complete path.</summary>
    public static MapBody? LoadSceneMsg_ForWorldMap(string pathName, string sceneName) => ReadSummary($"{pathName}/{sceneName.Split('/')[^1]}");

    private static MapBody? ReadSummary(string path)
    {
        try
        {
            using var reader = new BinaryReader(File.OpenRead(path));
            var header = new MapHeader();
            var body = new MapBody(header);
            if (header.Read(reader)) body.Read(reader);
            return body;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
