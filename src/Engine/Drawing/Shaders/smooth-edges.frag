// Blurs along the direction of hard edges, which hides their steps.
in vec2 spot;
out vec4 result;

uniform sampler2D source;
uniform vec2 texel;

float brightness(vec3 color)
{
    return dot(color, vec3(0.299, 0.587, 0.114));
}

void main()
{
    vec3 own = texture(source, spot).rgb;
    float middle = brightness(own);
    float belowLeft = brightness(textureOffset(source, spot, ivec2(-1, -1)).rgb);
    float belowRight = brightness(textureOffset(source, spot, ivec2(1, -1)).rgb);
    float aboveLeft = brightness(textureOffset(source, spot, ivec2(-1, 1)).rgb);
    float aboveRight = brightness(textureOffset(source, spot, ivec2(1, 1)).rgb);

    float darkest = min(middle, min(min(belowLeft, belowRight), min(aboveLeft, aboveRight)));
    float lightest = max(middle, max(max(belowLeft, belowRight), max(aboveLeft, aboveRight)));
    if (lightest - darkest < max(0.04, lightest * 0.10))
    {
        result = vec4(own, 1.0);
        return;
    }

    vec2 along = vec2(aboveLeft + aboveRight - belowLeft - belowRight, belowLeft + aboveLeft - belowRight - aboveRight);
    float least = max((belowLeft + belowRight + aboveLeft + aboveRight) * 0.03, 0.008);
    along = clamp(along / (min(abs(along.x), abs(along.y)) + least), -8.0, 8.0) * texel;

    vec3 narrow = 0.5 * (texture(source, spot - along / 6.0).rgb + texture(source, spot + along / 6.0).rgb);
    vec3 wide = narrow * 0.5 + 0.25 * (texture(source, spot - along * 0.5).rgb + texture(source, spot + along * 0.5).rgb);
    float blurred = brightness(wide);
    result = vec4(blurred < darkest || blurred > lightest ? narrow : wide, 1.0);
}
