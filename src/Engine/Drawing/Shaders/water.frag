#include "frame.glsl"
#include "handed.glsl"
#include "water-colors.glsl"
#include "sky.glsl"
#include "shadow.glsl"
#include "wet.glsl"

in vec3 worldPlace;
in float stillHeight;
out vec4 result;

uniform sampler2D shore;                    // metres to the waterline; 1 on the open sea, 0 in streams
uniform sampler2D mirror;
uniform float mirrorHeight;

vec2 slopeAt(vec2 at, float time)
{
    vec2 slope = vec2(0.8, 0.6) * cos(dot(at, vec2(0.8, 0.6)) * 1.7 + time * 1.1) * 0.5;
    slope += vec2(-0.5, 0.86) * cos(dot(at, vec2(-0.5, 0.86)) * 2.6 + time * 1.35 + sin(at.x * 0.7)) * 0.4;
    slope += vec2(0.95, -0.3) * cos(dot(at, vec2(0.95, -0.3)) * 4.3 - time * 1.6 + sin(at.y * 1.3) * 1.2) * 0.28;
    slope += vec2(0.2, 0.98) * cos(dot(at, vec2(0.2, 0.98)) * 6.7 + time * 2.1 + sin(at.x * 1.9) * 1.3) * 0.2;
    return slope;
}

vec3 bodyColor(vec2 at, float offshore, float time)
{
    vec3 color = mix(shallow, mid, smoothstep(0.1, 2.2, offshore));
    color = mix(color, deep, smoothstep(1.8, 9.0, offshore));
    float bands = sin(dot(at, vec2(0.35, 0.2)) + sin(at.x * 0.5 + time * 0.2) * 0.8 + sin(at.y * 0.37) * 0.9);
    return color * (1.0 + 0.05 * bands);
}

// A solid edge along the waterline, and on the open sea two broken lines that travel towards it.
float foamAt(vec2 at, float distance, float openSea, float time)
{
    float wobble = 0.10 * sin(at.x * 2.1 + sin(at.y * 1.7)) + 0.08 * sin(at.y * 2.7 + at.x * 0.8 + time * 0.5);
    float line = distance + wobble * 0.7;
    float edge = (0.05 + 0.025 * sin(time * 0.8 + at.x * 0.3 + at.y * 0.2)) * mix(0.7, 1.0, openSea);
    float amount = (1.0 - smoothstep(edge, edge + 0.04, line)) * mix(0.7, 1.0, openSea);

    for (int i = 0; i < 2; i++)
    {
        float phase = fract(time * 0.07 + float(i) * 0.5);
        float middleOfLine = mix(1.55, 0.12, phase);
        float width = mix(0.03, 0.085, phase) * smoothstep(0.0, 0.25, phase);
        float broken = smoothstep(-0.5, 0.3, sin(at.x * 1.3 + float(i) * 2.0 + sin(at.y * 1.1) * 1.5) + sin(at.y * 1.9 - float(i)) * 0.6);
        float travelling = (1.0 - smoothstep(width * 0.6, width, abs(line - middleOfLine))) * 0.75;
        amount = max(amount, travelling * broken * step(distance, 2.2) * openSea);
    }
    return amount;
}

#ifdef MIRRORED
vec4 mirroredAt(vec2 slope, float away)
{
    vec2 at = gl_FragCoord.xy * pixel.xy + slope * vec2(0.18, 0.30) * clamp(6.0 / away, 0.08, 1.0);
    vec2 beside = pixel.xy * 1.6;
    vec4 sum = abs(texture(mirror, at + beside)) + abs(texture(mirror, at - beside))
        + abs(texture(mirror, at + vec2(beside.x, -beside.y))) + abs(texture(mirror, at + vec2(-beside.x, beside.y)));
    sum *= 0.25;
    return vec4(sum.rgb / max(sum.a, 0.001), sum.a);
}
#endif

