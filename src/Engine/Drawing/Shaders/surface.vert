#include "frame.glsl"
#include "point.glsl"

out vec3 worldPlace;
out vec3 worldNormal;
out vec4 albedo;
out vec4 material;
out vec2 spotInTexture;
out float opacity;

void main()
{
    worldPlace = placeInWorld();
    worldNormal = normalInWorld();
    albedo = vec4(toLinear(color.rgb) * tint.rgb, color.a);
    material = surface;
    spotInTexture = textureSpot;
    opacity = tint.a;
    show(worldPlace);
}
