out vec2 spot;

uniform float depthOfTriangle;

void main()
{
    spot = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2);
    gl_Position = vec4(spot * 2.0 - 1.0, depthOfTriangle, 1.0);
}
