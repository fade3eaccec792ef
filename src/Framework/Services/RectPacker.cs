/*
 * Places rectangles in a bin of fixed size by tracking the free space as a list of pieces that may
 * overlap one another. An insert has Choose score the free pieces, lower being better; Place then
 * cuts the winner out of them and drops pieces that lie inside another. Both lists are shared
 * state: positions come from the free one, and scoring by contact also reads the used one. The
 * static Pack runs this on growing squares and returns positions as fractions of the side.
 */
using System.Numerics;

namespace Framework;

public enum FreeRectChoiceHeuristic { RectBestShortSideFit, RectBestLongSideFit, RectBestAreaFit, RectBottomLeftRule, RectContactPointRule }

public record struct PackRect(float x, float y, float width, float height)
{
    public readonly float Right => x + width;
    public readonly float Top => y + height;
}

/// <summary>Packs rectangles into one bin, keeping a list of the largest free pieces.</summary>
public sealed class RectPacker
{
    int binWidth, binHeight;
    bool allowRotations;
    readonly List<PackRect> usedRectangles = [], freeRectangles = [];

    public RectPacker(int width, int height, bool rotations = true) => Init(width, height, rotations);

    /// <summary>
    /// Starts over with one free piece that covers the bin and forgets earlier placements, so one
    /// packer can serve several runs.
    /// </summary>
    public void Init(int width, int height, bool rotations)
    {
        (binWidth, binHeight, allowRotations) = (width, height, rotations);
        usedRectangles.Clear();
        freeRectangles.Clear();
        freeRectangles.Add(new(0, 0, width, height));
    }

    /// <summary>A height of 0 means that it did not fit.</summary>
    public PackRect Insert(int width, int height, FreeRectChoiceHeuristic method)
    {
        var (place, _, _) = Choose(width, height, method);
        if (place.height > 0) Place(place);
        return place;
    }

    /// <summary>Places all in the best order of all; those that don't fit stay in the list.</summary>
    public void Insert(List<PackRect> rects, List<PackRect> dst, FreeRectChoiceHeuristic method)
    {
        dst.Clear();
        while (rects.Count > 0)
        {
            (PackRect Place, int First, int Second) best = (default, int.MaxValue, int.MaxValue);
            int at = -1;
            // Each placement changes the free pieces, so the remaining rectangles are all scored
            // again every round. Results therefore reach dst in order of placement, not of input,
            // and with rotation on a result may have its width and height swapped.
            for (int i = 0; i < rects.Count; i++)
            {
                var choice = Choose((int)rects[i].width, (int)rects[i].height, method);
                if (choice.Place.height == 0 || (choice.First, choice.Second).CompareTo((best.First, best.Second)) >= 0) continue;
                (best, at) = (choice, i);
            }
            if (at < 0) return;
            Place(best.Place);
            dst.Add(best.Place);
            rects.RemoveAt(at);
        }
    }

    /// <summary>
    /// The areas are multiplied as long so that a large bin does not overflow int. Two 50 by 50
    /// places in a 100 by 100 bin give 5000 / 10000 = 0.5.
    /// </summary>
    public float Occupancy() => usedRectangles.Sum(r => (long)r.width * (long)r.height) / (float)((long)binWidth * binHeight);

    (PackRect Place, int First, int Second) Choose(int width, int height, FreeRectChoiceHeuristic method)
    {
        (PackRect Place, int First, int Second) best = (default, int.MaxValue, int.MaxValue);
        foreach (var free in freeRectangles)
        {
            Try(free, width, height);
            if (allowRotations) Try(free, height, width);
        }
        return best;

        void Try(PackRect free, int w, int h)
        {
            if (free.width < w || free.height < h) return;
            int x = Math.Abs((int)free.width - w), y = Math.Abs((int)free.height - h), small = Math.Min(x, y), large = Math.Max(x, y);
            // Both numbers are compared in order, the second only breaking ties. For a 4 by 3
            // rectangle in a 10 by 10 piece, x is 6 and y is 7: short side gives (6, 7), long side
            // (7, 6), area (100 - 12, 6) = (88, 6). Contact is negated because more contact is
            // better while the lowest score wins.
            var (first, second) = method switch
            {
                FreeRectChoiceHeuristic.RectBestShortSideFit => (small, large),
                FreeRectChoiceHeuristic.RectBestLongSideFit => (large, small),
                FreeRectChoiceHeuristic.RectBestAreaFit => ((int)free.width * (int)free.height - w * h, small),
                FreeRectChoiceHeuristic.RectBottomLeftRule => ((int)free.y + h, (int)free.x),
                _ => (-Contact((int)free.x, (int)free.y, w, h), 0),
            };
            // The comparison is strict, so on a tie the earlier piece and the unrotated
            // orientation stay chosen.
            if ((first, second).CompareTo((best.First, best.Second)) < 0) best = (new(free.x, free.y, w, h), first, second);
        }
    }

