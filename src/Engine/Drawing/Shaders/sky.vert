#include "frame.glsl"
#define HANDSON
#include "handed.glsl"

uniform float depthOfTriangle;

out vec3 way;                               // from the eye through this pixel

void main()
{
    vec2 corner = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2) * 2.0 - 1.0;
    vec4 far = clipToWorld * vec4(corner, 1.0, 1.0);
    vec4 near = clipToWorld * vec4(corner, -1.0, 1.0);
    way = far.xyz / far.w - near.xyz / near.w;
    handOn();
    gl_Position = vec4(corner, depthOfTriangle, 1.0);
}
