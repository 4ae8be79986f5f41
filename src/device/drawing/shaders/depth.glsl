// Writes the depth.

uniform sampler2D _MainTex;
uniform float _Cutoff;

#ifdef VERTEX
void main() {
    place();
    project();
}
#endif

#ifdef FRAGMENT
void main() {
    // Only cut-out materials have a _Cutoff.
    if (texture(_MainTex, vUv).a * vColor.a < _Cutoff) discard;
    oColor = vec4(packDepth(gl_FragCoord.z), 1);
}
#endif
