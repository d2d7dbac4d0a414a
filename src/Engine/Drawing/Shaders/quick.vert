// Light worked out for each point instead of each pixel: for painted things on machines that draw with the processor.
#include "frame.glsl"
#include "point.glsl"
#include "lamps.glsl"
#include "wet.glsl"
#include "haze.glsl"

uniform vec4 tintColor;

#ifdef JOINED
out vec3 lit;                               // with its haze: each further output would cost time for every triangle
#else
out vec3 inSun;                             // what the sun adds where it shines
out vec4 inShade;                           // and how much haze it takes
#endif
#ifdef FADING
out float opacity;
#endif

const float CLOUD = 0.95;

void main()
{
    vec3 place = placeInWorld();
    vec3 normal = normalInWorld();
    vec3 albedo = toLinear(color.rgb) * tint.rgb * tintColor.rgb;
#if defined(WET) && !defined(SKINNED)
    float wetness = wetnessOf(albedo, normal, surface.w);
    albedo *= 1.0 - 0.45 * wetness;
#endif
    float translucency = surface.w;
    float wrap = 0.12 + 0.45 * translucency;
    float diffuse = clamp((dot(normal, sunDirection.xyz) + wrap) / (1.0 + wrap), 0.0, 1.0);
    vec3 ambient = mix(groundLight.rgb, skyLight.rgb, normal.y * 0.5 + 0.5) + sideLight.rgb * (1.0 - abs(normal.y));

    bool isCloud = translucency > CLOUD;
    albedo *= isCloud ? 1.22 : 1.0;
#ifdef LAMPS
    ambient += lampsAt(place, normal);
#endif
    vec3 light = albedo * ambient * color.a + glowOf(albedo, surface.y);
#if defined(WET) && !defined(SKINNED)
    // Wet ground shines in the colour of the sky where one looks along it.
    float along = 1.0 - max(dot(normal, normalize(eyeAndTime.xyz - place)), 0.0);
    light = mix(light, horizon.rgb, wetness * along * along * 0.5);
#endif
    vec3 fromSun = albedo * sunLight.rgb * diffuse;
    float hazeShare = isCloud ? 0.4 : 1.0;
#ifdef JOINED
    lit = withHaze(light + fromSun, hazeBefore(place), hazeShare * fog.z);
#else
    inSun = fromSun;
    inShade = vec4(light, hazeShare);
#endif
#ifdef FADING
    opacity = tint.a;
#endif
    show(place);
}
