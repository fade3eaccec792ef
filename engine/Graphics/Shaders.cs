/*
 * Supplies the GLSL sources for the scene, its shadow map, the sky and a smoothing pass over a
 * finished picture. The shadow pair has to run before the scene: it stores depth as seen from the
 * sun, which the scene's fragment shader reads back as shadowMap. Vertex hands place, normal and
 * linear colour to the text built by Fragment, whose mode picks the variation. The texts are tied
 * together by the names of their inputs and outputs, so a renamed one must change in its partner
 * too.
 */
namespace Engine;

/// <summary>
/// The one shader family of the game: toy-like light in two soft tones, and the variations that materials ask for. Each variation is a shader of its own:
/// without a graphics card every line of a shader is worked out for every pixel, also behind an "if" that says no.
/// </summary>
static class Shaders
{
    /// <summary>What the shader's "mode" does; bits may be combined.</summary>
    public const int Silhouette = 1, Grey = 2, Unlit = 4, Bubble = 8, Textured = 16, Glossy = 32, Shadowed = 64;

    // Raylib binds these attribute names to fixed places: see Gpu.
    public const string Vertex = """
        #version 330
        in vec3 vertexPosition; in vec2 vertexTexCoord; in vec3 vertexNormal; in vec4 vertexColor; in vec4 vertexTangent;
        uniform mat4 viewProj; uniform mat4 sunProj; uniform vec4 nodes[96]; uniform vec4 tints[32]; uniform vec4 team; uniform vec4 area;
        out vec3 world; out vec3 normal; out vec4 albedo; out vec3 sunPos; out vec2 uv; out float gloss;
        void main() {
            int slot = int(vertexTangent.z), k = slot * 3;
            vec4 a = nodes[k], b = nodes[k + 1], c = nodes[k + 2], p = vec4(vertexPosition, 1.0);
            world = vec3(dot(a, p), dot(b, p), dot(c, p));
            normal = normalize(vec3(dot(a.xyz, vertexNormal), dot(b.xyz, vertexNormal), dot(c.xyz, vertexNormal)));
            vec4 tint = tints[slot];
            vec3 color = vertexColor.rgb * mix(vec3(1.0), team.rgb, vertexTangent.x) * tint.rgb;
            albedo = vec4(color * color, vertexColor.a * tint.a);                     // squared: a cheap way from screen to linear colours
            gloss = vertexTangent.y;
            uv = area.xy + vertexTexCoord * area.zw;
            sunPos = (sunProj * vec4(world + normal * 0.03, 1.0)).xyz * 0.5 + 0.5;    // pushed out along the normal: no shadow acne
            gl_Position = viewProj * vec4(world, 1.0);
        }
        """;

    /// <summary>
    /// Puts the mode before the shared body as a GLSL constant, so that tests on it can be settled
    /// when the shader is compiled. Mode 80, for instance, is Textured + Shadowed (16 + 64):
    /// picture and shadow map are read, the other variations skipped. The body is a separate plain
    /// string because its braces would be taken for C# holes in this interpolated one.
    /// </summary>
    public static string Fragment(int mode) => $"""
        #version 330
        const int mode = {mode}, Silhouette = {Silhouette}, Grey = {Grey}, Unlit = {Unlit}, Bubble = {Bubble};
        const int Textured = {Textured}, Glossy = {Glossy}, Shadowed = {Shadowed};
        {fragment}
        """;

