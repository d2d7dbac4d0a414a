// Spreads a smaller picture over a larger one and adds it.
in vec2 spot;
out vec4 result;

uniform sampler2D source;
uniform sampler2D second;
uniform vec2 texel;

void main()
{
    vec2 x = vec2(texel.x, 0.0), y = vec2(0.0, texel.y);
    vec3 sides = texture(source, spot - x).rgb + texture(source, spot + x).rgb + texture(source, spot - y).rgb + texture(source, spot + y).rgb;
    vec3 corners = texture(source, spot + x + y).rgb + texture(source, spot - x - y).rgb
        + texture(source, spot + x - y).rgb + texture(source, spot - x + y).rgb;
    result = vec4(texture(second, spot).rgb + (sides * 2.0 + corners) / 12.0, 1.0);
}
