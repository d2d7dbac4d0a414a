// How much of the rain stays on a surface: on flat ground and roofs, while lawns and leaves drink it.
float wetnessOf(vec3 color, vec3 normal)
{
    float green = color.g - max(color.r, color.b);
    return skyLight.w * smoothstep(0.5, 0.95, normal.y) * (1.0 - smoothstep(0.0, 0.06, green));
}
