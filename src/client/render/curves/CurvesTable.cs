namespace Curves3D;

/// <summary>Curves by name. The game only fills the dictionary; the list is for the tools that write the file.</summary>
public sealed class CurvesTable
{
    public readonly List<CurvesData> m_curvesList = [];
    public readonly Dictionary<string, CurvesData> m_DataTable = [];

    public void SaveData(CurvesData data)
    {
        var known = IndexOf(data);
        if (known >= 0) m_curvesList[known] = data;
        else m_curvesList.Add(data);
    }

    public bool Repeat(CurvesData data) => IndexOf(data) >= 0;

    public void InitData()
    {
        foreach (var curve in m_curvesList) m_DataTable[curve.name] = curve;
    }

    private int IndexOf(CurvesData data) => m_curvesList.FindIndex(curve => curve.name == data.name);
}
