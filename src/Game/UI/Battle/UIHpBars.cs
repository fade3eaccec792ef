/*
 * Turns messages from the battle into health bars and edge markers. RefreshImpl reads the
 * message's "type"; an "update" passes each listed car through UpdateBar and then UpdateMarker,
 * which create what is missing and keep it by entityId in two dictionaries until the car dies.
 * Bars and markers test the same point, the car's centre, against the viewport and show themselves
 * in opposite cases. The trailing damage bar and the sliding markers advance one step per
 * "update", so their pace follows the rate of these messages, not the clock.
 */
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>A health bar over every car that can be seen, and for every other one a marker at the edge of the screen that points to it.</summary>
public sealed class UIHpBars : UIBaseWindow
{
    const float BarHeight = 200, HeightByView = 100, TrailShare = 0.1f;
    const float CheckInterval = 0.5f, EdgeMargin = 16, NearlyDead = 0.2f, BlinkTime = 0.2f;
    const int SlideSteps = 20;

    static readonly string[] ComboIcons = ["icon_combo_c6", "icon_combo_s1", "icon_combo_s2", "icon_combo_s3", "icon_combo_c2", "icon_combo_c3", "icon_combo_c4", "icon_combo_c5", "icon_combo_c6"];

    readonly Dictionary<ulong, HpBar> _hpBars = [];
    readonly Dictionary<ulong, CarPosInfo> _carPosInfos = new(20);
    UiRect? hpBars;
    SceneObject? img_hpBarBg;
    Image? imgPosDot;

    public Color StarFlashColor = new(1, 1, 1, 0.1f);

    protected override void AwakeImpl() { }
    protected override void StartImpl() { }
    protected override void OnDestroyImpl() { }
    public override void OnShow() { }
    /// <summary>
    /// The blink is an endless tween, so it has to be stopped by hand; the next update starts it
    /// again for a car still nearly dead.
    /// </summary>
    public override void OnHide() { foreach (var marker in _carPosInfos.Values) marker.Stop(); }

