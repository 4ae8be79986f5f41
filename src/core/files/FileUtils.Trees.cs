/*
 * Walks folder trees on disk to list or delete their content. WalkTree does the traversal and asks
 * a walker for the search patterns, the depth and whether to go on, while the walkers here collect
 * names. GetFileList and GetDirectoryList return the list that their scanner filled; RemoveTree
 * lets its TreeDeleter delete what it collected once the walk is over. A folder is reported before
 * anything inside it, and the deletion depends on this order.
 */
namespace Common;

public static partial class FileUtils
{
    /// <summary>Visits a folder tree, depth first. Returning false stops the traversal.</summary>
    public interface ITreeWalker
    {
        bool IsRecursive();
        bool DoFile(string name);
        bool DoDirectory(string name);
        string FileSearchPattern();
        string DirectorySearchPattern();
    }

    /// <summary>
    /// Accepts all names, goes into subfolders and never stops, so that a walker overrides just the
    /// methods it needs.
    /// </summary>
    public class BaseTreeWalker : ITreeWalker
    {
        public virtual bool IsRecursive() => true;
        public virtual bool DoFile(string name) => true;
        public virtual bool DoDirectory(string name) => true;
        public virtual string FileSearchPattern() => "*";
        public virtual string DirectorySearchPattern() => "*";
    }

    /// <summary>Lists files, except those that the filter matches.</summary>
    public sealed class FileScanner(List<string> allFiles, Predicate<string>? filter, bool recursive) : BaseTreeWalker
    {
        private readonly List<string> m_allFiles = allFiles;
        private readonly Predicate<string>? m_filter = filter;
        private readonly bool m_recursive = recursive;

        public override bool IsRecursive() => m_recursive;

        public override bool DoFile(string name)
        {
            // A match leaves the file out. Without a filter the call yields null, which isn't true
            // either, so the file is added.
            if (m_filter?.Invoke(name) != true) m_allFiles.Add(name);
            return true;
        }
    }

    /// <summary>Lists folders, except those that the filter matches.</summary>
    public sealed class DirectoryScanner(List<string> allDirs, Predicate<string>? filter, bool recursive) : BaseTreeWalker
    {
        private readonly List<string> m_allDirs = allDirs;
        private readonly Predicate<string>? m_filter = filter;
        private readonly bool m_recursive = recursive;

        public override bool IsRecursive() => m_recursive;

        public override bool DoDirectory(string name)
        {
            // A folder left out of the list is still entered, because the descent is decided in
            // WalkTree.
            if (m_filter?.Invoke(name) != true) m_allDirs.Add(name);
            return true;
        }
    }

    /// <summary>Collects a folder tree and deletes it when disposed.</summary>
    public sealed class TreeDeleter : BaseTreeWalker, IDisposable
    {
        private readonly List<string> fileList = [];
        private readonly List<string> dirList = [];

        /// <summary>
        /// Doesn't include the folder where the walk starts, since WalkTree reports only what it
        /// finds inside it.
        /// </summary>
        public int Count => fileList.Count + dirList.Count;

        public override bool DoFile(string name)
        {
            fileList.Add(name);
            return true;
        }

        public override bool DoDirectory(string name)
        {
            dirList.Add(name);
            return true;
        }

        public void Dispose()
        {
            // Files go first, because Directory.Delete without the recursive flag throws if a
            // folder isn't empty.
            foreach (var file in fileList) File.Delete(file);
            // Backwards, since parents were recorded before their children: from a, b, b/c, the
            // folder b/c is deleted before b.
            for (var i = dirList.Count - 1; i >= 0; i--) Directory.Delete(dirList[i]);
        }
    }

    public static List<string> GetFileList(string path, Predicate<string>? filter, bool recursive)
    {
        var files = new List<string>();
        WalkTree(path, new FileScanner(files, filter, recursive));
        return files;
    }

    public static List<string> GetDirectoryList(string path, Predicate<string>? filter, bool recursive)
    {
        var folders = new List<string>();
        WalkTree(path, new DirectoryScanner(folders, filter, recursive));
        return folders;
    }

    /// <summary>Deletes the content of a folder, and optionally the folder. True if there was any.</summary>
    public static bool RemoveTree(string dirName, bool delSelf)
    {
        bool any;
        // The deletion happens on leaving this block. It must come before the folder itself is
        // deleted, which has to be empty by then.
        using (var deleter = new TreeDeleter())
        {
            WalkTree(dirName, deleter);
            any = deleter.Count > 0;
        }
        // Has no effect on the result: for an empty folder it is false, even if the folder is
        // deleted here.
        if (delSelf && Directory.Exists(dirName)) Directory.Delete(dirName);
        return any;
    }

    /// <summary>Deletes a folder with as much of its content as possible. False if something couldn't be deleted, such as a file in use.</summary>
    public static bool TryDeleteFolder(string folder)
    {
        try
        {
            // A missing folder raises DirectoryNotFoundException, which is an IOException, so the
            // result is false.
            Directory.Delete(folder, true);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public static void WalkTree(string dirName, ITreeWalker walker)
    {
        // The folder pushed last is next: if a and b are found in this order, both are reported,
        // then b is walked completely, then a.
        var folders = new Stack<string>();
        folders.Push(StringUtils.StandardisePath(dirName));
        while (folders.TryPop(out var folder))
        {
            // This also covers the starting folder: if it is missing or hidden, the walk ends
            // without reporting anything.
            if (!Directory.Exists(folder) || IsHidden(folder)) continue;
            foreach (var file in Directory.GetFiles(folder, walker.FileSearchPattern()))
                if (!walker.DoFile(file)) return;
            // Without recursion only the files of the starting folder are reported, and
            // DoDirectory isn't called.
            if (!walker.IsRecursive()) continue;
            // The pattern limits the descent too: a folder that doesn't match is neither reported
            // nor entered.
            foreach (var inner in Directory.GetDirectories(folder, walker.DirectorySearchPattern()))
            {
                // The target of a link belongs to another tree and must not be deleted.
                if (!File.GetAttributes(inner).HasFlag(FileAttributes.ReparsePoint)) folders.Push(inner);
                // A link is reported although it isn't entered, so TreeDeleter removes the link
                // itself. A hidden folder isn't reported, and is skipped when its turn comes.
                if (!IsHidden(inner) && !walker.DoDirectory(inner)) return;
            }
        }
    }

    private static bool IsHidden(string folder) => (new DirectoryInfo(folder).Attributes & FileAttributes.Hidden) != 0;
}
