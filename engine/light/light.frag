#version 440

layout(location = 0) in vec2 at;
layout(location = 1) in vec4 shade;
layout(location = 0) out vec4 colour;

void main()
{
    float k = max(0.0, 1.0 - dot(at, at));
    // Uneven by less than one step of brightness, so that wide lights show no rings.
    float grain = (fract(52.983 * fract(dot(gl_FragCoord.xy, vec2(0.06711, 0.00584)))) - 0.5) / 255.0;
    colour = shade * k * k + grain * step(0.001, k);
}
