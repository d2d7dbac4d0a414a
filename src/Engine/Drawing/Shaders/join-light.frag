// Puts sun and shade together once the light mask tells where the sun shines, and lays haze over what is far away.
#include "frame.glsl"
#include "depths.glsl"
#include "haze.glsl"

in vec2 spot;
out vec4 result;

uniform sampler2D source;                   // light in the shade; how much haze it takes
uniform sampler2D second;                   // light that the sun adds
uniform sampler2D lightMask;

void main()
{
    ivec2 here = ivec2(gl_FragCoord.xy);
    vec4 shade = texelFetch(source, here, 0);
    vec4 sun = texelFetch(second, here, 0); // 1 behind it where shadows do not fall
    vec2 mask = max(texture(lightMask, spot).rg, sun.a);
    vec3 light = shade.rgb * mask.r + sun.rgb * mask.g * (0.65 + 0.35 * mask.r);
    result = vec4(withHaze(light, (metresOf(texelFetch(depths, here, 0).r) - fog.x) * fog.y, fog.z * shade.a), 1.0);
}
