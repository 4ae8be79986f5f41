namespace Mirad;

/// <summary>A product that the publisher sells.</summary>
public sealed class PayItem(HostMessage offer)
{
    public string item { get; } = offer.Text("item");
    public string category { get; } = offer.Text("category");
    public string name { get; } = offer.Text("name");
    public string name_utf8 { get; } = offer.Text("name_utf8");

    /// <summary>The price that the player pays. The publisher's data has the two prices swapped.</summary>
    public float price { get; } = offer.Float("discount_price");

    public string discount_price { get; } = offer.Text("price");
    public string currency { get; } = offer.Text("currency");
    public float amount { get; } = offer.Float("amount");
    public string gift { get; } = offer.Text("gift");
    public string url { get; } = offer.Text("url");
    public string description { get; } = offer.Text("description");
    public string start_date { get; } = offer.Text("start_date");
    public string end_date { get; } = offer.Text("end_date");
    public string item_code { get; } = offer.Text("item_code");
}