    /// <summary>
    /// The order of the returns ranks the modes: Silhouette beats Bubble, Bubble beats Unlit, and
    /// Grey touches only what reaches the end. Results are premultiplied by alpha. In lit() the
    /// weights of a row add up to (1 - f) + 1 + f = 2, so all nine give 4 and s * 0.25 stays within
    /// 0 and 1; f.x = 0.25 weighs the columns 0.75, 1 and 0.25. Places near or beyond the map's
    /// border count as lit, which keeps the 3x3 block inside it. Negative gloss means glow.
    /// </summary>
    const string fragment = """
        in vec3 world; in vec3 normal; in vec4 albedo; in vec3 sunPos; in vec2 uv; in float gloss; out vec4 result;
        uniform sampler2D shadowMap; uniform sampler2D picture; uniform float mapSize; uniform float shadowStrength;
        uniform vec3 eye; uniform vec3 sunDir; uniform vec3 sunColor; uniform vec4 haze; uniform float hazeHeight; uniform vec4 tone; uniform vec4 rimColor;
        float lit() {                                       // 3x3 texels weighted by the place inside the texel: a soft edge
            if ((mode & Shadowed) == 0) return 1.0;
            vec2 t = sunPos.xy * mapSize - 0.5, f = fract(t), b = (floor(t) + 0.5) / mapSize;
            if (t.x < 2.0 || t.y < 2.0 || t.x > mapSize - 3.0 || t.y > mapSize - 3.0) return 1.0;
            vec3 wx = vec3(1.0 - f.x, 1.0, f.x), wy = vec3(1.0 - f.y, 1.0, f.y); float s = 0.0;
            for (int y = 0; y < 3; y++)
                for (int x = 0; x < 3; x++) {
                    vec2 kept = texture(shadowMap, b + vec2(x - 1, y - 1) / mapSize).rg;
                    s += wx[x] * wy[y] * step(sunPos.z - 0.0008, dot(kept, vec2(1.0, 1.0 / 255.0)));
                }
            return mix(1.0, s * 0.25, shadowStrength);
        }
        void main() {
            vec4 color = albedo * tone;
            if ((mode & Textured) != 0) { vec4 t = texture(picture, uv); color *= vec4(t.rgb * t.rgb, t.a); }
            if ((mode & Silhouette) != 0) { result = vec4(0.10, 0.09, 0.20, 1.0); return; }
            vec3 n = normalize(normal), v = normalize(eye - world), base = color.rgb;
            if ((mode & Bubble) != 0) {                     // nearly clear in the middle, bright at the rim
                float edge = 1.0 - abs(dot(n, v)), rim = pow(edge, 1.7), spot = dot(n, normalize(sunDir - v * 0.4));
                float shine = smoothstep(0.978, 0.986, spot) * 0.6 + smoothstep(0.90, 0.95, dot(n, normalize(v - sunDir * 0.6))) * 0.12;
                float alpha = clamp(0.10 + rim * 0.95 + shine, 0.0, 1.0) * color.a;
                result = vec4((mix(rimColor.rgb, vec3(1.0), rim * 0.7) + shine) * alpha, alpha); return;
            }
            if ((mode & Unlit) != 0) { result = vec4(sqrt(base) * color.a, color.a); return; }
            float shine = 0.0, glow = 0.0;
            if ((mode & Glossy) != 0) { shine = max(gloss, 0.0); glow = max(-gloss, 0.0); }
            float key = mix(smoothstep(-0.10, 0.40, dot(n, sunDir)), 1.0, glow);      // two soft tones instead of a long gradient
            vec3 sky = mix(vec3(0.74, 0.62, 0.68), vec3(0.66, 0.74, 1.00), n.y * 0.5 + 0.5);
            vec3 dark = mix(base * mix(vec3(1.0), base / (max(base.r, max(base.g, base.b)) + 0.001), 0.35) * sky, base, glow);
            float r = 1.0 - max(dot(n, v), 0.0), spec = smoothstep(0.90, 0.99, dot(n, normalize(sunDir + v))) * shine * 0.35;
            vec3 rim = (0.08 + base * 0.5) * r * r * r * (0.35 + 0.65 * max(n.y, 0.0)) * vec3(0.75, 0.90, 1.10);
            vec3 c = mix(dark, mix(dark, base * vec3(1.22, 1.13, 0.98) * sunColor, key) + spec * key, lit()) + rim;
            c = sqrt(mix(c, haze.rgb * haze.rgb, clamp((hazeHeight - world.y) * haze.a, 0.0, 0.85)));
            if ((mode & Grey) != 0) c = vec3(dot(c, vec3(0.30, 0.55, 0.15))) * 0.9 + 0.06;
            result = vec4(c * color.a, color.a);
        }
        """;

