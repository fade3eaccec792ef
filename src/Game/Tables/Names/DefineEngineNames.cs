/*
 * Ties the code to things that are defined outside it: layers, tags, draw order, shaders, atlases,
 * effects, buff groups and animation events. Nothing is computed here; each class is a list of
 * constants that must agree with the assets or table rows they refer to. The compiler cannot check
 * that agreement, so a renamed asset or renumbered row shows up only when the game runs. Change a
 * value here and its counterpart in the data together.
 */
namespace Game;

/// <summary>Numbers of the layers.</summary>
public static class DefineLayer
{
    public const int Default = 0;
    public const int UI = 5;
    /// <summary>
    /// Several neighbours below, such as PickRim, DetectRim and Bubble, also exist as texts in
    /// DefineTag. Layer and tag are separate properties, so setting one does not set the other.
    /// </summary>
    public const int Ground = 8;
    public const int Wall = 9;
    public const int Item = 10;
    public const int Effect = 11;
    public const int Car = 12;
    public const int People = 13;
    public const int Bullet = 14;
    public const int Static = 15;
    public const int Pet = 16;
    public const int Equip = 17;
    public const int PickRim = 18;
    public const int DetectRim = 19;
    public const int Bubble = 20;
    public const int CarBase = 21;
    /// <summary>
    /// The highest number that still fits a 32-bit layer mask, where layer n takes bit n.
    /// </summary>
    public const int Hidden = 31;
}

/// <summary>Tags that scene objects carry.</summary>
public static class DefineTag
{
    /// <summary>
    /// Tags are plain texts, so a comparison with == depends on upper and lower case: "Pickrim"
    /// would not equal "PickRim".
    /// </summary>
    public const string Guard = "Guard";
    public const string Barrier = "Barrier";
    public const string PickRim = "PickRim";
    public const string RaidEquip = "RaidEquip";
    public const string DetectRim = "DetectRim";
    public const string RollerEquip = "RollerEquip";
    public const string FlySword = "FlySword";
    public const string Flight = "Flight";
    public const string Pigeon = "Pigeon";
    public const string FlyDish = "FlyDish";
    public const string Bubble = "Bubble";
}

/// <summary>What is drawn after what.</summary>
public static class DefineRenderQueue
{
    /// <summary>
    /// Higher numbers are drawn later: the car at 2002 comes before its crew at 2003 and the
    /// attachments at 2004.
    /// </summary>
    public const int CAR = 2002;
    public const int PLAYER1 = 2003;
    public const int ATTACHMENT = 2004;
    /// <summary>
    /// Start of a range rather than a single place: 2020 to 2039 are free for items, and an offset
    /// of 20 or more runs into the weapons.
    /// </summary>
    public const int ITEM_START = 2020;
    /// <summary>
    /// Has room for 40 numbers, 2040 to 2079, before the pets begin.
    /// </summary>
    public const int WEAPON_START = 2040;
    public const int PET_START = 2080;
    public const int MAP_SCALE_NOTICE = 3001;
    public const int ATTACK_NOTICE = 3002;
    /// <summary>
    /// A second place for players, a thousand above PLAYER1: here they are drawn after both notices
    /// (3001 and 3002), but still before bubbles (3004).
    /// </summary>
    public const int PLAYER2 = 3003;
    public const int BUBBLE = 3004;
    public const int TRAIL = 3010;
}

