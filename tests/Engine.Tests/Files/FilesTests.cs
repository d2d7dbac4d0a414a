namespace Quorrin.Engine.Tests;

public class FilesTests
{
    [Theory]
    [InlineData(28, true)]
    [InlineData(0x80070070, true)]
    [InlineData(0x80070027, true)]
    [InlineData(0x80070005, false)]   // access denied
    [InlineData(0x80070020, false)]   // somebody else has it open
    public void A_full_disk_is_told_from_other_troubles_on_every_system(long code, bool isFull) =>
        Assert.Equal(isFull, Files.IsDiskFull(new IOException("", (int)code)));
}
