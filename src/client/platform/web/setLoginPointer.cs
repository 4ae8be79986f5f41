using System.Collections.Concurrent;
using System.Net;
using System.Text;
using System.Text.Json;
using Common;

namespace Mirad;

/// <summary>Sends progress events to the operator, one after the other on its own thread. The launcher and the game have one
/// each.</summary>
public sealed class setLoginPointer
{
    private const int MaxTryCount = 10;

    private static readonly HttpClient Client = new(new SocketsHttpHandler { AllowAutoRedirect = false, UseProxy = false })
    {
        Timeout = TimeSpan.FromSeconds(20),
        DefaultRequestHeaders = { { "User-Agent", WebTools.DefaultUserAgent }, { "Connection", "close" } },
    };

    private readonly jsonContent content = new(DeviceBridge.getIMEI(), DeviceBridge.getVersionName());
    private readonly CancellationTokenSource _stop = new();
    private readonly BlockingCollection<string> pointDatas = [];
    private readonly TaskCompletionSource<string> _service = new();
    private string m_dataServerAPI = "";
    private int retryCount;

    private bool isEnablePointer => !_stop.IsCancellationRequested;

    /// <summary>Null if the version file disables them. Events are queued until the service is known.</summary>
    public static setLoginPointer? Start(TimeSpan firstPause, TimeSpan pause)
    {
        if (!IsWanted) return null;
        var sender = new setLoginPointer();
        sender.FindService();
        sender.StartPointerThread(firstPause, pause);
        return sender;
    }

    private static bool IsWanted => StoredSettings.GetText("IsEnablePoint", "true") == "true";

    /// <summary>At the first start there is no version file yet, which contains the service's address and enables the events.</summary>
    public void FindService()
    {
        if (!IsWanted)
            Stop();
        else if (ServiceAddresses.Points is { Length: > 0 } service)
            _service.TrySetResult(service);
    }

    /// <summary>Thread-safe. Never blocks.</summary>
    public void postData(int pointtype, int errorCode, string? exinfo) =>
        pointDatas.Add(JsonSerializer.Serialize(content with { flowID = pointtype, errorcode = errorCode, exInfo = exinfo ?? "" }));

    /// <summary>Discards pending events.</summary>
    public void Stop() => _stop.Cancel();

    private void StartPointerThread(TimeSpan firstPause, TimeSpan pause) =>
        new Thread(() => SendPointData(firstPause, pause)) { IsBackground = true, Name = "Points" }.Start();

    private void SendPointData(TimeSpan firstPause, TimeSpan pause)
    {
        try
        {
            _service.Task.Wait(_stop.Token);
            m_dataServerAPI = _service.Task.Result;
            _stop.Token.WaitHandle.WaitOne(firstPause);
            foreach (var point in pointDatas.GetConsumingEnumerable(_stop.Token))
            {
                Post(point);
                _stop.Token.WaitHandle.WaitOne(pause);
            }
        }
        catch (OperationCanceledException)
        {
            // Stopped.
        }
    }

    private void Post(string point)
    {
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Post, m_dataServerAPI) { Version = HttpVersion.Version10 };
            request.Content = new StringContent(point, Encoding.ASCII, WebTools.FormType);
            using var response = Client.Send(request, _stop.Token);
            response.EnsureSuccessStatusCode();
            retryCount = 0;
        }
        catch (Exception e) when (WebTools.IsNoAnswer(e))
        {
            if (isEnablePointer) Retry(point, e);
        }
    }

    // The limit is for all events together: while the service is down, retrying each one would be pointless.
    private void Retry(string point, Exception failure)
    {
        if (retryCount++ < MaxTryCount)
        {
            pointDatas.Add(point);
            return;
        }
        retryCount = 0;
        ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, "打点重试10次失败异常：" + failure); // "Reporting a point failed after 10 retries"
    }

    private sealed record jsonContent(string imei, string version, int flowID = 0, int errorcode = 0, string exInfo = "");
}
