/*
 * Checks that saved games survive kills, damage, locks, full disks and lost keys, by arranging the
 * files in the test folder by hand and asking what the next start finds. "f.bytes" is the current
 * save, "f.bytes.new" the one being written and "f.bak" the one before. Saves can be read only
 * with the installation's id, which is kept both in "installation.id" and in "preferences.json".
 * InitToken has to run before Save and Load, and again after Runtime.Reset, once Folders.User
 * points to the folder.
 */
using Engine;
using Engine.Platform;
using Framework;

namespace Game.Tests;

/// <summary>The save file, whatever happens while it is written.</summary>
public class StorageTests : ShippedTest
{
    string At(string file) => Path.Combine(Folder, file);

    /// <summary>
    /// The write is over when CloseMessageStream returns, so tests can look at the files right
    /// after this.
    /// </summary>
    static void Save(int cups)
    {
        StorageUtil.SaveMessage(new GameData { cup = cups, UserName = "车手" });
        StorageUtil.CloseMessageStream();
    }

    /// <summary>What the next start finds; -1: a new player.</summary>
    static int Load()
    {
        // LoadMessage returns true when there was no save to read, hence the turned condition.
        GameData data = null!;
        return StorageUtil.LoadMessage(ref data) ? -1 : data.cup;
    }

    [Fact]
    public void AKilledProcessLosesAtMostTheChangeBeingWritten()
    {
        StorageUtil.InitToken();
        Assert.Equal(-1, Load());
        Save(1);
        byte[] old = File.ReadAllBytes(At("f.bytes"));
        Save(2);
        byte[] now = File.ReadAllBytes(At("f.bytes"));

        // Sets up exactly the given files, null meaning that one is absent, and expects the given
        // save from the next start. Then it shows that two further saves leave a good file and a
        // good backup.
        void Check(int expected, byte[]? file, byte[]? unfinished, byte[]? backup)
        {
            foreach (string left in Directory.GetFiles(Folder, "f.*")) File.Delete(left);
            foreach (var (name, bytes) in new[] { ("f.bytes", file), ("f.bytes.new", unfinished), ("f.bak", backup) })
                if (bytes != null) File.WriteAllBytes(At(name), bytes);
            Assert.Equal(expected, Load());
            // The next save leaves two good ones, whatever was there.
            Save(3);
            Save(4);
            Assert.Equal(4, Load());
            File.Delete(At("f.bytes"));
            Assert.Equal(3, Load());
        }

        for (int length = 0; length < now.Length; length++)
        {
            File.WriteAllBytes(At("f.bytes"), now[..length]);
            // Math.Min keeps the backup at least one byte short even where the newer save is
            // longer, so both files are damaged on each pass and Load has to throw instead of
            // reporting a new player.
            File.WriteAllBytes(At("f.bak"), old[..Math.Min(length, old.Length - 1)]);
            Assert.Throws<InvalidDataException>(() => Load()); // nobody takes him for a newcomer
            Check(1, old, now[..length], null);         // killed while writing the second save
            Check(-1, null, now[..length], null);       // or the very first one
            Check(1, now[..length], null, old);         // the disk lost a part of it later
        }
        // Although the new file is whole, it does not count until it has taken the place of
        // "f.bytes".
        Check(1, old, now, old);                        // killed before the swap
        // One byte too many is damage as well, and the backup serves.
        Check(1, [.. now, 0], null, old);
    }

    [Fact]
    public void ASaveThatAnotherProgramHoldsIsWaitedForAndNeverPutAside()
    {
        StorageUtil.InitToken();
        Save(1);
        Save(2);
        var holder = new FileStream(At("f.bytes"), FileMode.Open, FileAccess.ReadWrite, FileShare.None);
        // A held file is tried for a limited time and then reported as an IOException. Taking it
        // for damaged would give the older save, 1, and put the good one aside.
        Assert.Throws<IOException>(() => Load());
        // The holder lets go after 200 ms, which must lie within the time that Load keeps trying.
        Task.Delay(200).ContinueWith(_ => holder.Dispose());
        Assert.Equal(2, Load());
        Assert.Empty(Directory.GetFiles(Folder, "f.unreadable*"));
    }

    [Fact]
    public void AtAnyMomentAWholeSaveLiesThere()
    {
        StorageUtil.InitToken();
        Save(1);
        var writing = Task.Run(() => { for (int i = 2; i < 100; i++) Save(i); });
        // Looks at least 100 times and until the writer is done. The first four bytes hold the
        // length of the rest, so a file caught half written would not add up.
        for (int looks = 0; looks < 100 || !writing.IsCompleted; looks++)
        {
            byte[] file = File.ReadAllBytes(At("f.bytes"));
            Assert.Equal(file.Length, 4 + BitConverter.ToInt32(file));
        }
        Assert.Equal(99, Load());
    }

    [Fact]
    public void ASecondCopyOfTheGameIsTurnedAway()
    {
        using (new FileStream(At("running.lock"), FileMode.Create, FileAccess.ReadWrite, FileShare.None)) Assert.False(SingleCopy.TryBecome());
        Assert.True(SingleCopy.TryBecome());
        // The winner keeps the lock file open, which is what turns the next copy away.
        Assert.Throws<IOException>(() => new FileStream(At("running.lock"), FileMode.Open, FileAccess.ReadWrite, FileShare.None));
    }

    [Fact]
    public void AFullDiskKeepsTheOldSave()
    {
        StorageUtil.InitToken();
        Save(1);
        var told = new List<string>();
        StorageUtil.SaveFailed += told.Add;
        // A folder of that name makes it impossible to create the file, much as a full disk would.
        // The failure is reported once, and the old save stays as it was.
        Directory.CreateDirectory(At("f.bytes.new")); // nothing can be written there
        Save(2);
        Runtime.Step();
        Assert.Equal((1, 1), (told.Count, Load()));
        Directory.Delete(At("f.bytes.new"));
        Save(3);
        Assert.Equal(3, Load());
    }

