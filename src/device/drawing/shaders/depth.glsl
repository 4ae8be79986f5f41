// Writes the depth.

#ifdef VERTEX
void main() {
    place();
    project();
}
#endif

#ifdef FRAGMENT
void main() {
    oColor = vec4(packDepth(gl_FragCoord.z), 1);
}
#endif
