namespace Mirad;

public enum TransferResult { Complete, Failed, Aborted, DiskFull }
