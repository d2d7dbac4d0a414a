// Leaves out pixels, evenly spread, so that only a share of them is drawn. Below 0 it draws those that the same share leaves out.
void fade(float share)
{
    float place = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
    if (share > 0.0 ? place > share : place <= -share) discard;
}
