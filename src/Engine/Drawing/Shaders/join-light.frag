// Puts sun and shade together once the light mask tells where the sun shines, and lays haze over what is far away.
#include "frame.glsl"

in vec2 spot;
out vec4 result;

uniform sampler2D source;                   // light in the shade; how much haze it takes
uniform sampler2D second;                   // light that the sun adds
uniform sampler2D depths;
uniform sampler2D lightMask;

void main()
{
    vec4 shade = texture(source, spot);
    vec4 sun = texture(second, spot);       // 1 behind it where shadows do not fall
#ifdef MASKED
    vec2 mask = max(texture(lightMask, spot).rg, sun.a);
    vec3 light = shade.rgb * mask.r + sun.rgb * mask.g * (0.65 + 0.35 * mask.r);
#else
    vec3 light = shade.rgb + sun.rgb;
#endif
    // Nearly the curve of the finer haze, without its power.
    float distance = max(metresOf(textureLod(depths, spot, 0.0).r) - fog.x, 0.0) * fog.y;
    float thickness = 1.0 - exp(-distance * (0.6 + 0.4 * distance));
    result = vec4(mix(light, horizon.rgb, thickness * fog.z * shade.a), 1.0);
}