/// <summary>Shaders are looked up by these names.</summary>
public static class DefineShaderName
{
    /// <summary>
    /// Weapons and attachments name this same shader through constants of their own, so each use
    /// can be switched without touching the others; to change the shader for all of them, edit all
    /// three.
    /// </summary>
    public const string PLAYER_ENTITY_TOON = "Brisklow/Brisklow_StandardPBR01";
    public const string PLAYER_ENTITY_TOON_ALPHA = "Brisklow/Brisklow_StandardPBR_Alpha";
    public const string PLAYER_ENTITY_TOON_TOG = "Brisklow/Brisklow_StandardPBR01_Tog";
    public const string BUBBLE_TOON_ALPHA = "Brisklow/Brisklow_Fresnel";
    public const string WEAPON_ENTITY_TOON = "Brisklow/Brisklow_StandardPBR01";
    public const string PET_ENTITY_TOON = "Brisklow/Brisklow_StandardPBR_AddColor";
    public const string ATTACHMENT_TOON = "Brisklow/Brisklow_StandardPBR01";
    public const string PLAYER_DIFFUSE = "Mobile/Diffuse";
    public const string ITEM_TEXTURE_COLOR = "Vantu/Vantu_Texture_Color";
    /// <summary>
    /// Shares its text with MAP_SCALE_NOTICE; the two notices differ in draw order, not in shader.
    /// </summary>
    public const string ATTACK_NOTICE_COLOR_ALPHA = "Vantu/Vantu_Color_Alpha_NoZWrite";
    public const string UI_GREY = "Vantu/UI/Default Grey";
    public const string TRAIL = "Vantu/Alpha_Blended";
    public const string MAP_SCALE_NOTICE = "Vantu/Vantu_Color_Alpha_NoZWrite";
    public const string UI_FLASH = "Vantu/Vantu_Texture_Light";
    public const string UI_GLOW = "Vantu/Vantu_Color_Glow";
}

/// <summary>Asset paths of the sprite atlases.</summary>
public static class DefineAtlasName
{
    /// <summary>
    /// File names do not always follow the constants: ICON_UI_SUB, for example, points to
    /// "ui_all_sub.png".
    /// </summary>
    public const string ICON_UI_MAIN = "data/atlas/ui_main.png";
    public const string ICON_UI_SUB = "data/atlas/ui_all_sub.png";
    public const string ICON_UI_BATTLE = "data/atlas/ui_battle.png";
    public const string ICON_UI_EN = "data/atlas/ui_en.png";
    public const string ICON_UI_ZH = "data/atlas/ui_zh.png";
    public const string ICON_UI_ICONS = "data/atlas/ui_icons.png";
}

/// <summary>Effects that are asked for by path, not by a row.</summary>
public static class DefineEffectName
{
    /// <summary>
    /// These are complete paths, folder and extension included, whereas DefineEffectId holds row
    /// numbers; the two are not interchangeable.
    /// </summary>
    public const string CREW_COMBO = "data/effects/crew_combo.prefab";
    public const string SOLDIER_ABOARD = "data/effects/soldier_aboard.prefab";
    public const string CAR_WRECK = "data/effects/car_wreck.prefab";
    public const string OWN_RING = "data/effects/own_ring.prefab";
    public const string OWN_PET = "data/effects/own_pet.prefab";
    public const string MATCH_WIN = "data/effects/match_win.prefab";
    public const string GROUND_BREAK = "data/effects/ground_break.prefab";
    /// <summary>
    /// The spelling "brust" is part of the path, so it can change only together with the file name.
    /// </summary>
    public const string PLAYER_DIE = "data/effects/char_brust.prefab";
    public const string RANK_REWARD_FLASH_1 = "data/effects/flash_1.prefab";
    public const string RANK_REWARD_FLASH_2 = "data/effects/flash_2.prefab";
    public const string RANK_REWARD_FLASH_3 = "data/effects/flash_3.prefab";
}

/// <summary>Rows of the effect table that code asks for.</summary>
public static class DefineEffectId
{
    /// <summary>
    /// Each value is the id of a row, not a running count, which is why numbers are skipped, for
    /// example 8 and 21. Do not close the gaps: that would point the names at other rows.
    /// </summary>
    public const int Player_Fix = 1;
    public const int Car_Weiqi = 2;
    public const int Bullet_Water = 3;
    public const int Bullet_Guazi = 4;
    public const int Bullet_Jiupin = 5;
    public const int Car_Collision = 6;
    public const int Bullet_Banana = 7;
    public const int Car_Fire = 9;
    public const int Player_Money = 10;
    public const int Car_Boom = 11;
    public const int Player_Dead = 12;
    public const int Pet_Luoxuanjiang = 13;
    public const int Pet_Kaihuo = 14;
    public const int Bullet_Flight = 15;
    public const int Pet_Dead = 16;
    public const int Car_Boost1 = 17;
    public const int Car_Boost23 = 18;
    public const int Car_BoostSoft1 = 19;
    public const int Car_BoostSoft23 = 20;
    public const int Pet_Appear = 22;
    public const int Car_Bubble_Break = 26;
    public const int Player_Fhl = 29;
    public const int Box_Open = 30;
    public const int Box_Gold = 31;
    public const int Box_Diamond = 32;
    public const int Box_Hit = 34;
    public const int Pet_Feathers = 43;
    public const int Player_Dizzy = 114;
    public const int Pet_RoadBlock = 125;
}

