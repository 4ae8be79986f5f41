namespace Mirad;

/// <summary>Helpers for lists and dictionaries. Null containers are ignored.</summary>
public partial class ContainerUtils
{
    /// <summary>Adds or replaces a value; true if the key is new.</summary>
    public static bool DictionaryAdd<TKey, TValue>(Dictionary<TKey, TValue>? tagDict, TKey key, TValue value) where TKey : notnull
    {
        if (tagDict is null) return false;
        var isNew = !tagDict.ContainsKey(key);
        tagDict[key] = value;
        return isNew;
    }

    /// <summary>Replaces the first equal element, or optionally appends the new one if there is none.</summary>
    public static void ListReplace<T>(List<T>? tagList, T oldData, T newData, bool doAdd = false)
    {
        if (tagList is null) return;
        if (tagList.IndexOf(oldData) is >= 0 and var index)
            tagList[index] = newData;
        else if (doAdd)
            tagList.Add(newData);
    }

    /// <inheritdoc cref="ListReplace{T}(List{T}, T, T, bool)"/>
    public static void ListReplace<T>(List<T>? tagList, T newData, bool doAdd = false) => ListReplace(tagList, newData, newData, doAdd);

    /// <summary>Removes the old element and appends the new one unless it exists, regardless of <paramref name="doAdd"/>.</summary>
    public static void ListReplaceUnique<T>(List<T>? tagList, T oldData, T newData, bool doAdd = false)
    {
        tagList?.Remove(oldData);
        ListAddUnique(tagList, newData);
    }

    public static void ListAddUnique<T>(List<T>? tagList, T newData)
    {
        if (tagList?.Contains(newData) == false) tagList.Add(newData);
    }

    /// <summary>Sets an element by index, and extends a list that is too short with the default value.</summary>
    public static void ListAddToTagIndex<T>(List<T>? tagList, int index, T newData, T defaultData)
    {
        if (tagList is null) return;
        while (tagList.Count <= index) tagList.Add(defaultData);
        tagList[index] = newData;
    }

    public static void DoForeach<T>(T?[]? tagArray, Action<T>? foreachFunc = null) where T : class =>
        DoForeachIteratively(tagArray, foreachFunc is null ? null : (element, _) => foreachFunc(element));

    public static void DoForeachIteratively<T>(T?[]? tagArray, Action<T, int>? foreachFunc = null) where T : class
    {
        if (tagArray is null || foreachFunc is null) return;
        for (var i = 0; i < tagArray.Length; i++)
            if (tagArray[i] is { } element) foreachFunc(element, i);
    }
}
