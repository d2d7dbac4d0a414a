#include "frame.glsl"
#define HANDSON
#include "handed.glsl"
#include "water-colors.glsl"

layout(location = 0) in vec3 point;

out vec3 worldPlace;
out float stillHeight;

void main()
{
    float time = eyeAndTime.w;
    vec3 place = point;
    stillHeight = place.y;
    place.y += 0.018 * sin(place.x * 0.9 + time * 0.9) + 0.015 * sin(place.z * 1.1 - time * 0.8 + place.x * 0.4);
    worldPlace = place;
    handOn();
    handOnColors();
    gl_Position = worldToClip * vec4(place, 1.0);
}
