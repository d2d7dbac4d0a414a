#include "frame.glsl"
#include "sky.glsl"
#include "lamps.glsl"
#include "wet.glsl"
#include "haze.glsl"
#ifdef FADING
#include "fading.glsl"
#endif

in vec3 worldPlace;
in vec3 worldNormal;
in vec4 albedo;
in vec4 material;
in vec2 spotInTexture;
in float opacity;

layout(location = 0) out vec4 result;
#ifdef SPLIT
layout(location = 1) out vec4 inSun;        // laid over the rest where the light mask lets the sun through
#endif

uniform vec4 tintColor;                     // linear; alpha
uniform sampler2D mainTexture;
uniform float cutoff;
uniform vec2 polish;                        // metallic, glossiness
uniform vec4 gridColor;                     // linear; strength
uniform vec4 grassColor;
uniform float gridWidth;
uniform float snow;
uniform vec4 previewColor;
uniform float lensFade;                     // metres
uniform vec4 ring;                          // place in x and z, inner and outer radius

const float CLOUD = 0.95;                   // only clouds let this much light through

#ifdef MASKED
#include "depths.glsl"
uniform sampler2D lightMask;

// Occlusion and sun of this pixel. A fragment behind the one that the mask was made for takes the neighbour that fits best,
// or the rims of figures would light up.
vec2 maskHere()
{
    vec2 spot = gl_FragCoord.xy * pixel.xy;
    vec2 mask = texture(lightMask, spot).rg;
#ifdef SAMPLES
    float own = metresOf(gl_FragCoord.z);
    if (own - metresOf(textureLod(depths, spot, 0.0).r) < 0.10 + own * 0.01) return mask;

    float best = 1e9;
    for (int i = 0; i < 4; i++)
    {
        vec2 beside = spot + vec2((i & 1) * 2 - 1, (i >> 1) * 2 - 1) * pixel.xy * 1.5;
        float gap = abs(metresOf(textureLod(depths, beside, 0.0).r) - own);
        if (gap < best)
        {
            best = gap;
            mask = texture(lightMask, beside).rg;
        }
    }
#endif
    return mask;
}
#endif

vec3 withGrid(vec3 color, vec3 normal)
{
    if (normal.y < 0.9 || worldPlace.y < -0.4) return color;   // not on walls, nor on the sea bed

    vec2 toLine = abs(fract(worldPlace.xz + 0.5) - 0.5);   // cells reach half a metre to each side of whole numbers
    vec2 blur = fwidth(worldPlace.xz) * 1.2;
    vec2 line = smoothstep(0.5 - 0.018 - gridWidth - blur, vec2(0.5 - 0.018 - gridWidth), toLine);
    return color + gridColor.rgb * max(line.x, line.y) * gridColor.a * 0.22;
}

// The light that grading turns back into this colour.
vec3 beforeGrading(vec3 color)
{
    return -log(1.0 - min(color, 1.0) * 0.985) / (1.25 * emission.w);
}

#ifdef PUDDLES
uniform sampler2D mirror;

// The water's mirror, which lies a little deeper than the ground. What is mirrored stands somewhat beyond the puddle.
vec3 mirroredAbove(vec3 sky, float ring)
{
    vec3 there = eyeAndTime.xyz + (worldPlace - eyeAndTime.xyz) * 1.3;
    there.y -= 2.0 * (worldPlace.y - fog.w);
    vec4 clip = worldToClip * vec4(there, 1.0);
    vec2 at = clip.xy / clip.w * 0.5 + 0.5 + vec2(0.0, 0.012) * ring;
    vec2 beside = pixel.xy * 2.0;
    vec4 seen = (texture(mirror, at + beside) + texture(mirror, at - beside) + texture(mirror, at + vec2(beside.x, -beside.y))
        + texture(mirror, at + vec2(-beside.x, beside.y))) * 0.25;

    // Higher up it lies too far from the ground, and beyond its edge there is nothing.
    float fits = (1.0 - smoothstep(0.4, 1.0, worldPlace.y)) * smoothstep(0.0, 0.08, min(at.y, 1.0 - at.y));
    return mix(sky, seen.rgb / max(seen.a, 0.001), clamp(seen.a, 0.0, 1.0) * fits);
}
#endif

