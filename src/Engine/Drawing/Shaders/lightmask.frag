// Occlusion and sunlight of every pixel, worked out from the depth picture alone.
#include "frame.glsl"
#include "depths.glsl"

in vec2 spot;
out vec2 result;

uniform sampler2DShadow shadowMap;
uniform sampler2D shadowDepths;
uniform vec2 texel;                         // from one pixel of this mask to the next

#ifdef COARSE
const int OCCLUSION_TAPS = 8;
const int SHADOW_TAPS = 8;
const int CASTER_TAPS = 6;
#else
const int OCCLUSION_TAPS = 12;
const int SHADOW_TAPS = 16;
const int CASTER_TAPS = 12;
#endif

const float STEEPEST = 8.0;                 // metres of depth a metre; the sun at dusk stands this low above the ground
const float GOLDEN_ANGLE = 2.399963;
const float OCCLUSION_RADIUS = 0.6;
const float OCCLUSION_STRENGTH = 1.05;

// A number that differs within each block of 4 x 4 pixels, so that smoothing can put the taps of a block together.
float turnOfPixel()
{
    ivec2 cell = ivec2(gl_FragCoord.xy) & 3;
    return float((cell.x * 4 + cell.y * 7 + ((cell.x ^ cell.y) & 1) * 2) & 15) / 16.0;
}

float occlusionAt(vec3 place, vec3 normal, float turn)
{
    if (place.z > 90.0) return 1.0;

    float radius = OCCLUSION_RADIUS * (1.0 + place.z * 0.02);
    vec2 reach = min(lens.xy * 0.5 * radius / place.z, vec2(0.14));
    float sum = 0.0;
    for (int i = 0; i < OCCLUSION_TAPS; i++)
    {
        float angle = (float(i) + turn) * GOLDEN_ANGLE + turn * 6.283;
        float away = sqrt((float(i) + 0.35 + turn * 0.6) / float(OCCLUSION_TAPS));
        vec3 way = placeAt(spot + vec2(cos(angle), sin(angle)) * away * reach) - place;
        float square = dot(way, way);
        float rising = max(dot(way, normal) - 0.003 * place.z, 0.0) / (sqrt(square) + 0.02);
        sum += rising * max(0.0, 1.0 - square / (radius * radius));
    }
    return clamp(1.0 - OCCLUSION_STRENGTH * sum / float(OCCLUSION_TAPS) * 2.2, 0.0, 1.0);
}

vec2 spiral(int i, int count, mat2 turned)
{
    float angle = float(i) * GOLDEN_ANGLE;
    return turned * vec2(cos(angle), sin(angle)) * sqrt((float(i) + 0.5) / float(count));
}

// How fast the depth in the shadow map grows along a surface. Without it the ground around a place counts as casting a shadow there.
vec2 slopeOf(vec3 normal)
{
    float ratio = 1.0 / (shadowScale.z * shadowScale.w);
    vec3 turned = mat3(worldToShadow) * normal * vec3(ratio, ratio, 1.0);
    vec2 slope = turned.xy / max(-turned.z, 0.001);
    return slope * min(1.0, STEEPEST / max(length(slope), 0.001)) * ratio;
}

// The gap to what casts the shadow makes its edge soft.
float sunAt(vec3 place, vec3 normal, float turn)
{
    normal = mat3(eyeToWorld) * normal;
    vec2 slope = slopeOf(normal);
    vec3 world = (eyeToWorld * vec4(place, 1.0)).xyz + normal * shadowScale.y;
    vec3 at = (worldToShadow * vec4(world, 1.0)).xyz * 0.5 + 0.5;
    if (any(lessThan(at, vec3(0.0))) || any(greaterThan(at, vec3(1.0)))) return 1.0;

    float c = cos(turn * 6.283), s = sin(turn * 6.283);
    mat2 turned = mat2(c, s, -s, c);

    float casters = 0.0, gapSum = 0.0;
    for (int i = 0; i < CASTER_TAPS; i++)
    {
        vec2 away = spiral(i, CASTER_TAPS, turned) * penumbra.w * shadowScale.z;
        float above = at.z + dot(away, slope) - textureLod(shadowDepths, at.xy + away, 0.0).r;
        if (above > 0.0003)
        {
            gapSum += above;
            casters += 1.0;
        }
    }
    float gap = casters > 0.0 ? gapSum / casters * shadowScale.w : 0.0;
    float radius = clamp(gap * penumbra.x, penumbra.y, penumbra.z) * shadowScale.z;
    radius = max(radius, shadowScale.x * 0.8);

    float sun = 0.0;
    for (int i = 0; i < SHADOW_TAPS; i++)
    {
        vec2 away = spiral(i, SHADOW_TAPS, turned) * radius;
        sun += texture(shadowMap, vec3(at.xy + away, at.z + dot(away, slope)));
    }

    float rimDistance = min(min(at.x, 1.0 - at.x), min(at.y, 1.0 - at.y));
    return mix(1.0, sun / float(SHADOW_TAPS), smoothstep(0.0, 0.05, rimDistance));
}

void main()
{
    if (textureLod(depths, spot, 0.0).r > 0.9999999)
    {
        result = vec2(1.0);
        return;
    }

    vec3 place = placeAt(spot);
    vec3 normal = normalAt(spot, texel, place);
    float turn = turnOfPixel();
    result = vec2(1.0, 1.0);
#ifdef MASKED
    result.r = occlusionAt(place, normal, turn);
#endif
#ifdef SHADOWS
    result.g = sunAt(place, normal, turn);
#endif
}
