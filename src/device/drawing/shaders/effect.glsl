// Particles, glowing meshes, ghosts and rain.

uniform vec4 _UVSpeed; // offset, tiling

#ifdef VERTEX
void main() {
    place();
    vUv = vUv * _UVSpeed.zw + _UVSpeed.xy;
    project();
}
#endif

#ifdef FRAGMENT
uniform sampler2D _MainTex;
uniform vec4 _Color;
uniform float _ColorIntensity;
uniform sampler2D _NoiseTex;
uniform float _DissolvePercent;
uniform float _SrcBlend;
uniform float _DstBlend;
uniform float _VfxType;
uniform vec4 _UIMaskRect;
uniform vec4 _RimLightColor;
uniform float _RimLightPower;
uniform float _RimLightIntensity;

void main() {
#ifdef UI_CLIP
    vec2 onScreen = gl_FragCoord.xy * uSize.zw * 2 - 1;
    if (_VfxType > 0 && (any(lessThan(onScreen, _UIMaskRect.xy)) || any(greaterThan(onScreen, _UIMaskRect.zw)))) discard;
#endif
#ifdef RIM_GHOST
    float facing = clamp(dot(normalize(vNormal), normalize(uEye.xyz - vWorld)), 0, 1);
    float rim = pow(1 - facing, max(_RimLightPower, 0.1)) * _RimLightIntensity;
    vec4 color = vec4(_RimLightColor.rgb, _Color.a * min(0.06 + rim, 1));
#elif defined(SPLASH)
    // The mesh consists of discs: red is the phase, and alpha decreases towards the edge. A ring expands over each.
    float age = fract(uTime.z + vColor.r);
    float ring = max(1 - abs(1 - vColor.a - age * 0.8) * 5, 0);
    vec4 color = vec4(_Color.rgb, _Color.a * ring * (1 - age));
#else
    vec4 color = texture(_MainTex, vUv) * _Color * vColor;
    color.rgb *= _ColorIntensity;
#endif
    if (_DissolvePercent < 1) {
        float left = _DissolvePercent * 1.1 - texture(_NoiseTex, vUv).r;
        color.a *= smoothstep(0, 0.1, left);
    }
    float fog = fogAt(vWorld);
    // Additive colours fade out in the fog, opaque ones blend with it.
    if (_DstBlend < 1.5 || _SrcBlend < 1.5) color.a *= 1 - fog;
    else color.rgb = mix(color.rgb, uFogColor.rgb, fog);
    // A purely additive flame would be invisible over bright ground, so by default it also covers half of the background.
    if (abs(_SrcBlend - 1) < 0.5) color = vec4(color.rgb * color.a, color.a * 0.55);
    oColor = color;
}
#endif
