// Drops fall into the cells of a grid, each at its own time, and every one sends out a ring. Its height, from -1 to 1.
float ringsAt(vec2 at, float time)
{
    vec2 cell = floor(at);
    float random = fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453);
    float age = fract(time * 0.9 + random);
    vec2 middle = vec2(0.5) + 0.22 * vec2(cos(random * 40.0), sin(random * 40.0));
    float fromRing = distance(fract(at), middle) - age * 0.27;
    return sin(clamp(fromRing * 60.0, -3.14159, 3.14159)) * (1.0 - age);
}

// How much of the rain stays on a surface: on flat ground and roofs, while lawns and leaves drink it.
float wetnessOf(vec3 color, vec3 normal, float translucency)
{
    float green = color.g - max(color.r, color.b);
    float drinks = max(smoothstep(0.0, 0.06, green), smoothstep(0.05, 0.3, translucency));
    return skyLight.w * smoothstep(0.5, 0.95, normal.y) * (1.0 - drinks);
}
