/*
 * Tells the engine which of its looks to use for each shader name of the game. Several names share
 * one look, so changing what "scene" means changes the player, the pet and the diffuse shader
 * together.
 */
using System.Runtime.CompilerServices;
using Engine;

namespace Game;

/// <summary>Which of the engine's looks stands behind each shader name of the game.</summary>
static class ShaderNames
{
    /// <summary>
    /// The runtime calls this by itself when the module is loaded, so the names are known before
    /// start-up asks for a shader.
    /// </summary>
    [ModuleInitializer]
    internal static void Register()
    {
        Material.NameShader(DefineShaderName.PLAYER_ENTITY_TOON, "scene");
        Material.NameShader(DefineShaderName.PLAYER_ENTITY_TOON_TOG, "scene");
        Material.NameShader(DefineShaderName.PET_ENTITY_TOON, "scene");
        Material.NameShader(DefineShaderName.PLAYER_ENTITY_TOON_ALPHA, "transparent");
        Material.NameShader(DefineShaderName.BUBBLE_TOON_ALPHA, "bubble");
        Material.NameShader(DefineShaderName.PLAYER_DIFFUSE, "scene");
        Material.NameShader(DefineShaderName.ITEM_TEXTURE_COLOR, "flat");
        Material.NameShader(DefineShaderName.ATTACK_NOTICE_COLOR_ALPHA, "flat-transparent");
        Material.NameShader(DefineShaderName.TRAIL, "flat-transparent");
        // StartUp asks for this name when it sets up the grey material.
        Material.NameShader(DefineShaderName.UI_GREY, "grey");
        Material.NameShader(DefineShaderName.UI_FLASH, "sweep");
        Material.NameShader(DefineShaderName.UI_GLOW, "flat");
    }
}
