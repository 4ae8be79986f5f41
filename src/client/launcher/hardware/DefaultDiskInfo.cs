namespace Tamsik.UpdateForm.Hardware;

public sealed class DefaultDiskInfo : IDiskInfo;
