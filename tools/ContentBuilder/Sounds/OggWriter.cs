using OggVorbisEncoder;
using SoundKit;

namespace ContentBuilder.Sounds;

/// <summary>Songs as Ogg Vorbis: a twelfth of their WAV file's size. The same song gives the same bytes.</summary>
static class OggWriter
{
    // The encoder swallows this many samples at the start. A loop begins with its own end instead, so that nothing is lost and its ends still meet.
    const int Swallowed = 1024;

    public static byte[] Write(Clip loop, float quality = 0.4f)
    {
        float[][] sides = [[.. loop.Left[^Swallowed..], .. loop.Left], [.. loop.Right[^Swallowed..], .. loop.Right]];
        var info = VorbisInfo.InitVariableBitRate(sides.Length, Clip.Rate, quality);
        var stream = new OggStream(1);
        var file = new MemoryStream();
        stream.PacketIn(HeaderPacketBuilder.BuildInfoPacket(info));
        stream.PacketIn(HeaderPacketBuilder.BuildCommentsPacket(new Comments()));
        stream.PacketIn(HeaderPacketBuilder.BuildBooksPacket(info));
        WritePages(true);

        var state = ProcessingState.Create(info);
        for (int at = 0; at < sides[0].Length; at += 1024)
        {
            state.WriteData(sides, Math.Min(1024, sides[0].Length - at), at);
            Encode();
        }
        state.WriteEndOfStream();
        Encode();
        WritePages(true);
        return file.ToArray();

        void Encode()
        {
            while (!stream.Finished && state.PacketOut(out var packet))
            {
                stream.PacketIn(packet);
                WritePages(false);
            }
        }

        void WritePages(bool all)
        {
            while (stream.PageOut(out var page, all))
            {
                file.Write(page.Header);
                file.Write(page.Body);
            }
        }
    }
}