/// <summary>Buff groups that code tests by number.</summary>
public static class DefineBuffGroup
{
    /// <summary>
    /// The value names a group of buffs, not a single buff, so do not pass it where the id of a
    /// buff row is wanted.
    /// </summary>
    public const int CAR_SPEED_DOWN = 1001;
    public const int CAR_BURNING = 1002;
    public const int CAR_OUTFIRE = 1003;
    public const int PEOPLE_SPEEDUP = 1004;
    public const int PEOPLE_SUMMON_BARRIER = 1005;
    public const int PEOPLE_SUMMON_FLIGHT = 1006;
    public const int PEOPLE_GUARD = 1007;
    public const int PET_STING = 1008;
    public const int CAR_BITE = 1009;
    public const int CAR_BUMP = 1010;
    public const int CAR_BANANA_SPEED_DOWN = 1017;
    public const int PEOPLE_SUMMON_PIGEON = 1021;
    public const int PEOPLE_DIZZY = 1022;
    public const int PEOPLE_SUMMON_FLYDISH = 1023;
    public const int PEOPLE_ATTRACTING = 1024;
    public const int PET_ATTRACTING = 1025;
    public const int PEOPLE_SUMMON_SMART_BARRIER = 1027;
    public const int CAR_FLOATING = 1030;
    public const int PEOPLE_COVER = 1034;
    public const int CAR_UNDEAD = 1035;
    /// <summary>
    /// The three KILL groups have numbers from 2029 to 2031, apart from the 1000s above, so a range
    /// test on the 1000s does not cover them.
    /// </summary>
    public const int KILL_PEOPLE_ATTRACT_RATE = 2029;
    public const int KILL_CAR_SPEED_UP = 2030;
    public const int KILL_CAR_HP_RECOVER = 2031;
}

/// <summary>Events that animation clips send to the code.</summary>
public static class DefineAnimEvents
{
    /// <summary>
    /// The text must equal the one stored in the clip; an event with another spelling matches no
    /// comparison in the code.
    /// </summary>
    public const string Fight = "anim_fight";
    public const string AttackBegin = "attack_begin";
    /// <summary>
    /// Constant and text use different words here, "Boxing" against "baoxiang", while
    /// BoxingHitEffect does have "boxing" in its text. Look up the value instead of deriving it
    /// from the name.
    /// </summary>
    public const string BoxingEnd = "baoxiang_end";
    /// <summary>
    /// The four Rudiv end events carry no variant number, although DefineAnimName lists several
    /// clips for each phase; the text alone tells which phase ended, not which clip.
    /// </summary>
    public const string RudivBirthEnd = "rudiv_birth_end";
    public const string RudivMoveEnd = "rudiv_move_end";
    public const string RudivDigEnd = "rudiv_dig_end";
    public const string RudivLeaveEnd = "rudiv_leave_end";
    public const string BoxingEffect = "baoxiang_effect";
    /// <summary>
    /// Begin and end form a pair, so code that reacts to one usually needs the other to leave the
    /// loop again.
    /// </summary>
    public const string LoopAnimBegin = "loop_anim_begin";
    public const string LoopAnimEnd = "loop_anim_end";
    public const string DigEvent = "dig_event";
    public const string BoxingHitEffect = "boxing_hit_effect";
    public const string FingerStick = "finger_stick";
    public const string BoxOpenEnd = "baoxiang_open_end";
    public const string PlayerSound3005 = "sound_3005";
    public const string PlayerSound3006 = "sound_3006";
    public const string PlayerSound3007 = "sound_3007";
    public const string PlayerSound3008 = "sound_3008";
    public const string PlayerSound3009 = "sound_3009";
    public const string PlayerSound3010 = "sound_3010";
    public const string PlayerSound3011 = "sound_3011";
    public const string PlayerSound3012 = "sound_3002";
}