vec3 lampsOn(vec3 toEye, vec2 slope, float foamed)
{
    // The surface waves mostly along the line of sight, which draws each lamp as a long streak towards the eye.
    vec2 sight = normalize(toEye.xz);
    float along = (slope.x + slope.y) * 0.55, across = (slope.x - slope.y) * 0.07;
    vec3 streaked = normalize(vec3(sight.x * along - sight.y * across, 1.0, sight.y * along + sight.x * across));

    vec3 sum = vec3(0.0);
#ifdef RICH
    int count = int(lampLight[0].w);
#else
    const int count = 5;
#endif
    for (int i = 0; i < count; i++)
    {
        vec3 way = lampPlace[i].xyz - worldPlace;
        float square = dot(way, way);
        float streak = pow(max(dot(streaked, normalize(toEye + normalize(way))), 0.0), 900.0);
        sum += lampLight[i].rgb * min(streak, 0.6) * 0.42 / (1.0 + square * 0.012);

        float fade = max(1.0 - square * lampPlace[i].w, 0.0);
        sum += mix(mid, foam, foamed) * lampLight[i].rgb * fade * fade * 0.35 / (0.5 + square * 0.3);
    }
    return sum;
}

void main()
{
    vec2 at = worldPlace.xz;
    float time = eyeAndTime.w;
    vec2 shoreHere = texture(shore, (at - shoreArea.xy) * shoreArea.zw).rg;
    float distance = shoreHere.x, openSea = shoreHere.y, offshore = max(distance, 0.0) * mix(1.9, 1.0, openSea) + 0.3 * (1.0 - openSea);   // banks are steeper than beaches

    vec3 toEye = eyeAndTime.xyz - worldPlace;
    float away = length(toEye);
    toEye /= away;

    vec2 slope = slopeAt(at, time) * 0.06;
    float calm = 1.0 / (1.0 + away * 0.02);
    vec3 normal = normalize(vec3(-slope.x * calm, 1.0, -slope.y * calm));

#ifdef SHADOWS
    float sun = sunAt(worldPlace, vec3(0.0, 1.0, 0.0), 1.0);
#else
    float sun = 1.0;
#endif
    vec3 light = sunLight.rgb * max(dot(normal, sunDirection.xyz), 0.0) * mix(0.72, 1.0, sun) + skyLight.rgb * 0.9;
    vec3 color = bodyColor(at, offshore, time) * light;

    float facing = max(dot(normal, toEye), 0.0);
    float reflection = 0.02 + 0.85 * pow(1.0 - facing, 4.0);
    vec3 reflected = reflect(-toEye, normalize(vec3(normal.x * 0.6, 1.0, normal.z * 0.6)));
    vec3 seen = skyIn(normalize(vec3(reflected.x, max(reflected.y, 0.02), reflected.z)));
#ifdef MIRRORED
    if (abs(stillHeight - mirrorHeight) < 0.05)
    {
        vec4 mirrored = mirroredAt(slope, away);
        seen = mix(seen, mirrored.rgb, mirrored.a);
        reflection = max(reflection, 0.13 + 0.30 * mirrored.a * (1.0 - facing));
    }
#endif
    color = mix(color, seen, clamp(reflection, 0.0, 0.8));
#ifdef WET
    float rings = ringsAt(at * 1.3, time) + ringsAt(at * 1.7 + 0.37, time + 0.45);
    color += skyLight.rgb * rings * skyLight.w * 0.35 / (1.0 + away * away * 0.004);
#endif

    float foamed = foamAt(at, distance, openSea, time);
    color = mix(color, foam * light * 1.2, foamed * 0.95);

    vec2 fineSlope = slopeAt(at * 2.3 + 3.0, time * 1.4) * 0.16;
    // Near the eye the same glints would be large patches, so finer waves take over there.
    float near = 1.0 - smoothstep(5.0, 22.0, away);
    vec2 finest = slopeAt(at * 9.0 + 7.0, time * 2.2) * 0.16;
    vec2 glintSlope = mix(fineSlope, finest, near) * inversesqrt(near * near + (1.0 - near) * (1.0 - near));
    vec3 fineNormal = normalize(vec3(-glintSlope.x, 1.0, -glintSlope.y));
    float glint = pow(max(dot(fineNormal, normalize(toEye + sunDirection.xyz)), 0.0), 420.0);
    color += sunLight.rgb * sun * smoothstep(0.25, mix(0.6, 1.0, near), glint) * sparkle;
#ifdef LAMPS
    color += lampsOn(toEye, fineSlope, foamed);
#endif

    float alpha = mix(0.58, 0.97, smoothstep(0.0, 2.6, offshore));
    alpha = mix(alpha, 1.0, smoothstep(3.0, 8.0, distance));    // the sea bed ends a little farther out
    alpha = max(alpha, foamed * 0.95);
    alpha = mix(alpha, 1.0, clamp(reflection, 0.0, 1.0) * 0.6) * smoothstep(-0.35, -0.05, distance + 0.12);
    result = vec4(withFog(color, worldPlace, 1.0), alpha);
}
