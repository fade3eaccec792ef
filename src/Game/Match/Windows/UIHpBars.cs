using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>A health bar over every car that can be seen, and for every other one a marker at the edge of the screen that points to it.</summary>
public sealed class UIHpBars : UIWindow
{
    const float BarHeight = 200, HeightByView = 100, TrailShare = 0.1f;
    /// <summary>
    /// Room of a bar with its name; how fast and how far it makes way for others; losses below this share of the full health are not called
    /// out.
    /// </summary>
    const float BarWidth = 210, BarRoom = 96, LiftShare = 0.15f, LiftMax = 200, HurtShare = 0.05f;
    /// <summary>With another car this near the bars of the others shrink and come close to their cars, and all on them that is no health pales.</summary>
    const float HeapWidth = 360, HeapHeight = 330, HeapScale = 0.74f, HeapRoom = 72, HeapDrop = 50, HeapAlpha = 0.7f;
    const float CheckInterval = 0.5f, EdgeMargin = 56, MarkerRoom = 92, NearlyDead = 0.2f, BlinkTime = 0.2f;
    const int SlideSteps = 20, MarkerStep = 3;
    /// <summary>How far the player's own bar reaches, with all that is on it.</summary>
    const float PlateSide = 205, PlateTop = 140, PlateBottom = 42;
    /// <summary>The upper corners belong to the counts of cars and kills.</summary>
    static readonly Vector2 countSize = new(310, 190);

    static readonly string[] ComboIcons = ["icon_combo_c6", "icon_combo_s1", "icon_combo_s2", "icon_combo_s3", "icon_combo_c2", "icon_combo_c3",
        "icon_combo_c4", "icon_combo_c5", "icon_combo_c6"];
    static readonly string[] ComboNames = ["六六大顺！", "好事成双！", "好事成双！", "好事成双！", "哥俩好！", "三人行！", "四喜临门！", "五福临门！", "六六大顺！"];

    readonly Dictionary<ulong, HpBar> _hpBars = [];
    readonly Dictionary<ulong, CarPosInfo> carPosInfos = new(20);
    UiRect? hpBars;
    SceneObject? img_hpBarBg;
    Image? imgPosDot;

    public Color StarFlashColor = new(1, 1, 1, 0.1f);

    static void Tell(params object?[] given) => Refresh(DefineUIName.UI_HP_BAR, new UIParam(given));
    public static void TellDeath(ulong car) => Tell("type", "dead", "id", car);
    public static void TellSlowness(ulong car) => Tell("type", "speedDown", "cid", car);
    /// <param name="text">Empty when the buff has ended.</param>
    public static void TellBuff(ulong car, string text) => Tell("type", "buff", "id", car, "txt", text);

    // One for all steps: it is told in each.
    static readonly UIParam update = new("type", "update", "cars", null);
    public static void Refresh(List<CarEntity> cars)
    {
        update.Set("cars", cars);
        Refresh(DefineUIName.UI_HP_BAR, update);
    }

    /// <summary>The player's own name, health and stars on the screen, for whoever must not cover them; none while his car is out of sight.</summary>
    public (Vector2 Centre, Vector2 Half)? OwnPlate
    {
        get
        {
            if (BattleEntity.Self is not { } own || !_hpBars.TryGetValue(own.entityId, out var bar) || !bar.Root.ActiveSelf) return null;
            var place = bar.Root.LocalPosition;
            return (new(place.X, place.Y + (PlateTop - PlateBottom) / 2), new(PlateSide, (PlateTop + PlateBottom) / 2));
        }
    }

    public override void OnHide() { foreach (var marker in carPosInfos.Values) marker.Stop(); }

