namespace Mirad;

/// <summary>Somebody who hands cars out or takes them, for the world map.</summary>
public sealed record ConvoyNpcInfo(int dataId, float posX, float posZ, bool receiveNpc);
