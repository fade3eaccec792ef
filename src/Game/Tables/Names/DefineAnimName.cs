/*
 * Gathers the state names as text, so that code and animation assets share one spelling. The
 * groups follow the kind of actor, because a text identifies a state only within its own actor:
 * "idle_1" serves soldiers, birds, trees and boxes alike. Single states are constants, while
 * numbered variants stand in static arrays that callers index. The arrays are shared and their
 * elements can be overwritten, so treat them as read-only.
 */
namespace Game;

/// <summary>Names of the animation states that code asks for, misspellings included.</summary>
public static class DefineAnimName
{
    // Cars
    public const string Car_Idle = "idle";
    public const string Car_Move = "move";
    public const string Car_Boom = "boom";
    public const string Car_Shake = "shake";
    public const string Car_HitAway = "hitaway";
    public const string Car_Attack = "attack";
    public const string Car_Fix = "fix";
    public const string Car_BeHit = "hit";
    // Battle soldiers
    public const string People_Attack = "attack";
    public const string People_Climbdown = "climbdown";
    public const string People_Climbhovering = "climbhovering";
    public const string People_Climbup = "climbup";
    public const string People_Death = "death";
    public const string People_Down = "down";
    public const string People_Fix = "fix";
    /// <summary>
    /// Leaves out "idle2", which is the pose inside a car, so an index is not the number in the
    /// name: index 1 gives "idle3".
    /// </summary>
    public static readonly string[] People_IdleOnLand = ["idle1", "idle3"];
    public const string People_IdleInCar = "idle2";
    public const string People_Run = "run";
    public const string People_Spawn = "spawn";
    public const string People_Recover = "recover";
    public const string People_DoFix = "dofix";
    /// <summary>
    /// Start, loop and end of one long attack. The loop carries its mark in front ("loop_attack")
    /// and the other two behind, so the three texts cannot be built from one pattern.
    /// </summary>
    public const string People_LongAttackBegin = "attack_start";
    public const string People_LongAttacking = "loop_attack";
    public const string People_LongAttackEnd = "attack_end";
    public const string People_Cheer = "gamewin";
    public const string People_Dizzy = "dizzy";
    // Pets
    public const string Pet_IdleInCar = "idle2";
    /// <summary>
    /// Change this spelling only together with the state in the asset, or the lookup no longer
    /// matches.
    /// </summary>
    public const string Pet_Destroyed = "destory";
    public const string Pet_Fly = "fly";
    public const string Pet_LuzhangStart = "luzhang_start";
    public const string Pet_LuzhangEnd = "luzhang_end";
    /// <summary>
    /// Here the loop mark stands behind the name, unlike "loop_fly" and "loop_attack".
    /// </summary>
    public const string Pet_LuzhangLoop = "luzhang_loop";
    public const string Pet_Free = "idle";
    public const string Pet_Shooting1 = "shoot_1";
    public const string Pet_Shooting2 = "shoot_2";
    public const string Pet_FlyStart = "fly_start";
    public const string Pet_Flying = "loop_fly";
    public const string Pet_Birth = "birth";
    public const string Pet_Death = "death";
    public const string Pet_Fallen = "fallen";
    // Home-scene soldiers
    public const string ShowPlayerSpawn = "spawn";
    public const string ShowPlayerRecover = "recover";
    public const string ShowPlayerIdle1 = "idle_1";
    public const string ShowPlayerIdle2 = "idle_2";
    public const string ShowPlayerRun = "run";
    public const string ShowPlayerWin = "gamewin";
    /// <summary>
    /// Ten triples, built once when the class is first used. The outer index starts at 0 but the
    /// names at 1: index 2 gives "game_3", "win_3", "lose_3". Within a triple, 0 is the game, 1 the
    /// win and 2 the loss.
    /// </summary>
    public static readonly string[][] ShowPlayerGameSeq = [.. Enumerable.Range(1, 10).Select(i => new[] { $"game_{i}", $"win_{i}", $"lose_{i}" })];
    public const string ShowPlayerUI1 = "show_1";
    public const string ShowPlayerUI2 = "show_2";
    public const string Attack = "attack";
    /// <summary>
    /// The same text as ShowPlayerIdle2, so on one soldier both ask for the same state.
    /// </summary>
    public const string HandUpIdle = "idle_2";
    // Bird, banana tree and falling box
    public const string Birdidle1 = "idle_1";
    public const string BirdSpawn = "spawn";
    public const string BirdHit = "hit";
    public const string BirdGoAway = "";
    public const string BoxFall = "fall";
    public const string Treeidle1 = "idle_1";
    public const string TreeSpawn = "spawn";
    public const string TreeHit = "hit";
    // Workshop
    public static readonly string[] ShowFixPlayerIdles = ["fix_relax1", "fix_relax2", "fix_relax3"];
    public const string ShowFixCarNormal = "fix_normal";
    public const string ShowFixCarSpecial = "fix_pro";
    public const string ShowFixCarUI1 = "show_1";
    public const string ShowFixCarUI2 = "show_2";
    // Boxes
    public const string BoxLose = "baoxiang_lose";
    public const string BoxWin = "baoxiang_win";
    public static readonly string[] BoxIdle = ["idle_1", "idle_2", "idle_3", "idle_4"];
    public const string BoxOpen = "open";
    public const string BoxOpenLoop = "loop_open";
    public const string BoxCameraAni = "camera_ani";
    public const string BoxCameraDefault = "camera_default";
    /// <summary>
    /// Holds the same texts in the same order as BoxPlayer_Unpacking, so one index names matching
    /// states of box and actor; change both arrays together to keep that.
    /// </summary>
    public static readonly string[] BoxUnpacking = ["unpacking_1", "unpacking_2", "unpacking_3", "unpacking_4"];
    // Box-cave actors
    public const string BoxPlayer_Idle = "idle_1";
    public const string BoxPlayer_Watch = "idle_2";
    /// <summary>
    /// The numbered idles of this actor are spread over several members: 1 and 2 above, 3 and 4 in
    /// BoxPlayer_DigIdle, 5 and 6 here.
    /// </summary>
    public const string BoxPlayer_TakeingBox = "idle_5";
    public const string BoxPlayer_Opening = "idle_6";
    public const string BoxPlayer_Dig = "digging";
    public static readonly string[] BoxPlayer_Unpacking = ["unpacking_1", "unpacking_2", "unpacking_3", "unpacking_4"];
    /// <summary>
    /// The first variant has no number, so index 1 gives "move_2".
    /// </summary>
    public static readonly string[] BoxPlayer_Move = ["move", "move_2", "move_3"];
    public const string BoxIPlayer_Win = "win";
    public const string BoxIPlayer_TakeBox = "up";
    public const string BoxIPlayer_DropBox = "down";
    /// <summary>
    /// The Rudiv arrays differ in length: 5 skills, 6 digs, 5 births, 4 leaves and 2 moves. Take
    /// each index from the length of its own array: index 4 is the last birth but lies past the end
    /// of the leaves.
    /// </summary>
    public static readonly string[] BoxPlayer_RudivSkill = ["rudiv_skill1", "rudiv_skill2", "rudiv_skill3", "rudiv_skill4", "rudiv_skill5"];
    public static readonly string[] BoxPlayer_RudivDig = ["rudiv_dig1", "rudiv_dig2", "rudiv_dig3", "rudiv_dig4", "rudiv_dig5", "rudiv_dig6"];
    public static readonly string[] BoxPlayer_RudivBirth = ["rudiv_birth1", "rudiv_birth2", "rudiv_birth3", "rudiv_birth4", "rudiv_birth5"];
    public static readonly string[] BoxPlayer_RudivLeave = ["rudiv_leave1", "rudiv_leave2", "rudiv_leave3", "rudiv_leave4"];
    public static readonly string[] BoxPlayer_RudivMove = ["rudiv_move1", "rudiv_move2"];
    /// <summary>
    /// Starts at "digging2", since plain "digging" is BoxPlayer_Dig; index 0 therefore gives number
    /// 2.
    /// </summary>
    public static readonly string[] BoxPlayer_DigDiging = ["digging2", "digging3"];
    public static readonly string[] BoxPlayer_DigIdle = ["idle_3", "idle_4"];
    // Duck lottery
    public static readonly string[][] Duck_Anims = [["choujiang_birth1", "choujiang_idle1", "choujiang_start1"],
        ["choujiang_birth2", "choujiang_idle2", "choujiang_start2"]];
    // Guide finger
    public const string Finger_Idle = "idle";
    public const string Finger_Attack = "attack";
    // Gold coin of the merge scene
    public const string Coin_attack = "attack";
    public const string Coin_Enter = "birth";
    public const string Coin_Idle = "idle";
    public const string Coin_leave = "leave";
}
