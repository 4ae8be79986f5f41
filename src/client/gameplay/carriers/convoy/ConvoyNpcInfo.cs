namespace Mirad;

/// <summary>An NPC who gives out or receives cars, for the world map.</summary>
public sealed record ConvoyNpcInfo(int dataId, float posX, float posZ, bool receiveNpc);
