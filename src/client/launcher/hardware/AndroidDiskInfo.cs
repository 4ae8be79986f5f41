namespace Tamsik.UpdateForm.Hardware;

public sealed class AndroidDiskInfo : IDiskInfo;
