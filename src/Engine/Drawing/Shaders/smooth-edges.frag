// Blurs along the direction of hard edges, which hides their steps.
in vec2 spot;
out vec4 result;

uniform sampler2D source;
#ifdef COVERED
uniform sampler2D second;                   // the interface over it
#endif
uniform vec2 texel;

float brightness(vec3 color)
{
    return dot(color, vec3(0.299, 0.587, 0.114));
}

float brightnessAt(ivec2 pixel)
{
    return brightness(texelFetch(source, clamp(pixel, ivec2(0), textureSize(source, 0) - 1), 0).rgb);
}

void main()
{
    ivec2 here = ivec2(gl_FragCoord.xy);
    vec3 own = texelFetch(source, here, 0).rgb;
    float middle = brightness(own);
    float belowLeft = brightnessAt(here + ivec2(-1, -1));
    float belowRight = brightnessAt(here + ivec2(1, -1));
    float aboveLeft = brightnessAt(here + ivec2(-1, 1));
    float aboveRight = brightnessAt(here + ivec2(1, 1));

    float darkest = min(middle, min(min(belowLeft, belowRight), min(aboveLeft, aboveRight)));
    float lightest = max(middle, max(max(belowLeft, belowRight), max(aboveLeft, aboveRight)));
    bool isEdge = lightest - darkest >= max(0.04, lightest * 0.10);
#ifdef SOFTWARE
    int taps = isEdge ? 4 : 0;
#else
    if (!isEdge)
    {
        result = vec4(own, 1.0);
        return;
    }
#endif

    vec2 along = vec2(aboveLeft + aboveRight - belowLeft - belowRight, belowLeft + aboveLeft - belowRight - aboveRight);
    float least = max((belowLeft + belowRight + aboveLeft + aboveRight) * 0.03, 0.008);
    along = clamp(along / (min(abs(along.x), abs(along.y)) + least), -8.0, 8.0) * texel;

#ifdef SOFTWARE
    // Only a loop ends early where no pixel of a group has an edge; what stands behind an "if" or a "return" is always worked out.
    vec3 narrow = vec3(0.0), wide = vec3(0.0);
    for (int i = 0; i < taps; i++)
    {
        float away = (i & 1) == 0 ? -1.0 : 1.0;
        vec3 color = textureLod(source, spot + along * away / (i < 2 ? 6.0 : 2.0), 0.0).rgb;
        narrow += i < 2 ? color * 0.5 : vec3(0.0);
        wide += color * 0.25;
    }
#else
    vec3 narrow = 0.5 * (texture(source, spot - along / 6.0).rgb + texture(source, spot + along / 6.0).rgb);
    vec3 wide = narrow * 0.5 + 0.25 * (texture(source, spot - along * 0.5).rgb + texture(source, spot + along * 0.5).rgb);
#endif
    float blurred = brightness(wide);
    vec3 smoothed = blurred < darkest || blurred > lightest ? narrow : wide;
    result = vec4(isEdge ? smoothed : own, 1.0);
#ifdef COVERED
    vec4 cover = texelFetch(second, here, 0);
    result.rgb = result.rgb * (1.0 - cover.a) + cover.rgb;
#endif
}
