vec3 skyIn(vec3 direction)
{
    float height = max(direction.y, 0.0);
    vec3 color = mix(horizon.rgb, middle.rgb, smoothstep(0.0, 0.17, height));
    color = mix(color, zenith.rgb, smoothstep(0.05, 0.50, height));

    vec3 flattened = vec3(direction.x, direction.y * 0.7, direction.z);
    vec3 sun = vec3(sunDirection.x, sunDirection.y * 0.7, sunDirection.z);
    float near = max(dot(flattened, sun), 0.0) * inversesqrt(dot(flattened, flattened) * dot(sun, sun));
    float near4 = near * near * near * near;
    float near16 = near4 * near4 * near4 * near4;
    return color + glow.rgb * (near4 * near * 0.45 + near16 * near16 * near4 * 0.5) * exp(-height * 2.0);
}

vec3 hazeIn(vec3 direction)
{
    return skyIn(normalize(vec3(direction.x, max(direction.y, 0.015), direction.z)));
}

// Mixes a colour into the sky behind it. A share below 1 keeps clouds visible from afar.
vec3 withFog(vec3 color, vec3 place, float share)
{
    vec3 way = place - eyeAndTime.xyz;
    float distance = length(way);
    float thickness = 1.0 - exp(-pow(max(distance - fog.x, 0.0) * fog.y, 1.35));
#ifdef RICH
    vec3 haze = hazeIn(way / distance);
#else
    vec3 haze = horizon.rgb;
#endif
    return mix(color, haze, thickness * fog.z * share);
}