void main()
{
#ifdef FADING
    fade(opacity);
#endif
#ifdef MIRRORED
    if (material.w > CLOUD) discard;        // water waves too much to mirror what is that far away
#endif
    vec3 normal = normalize(worldNormal);
    vec3 color = max(albedo.rgb, 0.0) * tintColor.rgb;
    float alpha = opacity * tintColor.a;

#ifdef LENSFADE
    alpha *= smoothstep(0.4, 1.0, distance(worldPlace, eyeAndTime.xyz) / lensFade);
#endif
#ifdef TEXTURED
#ifdef UNLIT
    vec4 painted = texture(mainTexture, spotInTexture, -1.0);   // the larger mipmap keeps lettering sharp
#else
    vec4 painted = texture(mainTexture, spotInTexture);
#endif
    color *= pow(painted.rgb, vec3(2.2));
    alpha *= painted.a;
#endif
#ifdef CUTOUT
    if (alpha < cutoff) discard;
#endif
#ifdef RING
    float fromMiddle = distance(worldPlace.xz, ring.xy);
    if (fromMiddle < ring.z || fromMiddle > ring.w) discard;
#endif
#ifdef UNLIT
    result = vec4(beforeGrading(color), 1.0);
#ifdef SPLIT
    result.a = 0.0;                         // no haze
    inSun = vec4(0.0, 0.0, 0.0, 1.0);
#elif defined(BLENDED)
    result.a = alpha;
#endif
    return;
#endif
#ifdef GRID
    bool isLawn = color.g > 1.3 * color.r && color.g > 1.8 * color.b;
    if (normal.y > 0.9 && isLawn) color = mix(color, grassColor.rgb, grassColor.a);
#endif
#ifdef SNOW
    float lying = snow * smoothstep(0.35, 0.8, normal.y + 0.25 * snow);
    color = mix(color, vec3(0.86, 0.90, 0.96), clamp(lying, 0.0, 1.0));
#endif

    float baked = clamp(albedo.a, 0.0, 1.0);
    float gloss = clamp(material.x, 0.0, 1.0);
#if defined(WET) && !defined(SKINNED)
    float wetness = wetnessOf(color, normal, material.w);
    color *= 1.0 - 0.5 * wetness;
    // Sand lies lower than paving. It gets as dark, but only a dull sheen.
    float smoothness = smoothstep(0.0, 0.03, worldPlace.y);
    gloss = max(gloss, mix(0.2, 0.7, smoothness) * wetness);
#endif
    float translucency = clamp(material.w, 0.0, 1.0);
    vec3 toEye = normalize(eyeAndTime.xyz - worldPlace);
    float facingSun = dot(normal, sunDirection.xyz);
    float wrap = 0.12 + 0.45 * translucency;
    float diffuse = clamp((facingSun + wrap) / (1.0 + wrap), 0.0, 1.0);

    float occlusion = baked;
    float sun = 1.0;
#if defined(MASKED) && defined(SPLIT)
    sun = 0.0;                              // the mask comes later
#elif defined(MASKED)
    vec2 mask = maskHere();
    occlusion *= mask.r;
    sun = mask.g;
#endif

#ifdef RICH
    vec3 sunRim = pow(vec3(sun * 0.999 + 0.001), vec3(0.88, 1.0, 1.12));
    vec3 softened = pow(vec3(occlusion), vec3(0.86, 1.0, 1.06));
#else
    vec3 sunRim = vec3(sun);
    vec3 softened = vec3(occlusion);
#endif
    float up = normal.y * 0.5 + 0.5;
    vec3 ambient = mix(groundLight.rgb, skyLight.rgb, up) + sideLight.rgb * (1.0 - abs(normal.y));
#if defined(SPLIT) || defined(JOINED)
    vec3 lit = color * ambient * softened;
    vec3 fromSun = color * sunLight.rgb * diffuse;
#else
    vec3 lit = color * (sunLight.rgb * sunRim * diffuse * mix(1.0, occlusion, 0.35) + ambient * softened);
#endif

    float fresnel = 1.0 - max(dot(normal, toEye), 0.0);
#ifdef RICH
    lit += mix(color, vec3(1.0), 0.25) * rim.rgb * fresnel * fresnel * fresnel * (0.25 + 0.75 * up) * occlusion * (0.45 + 0.55 * sun);

    if (translucency > 0.0)
    {
        float through = pow(max(dot(-toEye, sunDirection.xyz), 0.0), 2.0) * translucency;
        lit += color * color * sunLight.rgb * through * 0.9 * (0.3 + 0.7 * sun);
    }

#ifdef POLISHED
    gloss = max(gloss, polish.y);
    lit *= 1.0 - 0.7 * polish.x;
#endif
    if (gloss > 0.01)
    {
        float power = exp2(2.0 + gloss * 8.0);
        float highlight = pow(max(dot(normal, normalize(toEye + sunDirection.xyz)), 0.0), power);
        lit += sunLight.rgb * sun * max(facingSun, 0.0) * highlight * (power + 8.0) * 0.002 * (0.4 + gloss);

        vec3 reflected = reflect(-toEye, normal);
        float mirror = gloss * (0.03 + 0.5 * gloss * fresnel * fresnel * fresnel * fresnel);
        vec3 seen = skyIn(reflected) * smoothstep(-0.2, 0.4, reflected.y) * occlusion;
        lit += seen * mirror;
#ifdef POLISHED
        lit += seen * color * polish.x * (0.3 + 0.7 * gloss);
#endif
    }
#endif
#if defined(WET) && defined(RICH) && !defined(SKINNED)
    // Puddles mirror the sky and what stands beyond them; between them the ground shines a little.
    float waves = sin(worldPlace.x * 1.3 + sin(worldPlace.z * 0.9) * 1.4) * sin(worldPlace.z * 1.1 + worldPlace.x * 0.4);
    float puddle = smoothstep(0.0, 0.35, waves) * smoothness;
    vec3 seen = skyIn(reflect(-toEye, normal)) * occlusion;
    float sheen = wetness * mix(0.15 + 0.5 * fresnel * fresnel, 0.35 + 0.5 * fresnel, puddle) * mix(0.35, 1.0, smoothness);
#ifdef PUDDLES
    vec3 way = worldPlace - eyeAndTime.xyz;
    vec3 mirrored = mirroredAbove(seen, ringsAt(worldPlace.xz * 2.3, eyeAndTime.w) * puddle / (1.0 + 0.01 * dot(way, way)));
    seen = mix(seen, mirrored, smoothness);
#endif
    lit = mix(lit, seen, sheen);
#ifdef LAMPS
    lit += lampsMirrored(worldPlace, toEye) * wetness * (0.5 + 0.8 * puddle);
#endif
#endif
#ifdef LAMPS
    // Calmer colours, since leaves in warm light would turn neon green. Paving, walls and faces may glow.
    vec3 calm = mix(color, vec3(dot(color, vec3(0.3, 0.6, 0.1))), 0.4);
    float warmth = mix(1.4, 1.0, smoothstep(-0.02, 0.08, color.g - color.r));
    lit += calm * lampsAt(worldPlace, normal) * warmth * mix(1.0, occlusion, 0.6);
#endif
    float glowing = material.y;
#ifdef BLENDED
    glowing *= alpha;                       // brighter than white, it would outlast the rest of a thing that fades
#endif
    lit += glowOf(color, glowing);
#ifdef GRID
    lit = withGrid(lit, normal);
#endif

    bool isCloud = translucency > CLOUD;
    float hazeShare = isCloud ? 0.4 : 1.0;
    if (isCloud) lit *= 1.22;
#if defined(SPLIT)
    result = vec4(lit, hazeShare);
    inSun = vec4(fromSun, sun);
    return;
#elif defined(JOINED)
    result = vec4(withHaze(lit + fromSun, hazeBefore(worldPlace), fog.z * hazeShare), 1.0);
    return;
#endif
    lit = withFog(lit, worldPlace, hazeShare);

    result = vec4(lit, 1.0);
#ifdef MIRRORED
    if (worldPlace.y < 0.05) result = -result;      // puddles lie higher and do not see it, least of all the boards below them
#endif
#ifdef BLENDED
    result.a = alpha;
#endif
#ifdef PREMULTIPLIED
    result.rgb *= alpha;
#endif
#ifdef PREVIEW
    result = vec4(mix(lit, previewColor.rgb * (0.35 + 0.65 * diffuse), previewColor.a), 0.78 + 0.2 * fresnel);
#endif
}
