// A softened copy for a smaller target; with a threshold only what shines stays, for far blur only what is distant.
#include "frame.glsl"
#include "depths.glsl"

in vec2 spot;
out vec4 result;

uniform sampler2D source;
uniform vec2 texel;
uniform float threshold;
uniform vec3 farBlur;                       // where it begins, range, strength

vec4 sourceAt(vec2 at)
{
    vec4 color = texture(source, at);
#ifdef BLUR
    float metres = metresOf(textureLod(depths, at, 0.0).r);
    color = vec4(color.rgb, 1.0) * smoothstep(farBlur.x * 0.7, farBlur.x, metres);
#endif
    return color;
}

void main()
{
    vec4 color = sourceAt(spot) * 4.0;
    color += sourceAt(spot + texel) + sourceAt(spot - texel);
    color += sourceAt(spot + vec2(-texel.x, texel.y)) + sourceAt(spot + vec2(texel.x, -texel.y));
    color *= 0.125;
#ifdef THRESHOLD
    float brightest = max(color.r, max(color.g, color.b));
    color.rgb = min(color.rgb * smoothstep(threshold * 0.6, threshold * 1.6, brightest), vec3(6.0));
#endif
    result = color;
}
