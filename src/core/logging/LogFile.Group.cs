using System.Globalization;
using System.Text;

namespace Mirad;

public sealed partial class LogFile
{
    /// <summary>The queue and the file of a group.</summary>
    private sealed class Group(LogFile log, string groupName, string suffix) : IDisposable
    {
        private const int MaxWaitingWithoutFile = 1000;
        private const int MaxReportedFailures = 10;

        // A failure in every frame would fill the disk, and the log could no longer be sent. The end of a long run is kept, in two files.
        private const long MaxFileSize = 5 << 20;

        private readonly record struct Entry(int Number, DateTime Time, string Text);

        private readonly Lock m_locker = new();
        private readonly Lock _file = new();
        private List<Entry> m_content = [];
        private List<Entry> _taken = [];
        private StreamWriter? m_writer;
        private string? m_outFilePath;
        private string? _earlierFilePath;
        private int m_ioErrorCount;
        private int totalCount;
        private volatile bool _unreachable;
        private bool _disposed;

        public void Add(string text)
        {
            var time = DateTime.UtcNow;
            var mayDrop = _unreachable || log.m_workThread is null;
            lock (m_locker)
            {
                // Dropped entries are numbered too, so that they are visible as gaps in the file.
                var number = totalCount++;
                if (!mayDrop || m_content.Count < MaxWaitingWithoutFile) m_content.Add(new(number, time, text));
            }
        }

        public void ToFile() => WithFile(() =>
        {
            if (_disposed) return;
            var writer = _CheckStream();
            lock (m_locker)
                (m_content, _taken) = (_taken, m_content);
            try
            {
                if (_taken.Count > 0 && writer.BaseStream.Length >= MaxFileSize) writer = BeginAnew();
                foreach (var entry in _taken)
                    writer.Write(string.Create(CultureInfo.InvariantCulture,
                        $"<{entry.Number}> -- Time: {TimeText(entry.Time.ToLocalTime())}\n{entry.Text}\n\n"));
                writer.Flush();
            }
            finally
            {
                _taken.Clear();
            }
        });

        /// <summary>The next write opens the file again.</summary>
        public void CloseStream() => WithFile(() =>
        {
            var writer = m_writer;
            m_writer = null;
            writer?.Dispose();
        });

        public void Dispose()
        {
            lock (_file)
                _disposed = true;
            CloseStream();
        }

        private StreamWriter _CheckStream()
        {
            m_outFilePath ??= log.TakeFileName(groupName, suffix);
            return m_writer ??= new(new FileStream(m_outFilePath, FileMode.Append, FileAccess.Write, FileShare.ReadWrite), new UTF8Encoding(false));
        }

        private StreamWriter BeginAnew()
        {
            CloseStream();
            File.Move(m_outFilePath!, _earlierFilePath ??= log.TakeFileName(groupName, " earlier" + suffix), true);
            return _CheckStream();
        }

        private void WithFile(Action work)
        {
            try
            {
                lock (_file)
                    work();
                _unreachable = false;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                _unreachable = true;
                // Outside of the lock, because listeners of the engine's log may write to this one.
                if (m_ioErrorCount++ < MaxReportedFailures) Engine.Log.Exception(e);
            }
        }
    }
}