    /// <summary>
    /// Places each vertex by the same three rows of nodes as Vertex does; change both together, or
    /// shadows part from their objects. Slot 5 uses nodes 15 to 17, and 96 rows give slots 0 to 31.
    /// The viewProj here has to match the sunProj of Vertex, and be a parallel projection, since
    /// Vertex does not divide by w.
    /// </summary>
    public const string ShadowVertex = """
        #version 330
        in vec3 vertexPosition; in vec4 vertexTangent;
        uniform mat4 viewProj; uniform vec4 nodes[96];
        void main() {
            int k = int(vertexTangent.z) * 3; vec4 p = vec4(vertexPosition, 1.0);
            gl_Position = viewProj * vec4(dot(nodes[k], p), dot(nodes[k + 1], p), dot(nodes[k + 2], p), 1.0);
        }
        """;

    /// <summary>
    /// Takes x and y straight as screen positions from -1 to 1, without a camera matrix, and puts
    /// the sky at depth 1.0, the far end, behind the scene. Height becomes 0 at the bottom and 1 at
    /// the top.
    /// </summary>
    public const string SkyVertex = """
        #version 330
        in vec3 vertexPosition; out float height;
        void main() { height = vertexPosition.y * 0.5 + 0.5; gl_Position = vec4(vertexPosition.xy, 1.0, 1.0); }
        """;

    /// <summary>
    /// Blends the two colours as given, without the scene's squaring and root: height 0.25 gives
    /// three quarters lower, one quarter upper.
    /// </summary>
    public const string SkyFragment = """
        #version 330
        in float height; out vec4 result; uniform vec4 upper, lower;
        void main() { result = mix(lower, upper, height); }
        """;

    /// <summary>Blends along edges that the eye would see as stairs: for machines that cannot draw the scene larger.</summary>
    public const string Soften = """
        #version 330
        in vec2 fragTexCoord; out vec4 result; uniform sampler2D texture0; uniform vec2 pixel;
        float light(vec2 at) { return dot(textureLod(texture0, at, 0.0).rgb, vec3(0.3, 0.59, 0.11)); }
        void main() {
            vec2 uv = fragTexCoord; vec3 middle = textureLod(texture0, uv, 0.0).rgb; float m = dot(middle, vec3(0.3, 0.59, 0.11));
            float a = light(uv + vec2(-0.5, -0.5) * pixel), b = light(uv + vec2(0.5, -0.5) * pixel);
            float c = light(uv + vec2(-0.5, 0.5) * pixel), d = light(uv + vec2(0.5, 0.5) * pixel);
            float low = min(m, min(min(a, b), min(c, d))), high = max(m, max(max(a, b), max(c, d)));
            if (high - low < max(0.04, high * 0.1)) { result = vec4(middle, 1.0); return; }
            vec2 way = vec2(c + d - a - b, a + c - b - d);                            // along the edge
            way = clamp(way / (min(abs(way.x), abs(way.y)) + max((a + b + c + d) * 0.03, 0.008)), -6.0, 6.0) * pixel;
            vec3 near = 0.5 * (textureLod(texture0, uv - way / 6.0, 0.0).rgb + textureLod(texture0, uv + way / 6.0, 0.0).rgb);
            vec3 wide = near * 0.5 + 0.25 * (textureLod(texture0, uv - way / 2.0, 0.0).rgb + textureLod(texture0, uv + way / 2.0, 0.0).rgb);
            float w = dot(wide, vec3(0.3, 0.59, 0.11));
            result = vec4(w < low || w > high ? near : wide, 1.0);
        }
        """;

    /// <summary>
    /// Splits depth over two channels for finer steps than one of 8 bits could hold: red takes the
    /// whole 255ths, green the remainder. Depth 0.5 becomes 127.5, so red is 127 / 255 and green
    /// 0.5, and lit() regains it as red + green / 255.
    /// </summary>
    public const string ShadowFragment = """
        #version 330
        out vec4 result;
        void main() {
            float z = gl_FragCoord.z * 255.0;
            result = vec4(floor(z) / 255.0, fract(z), 0.0, 1.0);
        }
        """;
}