    [Fact]
    public void ASaveWaitsForAScannerThatHoldsItsFile()
    {
        StorageUtil.InitToken();
        Directory.CreateDirectory(At("f.bytes")); // nothing can take its place
        using var looks = new ManualResetEventSlim();
        var scanner = new Thread(() =>
        {
            looks.Set();
            while (!File.Exists(At("f.bytes.new"))) Thread.Yield();
            Thread.Sleep(20);
            Directory.Delete(At("f.bytes"));
        });
        scanner.Start();
        looks.Wait();
        Save(1);
        scanner.Join();
        Assert.Equal(1, Load());
    }

    [Fact]
    public void ASaveNeverGoesWithoutItsKey()
    {
        string[] blocked = [At("preferences.json.new"), At("installation.id.new")];
        // Neither place can take the id. A save written now could not be read after the next
        // start, so none may be written.
        foreach (string file in blocked) Directory.CreateDirectory(file); // the very first start finds the disk full
        StorageUtil.InitToken();
        Save(1);
        Assert.False(File.Exists(At("f.bytes")));
        foreach (string file in blocked) Directory.Delete(file);
        // Succeeds without another InitToken: the id is stored as soon as there is room for it.
        Save(2);

        // Spoils one copy of the id at a time. The second pass relies on the first having mended
        // its file, since otherwise both copies would be lost.
        foreach (string lost in (string[])[At("preferences.json"), At("installation.id")])
        {
            Runtime.Reset();
            Folders.User = Folder;
            File.WriteAllText(lost, "\0\0\0\0");
            StorageUtil.InitToken();
            Assert.Equal(2, Load());
            Save(2);
        }
    }

    [Theory]
    [InlineData("installation.id")]
    [InlineData("preferences.json")]
    public void OneDamagedCopyOfTheIdLosesNothing(string damaged)
    {
        StorageUtil.InitToken();
        Save(1);
        Runtime.Reset();
        // Changes only the first character, so the damaged id still looks like a proper one and
        // its form does not give it away.
        string id = File.ReadAllText(At("installation.id")), other = (id[0] == 'A' ? 'B' : 'A') + id[1..];
        Folders.User = Folder;
        File.WriteAllText(At(damaged), File.ReadAllText(At(damaged)).Replace(id, other));
        // The second start shows that the first one, with its save, left the files in good order
        // and did not settle on the wrong id.
        for (int start = 0; start < 2; start++)
        {
            StorageUtil.InitToken();
            Assert.Equal(1, Load());
            Save(1);
            Runtime.Reset();
            Folders.User = Folder;
        }
        Assert.Equal((id, true), (File.ReadAllText(At("installation.id")), File.ReadAllText(At("preferences.json")).Contains(id)));
    }

    [Fact]
    public void AChangedByteIsNoticedAndTheBackupServes()
    {
        StorageUtil.InitToken();
        Save(1);
        Save(2);
        byte[] save = File.ReadAllBytes(At("f.bytes")), backup = File.ReadAllBytes(At("f.bak"));
        // Starts after the four bytes of the length. One bit is flipped in each pass and flipped
        // back after writing, so exactly one byte differs each time; the result must be 1 from the
        // backup, not 2.
        for (int at = 4; at < save.Length - 6; at++)
        {
            save[at] ^= 1;
            File.WriteAllBytes(At("f.bytes"), save);
            // Written anew each time, so that no pass depends on what loading did to the files in
            // the one before.
            File.WriteAllBytes(At("f.bak"), backup);
            save[at] ^= 1;
            Assert.Equal(1, Load());
        }
    }

    [Fact]
    public void SavesOfAnotherInstallationAreKeptForWhoeverCanReadThem()
    {
        File.WriteAllText(At("installation.id"), new string('A', 32)); // with random ids so short a save opens now and then
        StorageUtil.InitToken();
        Save(1);
        Save(2);
        static string Text(string file) => Convert.ToHexString(File.ReadAllBytes(file));
        string[] saves = [Text(At("f.bytes")), Text(At("f.bak"))];
        Runtime.Reset();
        Folders.User = Folder;
        // Without this the old id would be found here, and the saves would open.
        File.Delete(At("preferences.json"));
        File.WriteAllText(At("installation.id"), new string('B', 32));

        StorageUtil.InitToken();
        Assert.Throws<InvalidDataException>(() => Load());
        Save(3);
        Save(4);
        // Both foreign saves are put aside byte for byte when new ones need their places. They are
        // compared in sorted order, because the names they get do not matter.
        Assert.Equal(saves.Order(), Directory.GetFiles(Folder, "f.unreadable*").Select(Text).Order());
    }

    [Fact]
    public void NothingIsSavedUntilThereIsSomething()
    {
        StorageUtil.InitToken();
        Save(1);
        // An object with nothing set comes to zero bytes. It is refused with an error and the save
        // before it stays; null is passed over without one.
        StorageUtil.SaveMessage(new GameData());
        StorageUtil.SaveMessage<GameData>(null);
        StorageUtil.CloseMessageStream();
        Assert.Equal((1, "save game data the length is zero "), (Load(), Errors.Single()));
        File.WriteAllBytes(At("f.bytes"), [0, 0, 0, 0]);
        // A length of zero counts as a new player and does not throw. Load has to stand first in
        // the tuple, because it is what logs the second error.
        Assert.Equal((-1, "The game data load failed!!!"), (Load(), Errors[1]));
    }
}
