using System.Collections.Concurrent;
using System.Text;
using System.Text.Json;
using Common;

namespace Mirad;

/// <summary>Tells the operator how far players come, one point after the other on a thread of its own. The launcher has one, and the game another.</summary>
public sealed class PointSender
{
    private const int MaxTryCount = 10;

    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(50);
    private static readonly HttpClient Client = new(new SocketsHttpHandler { AllowAutoRedirect = false, UseProxy = false }) { Timeout = TimeSpan.FromSeconds(20) };

    private readonly string _imei = PlatformToGame.getIMEI();
    private readonly string _version = PlatformToGame.getVersionName();
    private readonly CancellationTokenSource _stop = new();
    private readonly BlockingCollection<string> pointDatas = [];
    private readonly string _url;
    private int retryCount;

    private PointSender(string url)
    {
        _url = url;
        new Thread(SendPointData) { IsBackground = true, Name = "Points" }.Start();
    }

    /// <summary>Null when the version file has switched points off, or there is no service for them.</summary>
    public static PointSender? Start() =>
        StoredSettings.GetText("IsEnablePoint", "true") == "true" && ServiceAddresses.Points is { Length: > 0 } service ? new(service) : null;

    /// <summary>From any thread. Never waits for the network.</summary>
    public void Add(int flowID, int errorcode, string? exInfo) =>
        pointDatas.Add(JsonSerializer.Serialize(new { imei = _imei, version = _version, flowID, errorcode, exInfo = exInfo ?? "" }));

    /// <summary>Points that are still waiting are lost.</summary>
    public void Stop() => _stop.Cancel();

    private void SendPointData()
    {
        try
        {
            foreach (var point in pointDatas.GetConsumingEnumerable(_stop.Token))
            {
                Post(point);
                _stop.Token.WaitHandle.WaitOne(Pause);
            }
        }
        catch (OperationCanceledException)
        {
            // It was stopped.
        }
    }

    private void Post(string point)
    {
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Post, _url) { Content = new StringContent(point, Encoding.ASCII, WebTools.FormType) };
            request.Headers.UserAgent.ParseAdd(WebTools.DefaultUserAgent);
            using var response = Client.Send(request, _stop.Token);
            response.EnsureSuccessStatusCode();
            retryCount = 0;
        }
        catch (Exception e) when (WebTools.IsNoAnswer(e))
        {
            _stop.Token.ThrowIfCancellationRequested();
            // All points share the tries: while the service is away, most of them are not worth more.
            if (retryCount++ < MaxTryCount)
            {
                pointDatas.Add(point);
                return;
            }
            retryCount = 0;
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, "打点重试10次失败异常：" + e);
        }
    }
}
