namespace Toys;

/// <summary>Colours that recur in many models; the others stand as numbers where they are used.</summary>
static class Colors
{
    public const string
        White = "#FFFFFF",
        Ivory = "#FFF8EA",
        Cream = "#FFF1D6",
        Gold = "#FFC629",
        LightGold = "#FFE27A",
        Red = "#FF5A4F",
        Scarlet = "#FF4D4D",
        Coral = "#FF6558",
        Green = "#4CCB66",
        Turquoise = "#2BD6CB",
        SkyBlue = "#3D9BFF",
        Blue = "#3D8BFF",
        Glass = "#9BE4FF",
        Metal = "#C9CCE0",
        Wood = "#C98A55",
        LightWood = "#D99A5E",
        // from grey to nearly black; none is without some violet
        Slate = "#4B4370",
        Dark = "#3B3558",
        Ink = "#33264A";
}
