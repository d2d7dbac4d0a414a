// A softened copy for a smaller target; with a threshold only what shines stays.
in vec2 spot;
out vec4 result;

uniform sampler2D source;
uniform vec2 texel;
uniform float threshold;

void main()
{
    vec3 color = texture(source, spot).rgb * 4.0;
    color += texture(source, spot + texel).rgb + texture(source, spot - texel).rgb;
    color += texture(source, spot + vec2(-texel.x, texel.y)).rgb + texture(source, spot + vec2(texel.x, -texel.y)).rgb;
    color *= 0.125;
#ifdef THRESHOLD
    float brightest = max(color.r, max(color.g, color.b));
    color = min(color * smoothstep(threshold * 0.6, threshold * 1.6, brightest), vec3(6.0));
#endif
    result = vec4(color, 1.0);
}
