using Network.Messages;

namespace Network;

public delegate void NetMessageHandler(BaseMessage message);

/// <summary>Handles messages without a registered handler. Returning false leaves the message in the queue.</summary>
public delegate bool NetMessageDefaultHandler(BaseMessage message);