    int Contact(int x, int y, int width, int height)
    {
        // Length shared by two ranges: 0 to 10 and 5 to 20 share 10 - 5 = 5. Ranges that only meet
        // at an end share 0.
        static int Common(int a1, int a2, int b1, int b2) => a2 < b1 || b2 < a1 ? 0 : Math.Min(a2, b2) - Math.Max(a1, b1);
        int score = (x == 0 || x + width == binWidth ? height : 0) + (y == 0 || y + height == binHeight ? width : 0);
        foreach (var used in usedRectangles)
        {
            if (used.x == x + width || used.Right == x) score += Common((int)used.y, (int)used.Top, y, y + height);
            if (used.y == y + height || used.Top == y) score += Common((int)used.x, (int)used.Right, x, x + width);
        }
        return score;
    }

    void Place(PackRect place)
    {
        // The strips cut below are appended past count, so this loop does not visit them; they
        // already lie clear of the new place. Removing a piece shifts the rest down, hence both i
        // and count step back.
        for (int i = 0, count = freeRectangles.Count; i < count; i++)
        {
            var free = freeRectangles[i];
            if (place.x >= free.Right || place.Right <= free.x || place.y >= free.Top || place.Top <= free.y) continue;
            // Each strip keeps the full extent of the piece in the other direction, so strips
            // overlap. A 30 by 20 place in the corner of a 100 by 100 piece leaves one of 100 by
            // 80 above and one of 70 by 100 to the right.
            if (place.y > free.y) freeRectangles.Add(free with { height = place.y - free.y });
            if (place.Top < free.Top) freeRectangles.Add(free with { y = place.Top, height = free.Top - place.Top });
            if (place.x > free.x) freeRectangles.Add(free with { width = place.x - free.x });
            if (place.Right < free.Right) freeRectangles.Add(free with { x = place.Right, width = free.Right - place.Right });
            freeRectangles.RemoveAt(i--);
            count--;
        }
        static bool Inside(PackRect a, PackRect b) => a.x >= b.x && a.y >= b.y && a.Right <= b.Right && a.Top <= b.Top;
        // Drops pieces that lie within another, which would only add work to later searches. Of
        // two equal pieces the later one survives.
        for (int i = 0; i < freeRectangles.Count; i++)
            for (int j = i + 1; j < freeRectangles.Count; j++)
            {
                if (Inside(freeRectangles[i], freeRectangles[j])) { freeRectangles.RemoveAt(i--); break; }
                if (Inside(freeRectangles[j], freeRectangles[i])) freeRectangles.RemoveAt(j--);
            }
        usedRectangles.Add(place);
    }

    /// <summary>
    /// Packs into a square whose side doubles until everything fits. Places are parts of the side; nothing when it grows beyond the largest
    /// size.
    /// </summary>
    public static PackRect[]? Pack(PackRect[] sourceRects, int width, int height, int padding, int maxSize, out Vector2 size)
    {
        size = Vector2.Zero;
        for (int side = Math.Max(1, Math.Max(width, height)); side <= maxSize; side *= 2)
        {
            // Every side starts with an empty packer, and rotation is off so that each place keeps
            // the orientation of its source.
            var packer = new RectPacker(side, side, false);
            var places = new PackRect[sourceRects.Length];
            int done = 0;
            for (; done < sourceRects.Length; done++)
            {
                int w = (int)sourceRects[done].width, h = (int)sourceRects[done].height;
                bool placed = false;
                // With padding on both sides if there is room, else on one, else on none.
                foreach (var (padX, padY) in ((int, int)[])[(padding, padding), (padding, 0), (0, padding), (0, 0)])
                {
                    // An insert that does not fit leaves the packer unchanged, so the next,
                    // smaller padding can be tried at once.
                    var place = packer.Insert(w + padX, h + padY, FreeRectChoiceHeuristic.RectBestAreaFit);
                    if (place.height == 0) continue;
                    // The padding is taken off again and stays as a gap at the right and top. With
                    // side 256, width 60 and padding 4, 64 are reserved and the width returned is
                    // 60 / 256. Index done keeps places in source order.
                    places[done] = new(place.x / side, place.y / side, (place.width - padX) / side, (place.height - padY) / side);
                    placed = true;
                    break;
                }
                if (!placed) break;
            }
            if (done < sourceRects.Length) continue;
            size = new(side, side);
            return places;
        }
        return null;
    }
}
