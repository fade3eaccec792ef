/*
 * Collects fixed numbers for battle and home scenes, from result codes and "nothing" markers to
 * capacities and stage sizes, and builds the colour tables of the play groups. GroupColors fills
 * each table once, and ColorOf later picks from it by group number.
 */
using Engine;

namespace Game;

/// <summary>Numbers that the battle and the home scenes share.</summary>
public static class DefineConstant
{
    public const int GAME_FRAME = 60;

    /// <summary>
    /// These codes are labels, not a scale: perfect is 1 but bad is 2, so compare them for equality
    /// and not by size.
    /// </summary>
    public const int HITTED_ATTACK_INDEX = -2;
    public const int MISS_ATTACK_INDEX = -1;
    public const int GOOD_ATTACK_INDEX = 0;
    public const int PERFECT_ATTACK_INDEX = 1;
    public const int BAD_ATTACK_INDEX = 2;
    public const int SKILL_ATTACK_INDEX = 3;

    public const float SHAKE_BASE_FPS = 30;
    public const float SHAKE_FPS_DELTA = 60;
    public const float SHAKE_BASE_TIME = 0.1f;
    public const float SHAKE_TIME_DELTA = 0.1f;
    public const float SHAKE_BASE_LEVEL = 2;
    public const float SHAKE_LEVEL_DELTA = 5;

    /// <summary>
    /// Group numbers start at 0, so "no group" has to be negative; ColorOf turns this value into
    /// index 0, the colour for nobody.
    /// </summary>
    public const int EMPTY_PLAY_GROUP = -1;
    /// <summary>
    /// Zero is also the default of a ulong, so a field that was never set already reads as having
    /// no owner.
    /// </summary>
    public const ulong EMPTY_OWNER = 0;
    public const ulong EMPTY_SEAT = 0;
    public const int EMPTY_BOX_ID = -1;

    public const int PLAYER_SPWAN_CAPACITY = 60;
    public const int CAR_SPWAN_CAPACITY = 20;
    public const int ITEM_SPWAN_CAPACITY = 150;
    public const int PET_SPWAN_CAPACITY = 20;
    public const int BOX_SPWAN_CAPACITY = 10;
    public const int FINGER_SPWAN_CAPACITY = 10;

    public const float COLLISION_POINT_SIZE = 0.2f;
    public const float STAGE_BASE_SCALE = 0.55f;
    public const float FORGE_STAGE_HEIGHT = 0.96f;
    public const float Jump_Pos_Lenth = 0.6f;
    public const float STAGE_INNER_RADIUS = 3.575f;
    public const float STAGE_OUT_RADIUS = 4.565f;
    public const float STAGE_BORN_RADIUS = 4.165f;
    /// <summary>
    /// The width of the ring between the two radii: 4.565 - 3.575 = 0.99. Update it whenever either
    /// radius changes; nothing computes it.
    /// </summary>
    public const float STAGE_RADIUS_DELTA = 0.99f;
    public const float MERGE_MOVE_SPEED = 1;
    public const float DUCK_BASE_PLAYER_SCALE = 1;

    // The first colour is for what belongs to nobody, and differs from table to table; those of the play groups follow.
    public static readonly Color[] FLIGHT_GROUP_COLOR = GroupColors("#ff4ee4");
    public static readonly Color[] SWORD_GROUP_COLOR = GroupColors("#2d9994");
    public static readonly Color[] PIGEON_GROUP_COLOR = GroupColors("#ffffff");
    public static readonly Color[] FLYDISH_GROUP_COLOR = GroupColors("#bf2317");
    public static readonly Color[] UI_NAME_COLOR = GroupColors("#bf2317");

    /// <param name="group">-1 for nobody's.</param>
    public static Color ColorOf(int group, Color[] colors) => colors[(group + 1) % (colors.Length - 1)];

    /// <summary>
    /// Puts the colour for nobody at index 0 and eleven shared colours after it, so group 0 has
    /// index 1. Each call makes a new array, and the order decides which group gets which colour.
    /// </summary>
    static Color[] GroupColors(string nobodys) =>
    [
        Color.Parse(nobodys), Color.Parse("#95d43f"), Color.Parse("#01bbad"), Color.Parse("#27b7f3"), Color.Parse("#fcea21"), Color.Parse("#fbb03b"),
        Color.Parse("#ff5d24"), Color.Parse("#e7388b"), Color.Parse("#b51dcc"), Color.Parse("#3629da"), Color.Parse("#ff8989"), Color.Parse("#7f82ff"),
    ];
}