    static SceneObject Copy(SceneObject template, SceneObject parent)
    {
        var copy = template.Copy(parent);
        (copy.LocalPosition, copy.LocalRotation, copy.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        copy.SetActive(true);
        return copy;
    }

    public override void RefreshImpl()
    {
        if (!TryGetParam("type", out string type)) return;
        switch (type)
        {
            case "update" when TryGetParam("cars", out List<CarEntity> cars):
                for (int i = cars.Count - 1; i >= 0; i--)
                {
                    UpdateBar(cars[i]);
                    UpdateMarker(cars[i]);
                }
                foreach (var each in _hpBars.Values) each.MakeWay(_hpBars.Values);
                break;
            case "dead" when TryGetParam("id", out ulong id):
                Remove(id);
                break;
            case "speedDown" when TryGetParam("cid", out ulong slowed) && _hpBars.TryGetValue(slowed, out var bar):
                bar.WarnOfSlowness();
                break;
            case "buff" when TryGetParam("id", out ulong held) && TryGetParam("txt", out string text) && _hpBars.TryGetValue(held, out var shown):
                shown.ShowBuff(text);
                break;
        }
    }

    void Remove(ulong id)
    {
        if (_hpBars.Remove(id, out var bar)) bar.Root.Destroy();
        if (carPosInfos.Remove(id, out var marker)) marker.Remove();
    }

    void UpdateBar(CarEntity car)
    {
        if (car.IsDead)
        {
            Remove(car.entityId);
            return;
        }
        if (hpBars == null || img_hpBarBg == null) return;
        if (!_hpBars.TryGetValue(car.entityId, out var bar)) _hpBars.Add(car.entityId, bar = new HpBar(Copy(img_hpBarBg, hpBars.Object), hpBars, car.runtime));
        bar.Update(car);
    }

    void UpdateMarker(CarEntity car)
    {
        if (car.IsDead || car.runtime.isUser || imgPosDot == null) return;
        if (!carPosInfos.TryGetValue(car.entityId, out var marker))
            carPosInfos.Add(car.entityId, marker = new CarPosInfo(Copy(imgPosDot.Object, Object), car.runtime.playerGroup));
        marker.Update(car, StarFlashColor, carPosInfos.Values);
    }

    // ---- one bar

    sealed class HpBar
    {
        const float OwnScale = 1.3f, OwnLift = 45, OwnHurtHeight = 150, Low = 0.25f;
        static readonly Color ownColor = Color.Parse("#FFE46A");

        public readonly SceneObject Root;
        readonly UiRect parent;
        readonly SceneObject? img_star, stars;
        readonly Image? img_HpBar, img_DamageBar, img_combo;
        readonly Text? txt_hp, txt_name, txt_buff, txt_hurt, txt_cheer;
        readonly ClipPlayer? speedDown, combo_scale, hurt, cheer, hits;
        readonly bool isOwn;
        int starCount, crewCount, lastComboMark = -1;
        float lastHp, lastHpMax, lost, lostToUser, takenFromUser, lift, crowd;
        Vector3 place;

        public HpBar(SceneObject root, UiRect parent, CarRuntimeComponent car)
        {
            (Root, this.parent, isOwn) = (root, parent, car.isUser);
            (img_star, stars) = (Find(root, "img_star"), Find(root, "stars"));
            (img_HpBar, img_DamageBar, img_combo) =
                (Find<Image>(root, "img_hpBar"), Find<Image>(root, "img_hpBarDamage"), Find<Image>(root, "img_combo"));
            (txt_hp, txt_name, txt_buff) =
                (Find<Text>(root, "txt_hp"), Find<Text>(root, "txt_name"), Find<Text>(root, "txt_buff"));
            (speedDown, combo_scale) = (Find<ClipPlayer>(root, "img_speedDown"), img_combo?.GetComponent<ClipPlayer>());
            (txt_hurt, hurt) = (Find<Text>(root, "txt_hurt"), Find<ClipPlayer>(root, "txt_hurt"));
            (txt_cheer, cheer) = (Find<Text>(root, "txt_cheer"), Find<ClipPlayer>(root, "txt_cheer"));
            (hits, takenFromUser) = (Find<ClipPlayer>(root, "img_hits"), car.takenFromUser);
            Util.SetActive(root, "img_own", isOwn);
            if (isOwn)
            {
                root.LocalScale = new(OwnScale);
                if (txt_name != null) txt_name.Color = ownColor;
                if (txt_hurt != null) txt_hurt.Rect.AnchoredPosition = new(0, OwnHurtHeight);
            }
            else if (txt_hurt != null) txt_hurt.Color = ownColor;
            int color = car.playerGroup % (DefineConstant.FLIGHT_GROUP_COLOR.Length - 1) + 1;
            Util.SetSpriteNativeSize(DefineAtlasName.ICON_UI_BATTLE, img_HpBar, $"{color}-1");
            Util.SetSpriteNativeSize(DefineAtlasName.ICON_UI_BATTLE, img_DamageBar, $"{color}-2");
            Util.SetActive(img_combo, false);
        }

        public void WarnOfSlowness() { if (speedDown is { IsPlaying: false }) speedDown.Play("battle_speed_down"); }
        public void ShowBuff(string text) => Util.SetText(txt_buff, text);

        public void Update(CarEntity car)
        {
            var centre = car.GetCenterPos();
            bool isSeen = Global.UIManager.IsObjectInViewport(centre);
            if (Root.ActiveSelf != isSeen)
            {
                Root.SetActive(isSeen);
                (lastHp, lostToUser, takenFromUser) = (0, car.runtime.lostToUser, car.runtime.takenFromUser); // what it loses out of sight is not called out
            }
            if (!isSeen) return;
            place = Global.UIManager.ConvertWorldPos2UIPos(centre, parent);
            // The nearer the player's view, the larger the car below the bar.
            place.Y += BarHeight + (GlobalConfig.ViewPointMax - Data.BattleViewPoint) * HeightByView;
            if (isOwn) place.Y += OwnLift; // his crew stays in sight
            ShowHealth(car);
            if (takenFromUser < car.runtime.takenFromUser)
            {
                takenFromUser = car.runtime.takenFromUser;
                if (hits is { IsPlaying: false }) hits.Play("battle_hits");
            }
            if (isOwn) CheerCrew(car);
            ShowCombo(BadgeOf(car));
            if (txt_name != null) txt_name.Content = car.match.name;
            while (starCount < car.match.starNum && img_star != null && stars != null)
            {
                Copy(img_star, stars);
                starCount++;
            }
        }

        float Room => MathExtra.Lerp(BarRoom, HeapRoom, crowd);

        /// <summary>When cars crash into each other, the upper ones of their bars rise. The player's own does so only for the hand of a lesson.</summary>
        public void MakeWay(Dictionary<ulong, HpBar>.ValueCollection all)
        {
            if (!Root.ActiveSelf) return;
            if (isOwn)
            {
                lift += (RoomForHand() - lift) * LiftShare;
                Root.LocalPosition = place + new Vector3(0, lift, 0);
                return;
            }
            float needed = 0, reach = 1 + crowd * 0.2f; // at the border of a heap a bar keeps its size
            bool isNear = false;
            foreach (var other in all)
            {
                if (other == this || !other.Root.ActiveSelf) continue;
                var (across, above) = (MathF.Abs(other.place.X - place.X), place.Y - other.place.Y);
                isNear |= across < HeapWidth * reach && MathF.Abs(above) < HeapHeight * reach;
                if (across > BarWidth || (other.isOwn ? above < -Room : above < 0)) continue;
                needed = MathF.Max(needed, MathF.Min(other.lift + other.Room - above, LiftMax));
            }
            Yield(isNear);
            lift += (needed - lift) * LiftShare;
            Root.LocalPosition = place + new Vector3(0, lift - crowd * HeapDrop, 0);
        }

        /// <summary>How far the player's own bar must rise for the hand of a lesson that points below it.</summary>
        float RoomForHand()
        {
            if (UIPlayerInfo.Hand(parent, down: false) is not (var hand, var half)) return 0;
            bool isBeside = MathF.Abs(hand.X - place.X) >= PlateSide + half.X, isAbove = hand.Y - half.Y >= place.Y + PlateTop;
            return isBeside || isAbove ? 0 : MathF.Max(hand.Y + half.Y + PlateBottom - place.Y, 0);
        }

        void Yield(bool isInHeap)
        {
            float wanted = isInHeap ? 1 : 0;
            if (crowd == wanted) return;
            crowd = MathF.Abs(wanted - crowd) < 0.02f ? wanted : crowd + (wanted - crowd) * LiftShare;
            Root.LocalScale = new(MathExtra.Lerp(1, HeapScale, crowd));
            foreach (var each in (ReadOnlySpan<Graphic?>)[txt_name, txt_buff, img_combo])
                if (each != null) each.Alpha = MathExtra.Lerp(1, HeapAlpha, crowd);
        }

        /// <summary>
        /// Small losses add up before they are called out. Only what the player takes or suffers is written: what others do to each other shows
        /// in their bars.
        /// </summary>
        void ShowHurt(CarRuntimeComponent car, float loss, float most)
        {
            lost += MathF.Max(loss, 0);
            if (lost < most * HurtShare || hurt is not { IsPlaying: false }) return;
            if (isOwn || car.lostToUser > lostToUser)
            {
                Util.SetText(txt_hurt, StringHelper.Format("-{0:F0}", lost));
                hurt.Play("battle_hurt");
            }
            (lost, lostToUser) = (0, car.lostToUser);
        }

        void ShowHealth(CarEntity car)
        {
            float health = car.GetAttribute(ECarAttribute.Hp), most = car.GetAttribute(ECarAttribute.HpMax);
            if (img_HpBar == null || img_DamageBar == null) return;
            ShowHurt(car.runtime, lastHp - health, most);
            if (!Util.IsFloatEqual(health, lastHp) || !Util.IsFloatEqual(most, lastHpMax))
            {
                (lastHp, lastHpMax) = (health, most);
                img_HpBar.FillAmount = car.HpPercent;
                Util.SetActive(Root, "img_low", car.HpPercent <= Low);
                Util.SetText(txt_hp, StringHelper.Format("{0:F0}", health));
            }
            if (!Util.IsFloatEqual(img_DamageBar.FillAmount, img_HpBar.FillAmount))
                img_DamageBar.FillAmount = MathExtra.Lerp(img_DamageBar.FillAmount, img_HpBar.FillAmount, TrailShare);
        }

        /// <summary>The player hears of everybody who joins him, and of what they can do together.</summary>
        void CheerCrew(CarEntity car)
        {
            int crew = car.GetPeopleNum, mark = BadgeOf(car);
            bool joined = crew > crewCount && Global.BattleManager.BattleEntity is { runtime.isRunLogic: true };
            crewCount = crew;
            bool isCombo = mark != lastComboMark && mark >= 0, isCheering = cheer is { IsPlaying: true };
            if (!joined || (isCheering && !isCombo)) return;
            Util.SetText(txt_cheer, isCombo ? ComboNames[mark] : "+1");
            cheer?.Play("battle_cheer");
        }

        /// <summary>-1 for none. Six friends and more have the same.</summary>
        static int BadgeOf(CarEntity car) => Math.Min(car.runtime.comboMark, ComboIcons.Length - 1);

        void ShowCombo(int mark)
        {
            if (mark == lastComboMark) return;
            lastComboMark = mark;
            Util.SetActive(img_combo, mark >= 0);
            if (mark < 0) return;
            Util.SetSprite(DefineAtlasName.ICON_UI_BATTLE, img_combo, ComboIcons[mark]);
            combo_scale?.Play("battle_combo_scale");
        }
    }

    // ---- one marker

    sealed class CarPosInfo
    {
        readonly SceneObject root;
        readonly Image img;
        Vector3 targetPos, delta;
        int frameCount;
        float lastCheckTime = -10;
        Tween? blinking;

        public CarPosInfo(SceneObject root, int group)
        {
            (this.root, img) = (root, root.GetComponent<Image>()!);
            Util.SetSpriteNativeSize(DefineAtlasName.ICON_UI_BATTLE, img, $"ui_{group % 10 + 1}");
        }

        public void Remove()
        {
            Stop();
            root.Destroy();
        }

        public void Stop()
        {
            if (blinking == null) return;
            blinking.Stop();
            blinking = null;
            img.Color = Color.White;
        }

        public void Update(CarEntity car, Color flash, Dictionary<ulong, CarPosInfo>.ValueCollection all)
        {
            if (Clock.Time - lastCheckTime >= CheckInterval)
            {
                lastCheckTime = Clock.Time;
                CheckDirection(car, all);
            }
            if (!root.ActiveSelf) return;
            if (frameCount <= 0) root.LocalPosition = targetPos;
            else
            {
                root.LocalPosition += delta;
                frameCount--;
            }
            bool isNearlyDead = car.HpPercent <= NearlyDead;
            if (!isNearlyDead) Stop();
            else blinking ??= img.ColorTo(flash, BlinkTime).Loops(-1, LoopKind.BackAndForth);
        }

        void CheckDirection(CarEntity car, Dictionary<ulong, CarPosInfo>.ValueCollection all)
        {
            var centre = car.GetCenterPos();
            if (BattleEntity.Self is not { } own || Global.UIManager.IsObjectInViewport(centre))
            {
                root.SetActive(false);
                root.LocalPosition = Vector3.Zero;
                return;
            }
            root.SetActive(true);
            float angle = MathExtra.SignedAngle(Vector3.UnitZ, (centre - own.position).Flat(), Vector3.UnitY);
            targetPos = FreePoint(angle, all);
            root.LocalEuler = new(0, 0, -angle);
            // One that has just appeared starts at its place.
            frameCount = root.LocalPosition.LengthSquared() < 1e-10f ? 0 : SlideSteps;
            delta = (targetPos - root.LocalPosition) / SlideSteps;
        }

        /// <summary>The nearest place to the right one where no other marker stands.</summary>
        Vector3 FreePoint(float angle, Dictionary<ulong, CarPosInfo>.ValueCollection all)
        {
            var half = Global.UIManager.canvasSize / 2;
            for (int shift = 0; shift < 90; shift = shift > 0 ? -shift : MarkerStep - shift) // to both sides in turns, each time one step farther
            {
                var point = EdgePoint(MathF.IEEERemainder(angle + shift, 360), half - new Vector2(EdgeMargin));
                if (IsFree(point, half, all)) return point;
            }
            return EdgePoint(angle, half - new Vector2(EdgeMargin));
        }

        bool IsFree(Vector3 point, Vector2 half, Dictionary<ulong, CarPosInfo>.ValueCollection all)
        {
            if (MathF.Abs(point.X) > half.X - countSize.X && point.Y > half.Y - countSize.Y) return false;
            foreach (var other in all)
                if (other != this && other.root.ActiveSelf && (other.targetPos - point).LengthSquared() < MarkerRoom * MarkerRoom) return false;
            return true;
        }
    }

    /// <summary>
    /// Where the way to a car leaves the screen: 0 degrees is the top centre, 45 the corner, 90 the middle of the side, 180 the bottom centre.
    /// </summary>
    internal static Vector3 EdgePoint(float angle, Vector2 half)
    {
        float turn = MathF.Abs(angle), side = angle < 0 ? -1 : 1, along = turn % 45 / 45;
        return (int)(turn / 45) switch
        {
            0 => new(side * along * half.X, half.Y, 0),
            1 => new(side * half.X, (1 - along) * half.Y, 0),
            2 => new(side * half.X, -along * half.Y, 0),
            3 => new(side * (1 - along) * half.X, -half.Y, 0),
            _ => new(0, -half.Y, 0),
        };
    }
}
