using Network.Messages;

namespace Network;

public delegate void NetMessageHandler(BaseMessage message);

/// <summary>Takes messages that nobody else wants; false leaves the message waiting.</summary>
public delegate bool NetMessageDefaultHandler(BaseMessage message);
