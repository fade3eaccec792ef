namespace Toys;

/// <summary>Colours that recur in many models; a colour that only one of them has stands there as a number.</summary>
static class Colors
{
    public const string
        White = "#FFFFFF",
        Ivory = "#FFF8EA",
        Cream = "#FFF1D6",
        Gold = "#FFC629",
        LightGold = "#FFE27A",
        Red = "#FF5A4F",
        Coral = "#FF6558",
        Turquoise = "#2BD6CB",
        Glass = "#9BE4FF",
        Metal = "#C9CCE0",
        Wood = "#C98A55",
        LightWood = "#D99A5E",
        // from grey to nearly black; none is without some violet
        Slate = "#4B4370",
        Dark = "#3B3558",
        Ink = "#33264A";
}
