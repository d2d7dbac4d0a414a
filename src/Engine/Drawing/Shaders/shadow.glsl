uniform sampler2DShadow shadowMap;

// Sunlight at a place with nine taps around it: 1 in the sun, 0 in the shadow.
float sunAt(vec3 place, vec3 normal, float facing)
{
    vec3 lifted = place + normal * shadowScale.y * (1.0 - 0.6 * max(facing, 0.0));
    vec3 spot = (worldToShadow * vec4(lifted, 1.0)).xyz * 0.5 + 0.5;
    if (any(lessThan(spot, vec3(0.0))) || any(greaterThan(spot, vec3(1.0)))) return 1.0;

    float sun = 0.0;
    for (int y = -1; y <= 1; y++)
        for (int x = -1; x <= 1; x++)
            sun += texture(shadowMap, vec3(spot.xy + vec2(x, y) * shadowScale.x * 1.35, spot.z)) * float((2 - abs(x)) * (2 - abs(y)));

    float rim = min(min(spot.x, 1.0 - spot.x), min(spot.y, 1.0 - spot.y));
    return mix(1.0, sun / 16.0, smoothstep(0.0, 0.06, rim));
}