    static SceneObject Copy(SceneObject template, SceneObject parent)
    {
        var copy = template.Copy(parent);
        (copy.LocalPosition, copy.LocalRotation, copy.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        // Switched on here, so the template itself can stay inactive.
        copy.SetActive(true);
        return copy;
    }

    public override void RefreshImpl()
    {
        if (!TryGetParam("type", out string type)) return;
        // A message that lacks its parameters, or names a car without a bar, matches no case and
        // is dropped.
        switch (type)
        {
            case "update" when TryGetParam("cars", out List<CarEntity> cars):
                for (int i = cars.Count - 1; i >= 0; i--)
                {
                    UpdateBar(cars[i]);
                    UpdateMarker(cars[i]);
                }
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
        if (_carPosInfos.Remove(id, out var marker)) marker.Remove();
    }

    void UpdateBar(CarEntity car)
    {
        if (car.IsDead)
        {
            Remove(car.entityId);
            return;
        }
        if (hpBars == null || img_hpBarBg == null) return;
        if (!_hpBars.TryGetValue(car.entityId, out var bar)) _hpBars.Add(car.entityId, bar = new HpBar(Copy(img_hpBarBg, hpBars.Object), hpBars, car.runtime.playerGroup));
        bar.Update(car);
    }

    void UpdateMarker(CarEntity car)
    {
        if (car.IsDead || car.runtime.isUser || imgPosDot == null) return;
        if (!_carPosInfos.TryGetValue(car.entityId, out var marker)) _carPosInfos.Add(car.entityId, marker = new CarPosInfo(Copy(imgPosDot.Object, Object), car.runtime.playerGroup));
        marker.Update(car, StarFlashColor);
    }

    // ---- one bar

    sealed class HpBar
    {
        public readonly SceneObject Root;
        readonly UiRect _parent;
        readonly SceneObject? img_star, stars;
        readonly Image? img_HpBar, img_DamageBar, img_combo;
        readonly Text? txt_hp, txt_name, txt_buff;
        readonly ClipPlayer? _speedDown, _combo_scale;
        /// <summary>
        /// The mark starts at -1, which stands for no icon: the constructor hides the image, and
        /// the first known mark differs and is drawn.
        /// </summary>
        int starCount, _lastComboMark = -1;
        float _lastHp, _lastHpMax;

        public HpBar(SceneObject root, UiRect parent, int group)
        {
            (Root, _parent) = (root, parent);
            (img_star, stars) = (Util.FindChild(root, "img_star"), Util.FindChild(root, "stars"));
            (img_HpBar, img_DamageBar, img_combo) = (Util.FindChild<Image>(root, "img_hpBar"), Util.FindChild<Image>(root, "img_hpBarDamage"), Util.FindChild<Image>(root, "img_combo"));
            (txt_hp, txt_name, txt_buff) = (Util.FindChild<Text>(root, "txt_hp"), Util.FindChild<Text>(root, "txt_name"), Util.FindChild<Text>(root, "txt_buff"));
            (_speedDown, _combo_scale) = (Util.FindChild<ClipPlayer>(root, "img_speedDown"), img_combo?.GetComponent<ClipPlayer>());
            // Wraps the group into 1 to Length - 1: with a length of 5, groups 0 to 3 give 1 to 4,
            // and group 4 gives 1 again.
            int color = group % (DefineConstant.FLIGHT_GROUP_COLOR.Length - 1) + 1;
            Util.SetSpriteNativeSize(DefineAtlasName.ICON_UI_BATTLE, img_HpBar, $"{color}-1");
            Util.SetSpriteNativeSize(DefineAtlasName.ICON_UI_BATTLE, img_DamageBar, $"{color}-2");
            Util.SetActive(img_combo, false);
        }

        public void WarnOfSlowness() { if (_speedDown is { IsPlaying: false }) _speedDown.Play("battle_speed_down"); }
        public void ShowBuff(string text) => Util.SetText(txt_buff, text);

        public void Update(CarEntity car)
        {
            var centre = car.GetCenterPos();
            bool isSeen = Global.UIManager.IsObjectInViewport(centre);
            if (Root.ActiveSelf != isSeen) Root.SetActive(isSeen);
            // For a car out of view the health, combo and stars stay as last drawn until it comes
            // back.
            if (!isSeen) return;
            var place = Global.UIManager.ConvertWorldPos2UIPos(centre, _parent);
            // The nearer the player's view, the larger the car below the bar.
            place.Y += BarHeight + (GlobalConfig.ViewPointMax - Global.GameDataManager.BattleViewPoint) * HeightByView;
            Root.LocalPosition = place;
            ShowHealth(car);
            ShowCombo(car.runtime.comboMark);
            if (txt_name != null) txt_name.Content = car.match.name;
            // Stars are only added: a rise from 1 to 3 makes two copies, and a fall removes none.
            while (starCount < car.match.starNum && img_star != null && stars != null)
            {
                Copy(img_star, stars);
                starCount++;
            }
        }

        void ShowHealth(CarEntity car)
        {
            float health = car.GetAttribute(ECarAttribute.Hp), most = car.GetAttribute(ECarAttribute.HpMax);
            if (img_HpBar == null || img_DamageBar == null) return;
            if (!Util.IsFloatEqual(health, _lastHp) || !Util.IsFloatEqual(most, _lastHpMax))
            {
                (_lastHp, _lastHpMax) = (health, most);
                img_HpBar.FillAmount = car.HpPercent;
                Util.SetText(txt_hp, StringHelper.Format("{0:F0}", health));
            }
            // Covers a tenth of the remaining gap per call: from 1 towards 0.5 it goes to 0.95,
            // then 0.905. It stands outside the test above because the trail must go on after the
            // health has stopped changing.
            if (!Util.IsFloatEqual(img_DamageBar.FillAmount, img_HpBar.FillAmount)) img_DamageBar.FillAmount = MathExtra.Lerp(img_DamageBar.FillAmount, img_HpBar.FillAmount, TrailShare);
        }

        void ShowCombo(int mark)
        {
            if (mark == _lastComboMark) return;
            _lastComboMark = mark;
            bool isKnown = mark >= 0 && mark < ComboIcons.Length;
            Util.SetActive(img_combo, isKnown);
            if (!isKnown) return;
            Util.SetSprite(DefineAtlasName.ICON_UI_BATTLE, img_combo, ComboIcons[mark]);
            _combo_scale?.Play("battle_combo_scale");
        }
    }

    // ---- one marker

    sealed class CarPosInfo
    {
        readonly SceneObject root;
        readonly Image img;
        Vector3 targetPos, delta;
        int frameCount;
        /// <summary>
        /// Lies far enough back that the first Update checks the direction at once, even when the
        /// clock is still at 0.
        /// </summary>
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
            // The tween can be cut off anywhere between white and the flash colour, so white is
            // put back.
            img.Color = Color.White;
        }

        public void Update(CarEntity car, Color flash)
        {
            if (Clock.Time - lastCheckTime >= CheckInterval)
            {
                lastCheckTime = Clock.Time;
                CheckDirection(car);
            }
            if (!root.ActiveSelf) return;
            // frameCount is the number of slide steps left; at 0 the marker is set on the target
            // itself, which also clears any rounding from the repeated additions.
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

        void CheckDirection(CarEntity car)
        {
            var centre = car.GetCenterPos();
            if (BattleEntity.Self is not { } own || Global.UIManager.IsObjectInViewport(centre))
            {
                root.SetActive(false);
                // Zero is the sign, read below, that the marker was hidden and must appear at its
                // place instead of sliding there.
                root.LocalPosition = Vector3.Zero;
                return;
            }
            root.SetActive(true);
            // The angle is taken on the ground from world +Z, so the top of the screen stands for
            // +Z. Half the canvas less 16 on each axis keeps the marker's centre inside the edge.
            targetPos = EdgePoint(MathExtra.SignedAngle(Vector3.UnitZ, (centre - own.position).Flat(), Vector3.UnitY), Global.UIManager.canvasSize / 2 - new Vector2(EdgeMargin));
            // One that has just appeared starts at its place.
            frameCount = root.LocalPosition.LengthSquared() < 1e-10f ? 0 : SlideSteps;
            // A twentieth of the way from the present place, so a check in the middle of a slide
            // bends it without a jump.
            delta = (targetPos - root.LocalPosition) / SlideSteps;
        }
    }

    /// <summary>Where the way to a car leaves the screen: 0 degrees is the top centre, 45 the corner, 90 the middle of the side, 180 the bottom centre.</summary>
    internal static Vector3 EdgePoint(float angle, Vector2 half)
    {
        // f is the share covered of the present 45-degree sector, and the point moves evenly with
        // the angle along the edge, not as a true ray would. Angle -60 gives a = 60, f = 1/3 and
        // sector 1, hence x = -half.X and y = 2/3 of half.Y. At 180 the sector is 4, which the
        // last case catches.
        float a = MathF.Abs(angle), side = angle < 0 ? -1 : 1, f = a % 45 / 45;
        return (int)(a / 45) switch
        {
            0 => new(side * f * half.X, half.Y, 0),
            1 => new(side * half.X, (1 - f) * half.Y, 0),
            2 => new(side * half.X, -f * half.Y, 0),
            3 => new(side * (1 - f) * half.X, -half.Y, 0),
            _ => new(0, -half.Y, 0),
        };
    }
}
