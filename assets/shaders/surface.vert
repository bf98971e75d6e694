// Everything in the scene is drawn with this program; see shaders.cpp for its switches.
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;

uniform mat4 toWorld, normalToWorld, toClip;  // toClip: from the world
uniform vec4 tint;
uniform vec4 mainPlace, secondPlace;  // tiling, offset
uniform vec3 ambient, sky, sunColor, sunDirection;
uniform float night;
#ifdef FIGURE
uniform vec3 eye;
#endif
#ifdef SHADOW
uniform mat4 toShadow;
uniform float shadeless;  // see DrawList
out vec3 shadowPlace;
#endif
#ifdef REFLECTION
uniform mat4 toReflection;
out vec4 reflectionPlace;
#endif

out vec2 mainUv, secondUv;
out vec4 surfaceColor;
#ifdef HAZE
out float farness;
uniform vec4 haze;
#endif
out vec3 worldPlace;
#ifdef LIT
out vec3 skyLight, sunLight;
#endif
#ifdef NIGHT
out float darkness, white;
#endif

// Meshes and materials count from the bottom of a picture, textures from the top.
vec2 placed(vec2 uv, vec4 place) {
  vec2 at = uv * place.xy + place.zw;
  return vec2(at.x, 1.0 - at.y);
}

void main() {
  vec4 world = toWorld * vec4(position, 1.0);
  gl_Position = toClip * world;
  worldPlace = world.xyz;
#ifdef HAZE
  farness = gl_Position.w * haze.a * 1.7 - 0.7;
#endif
  mainUv = placed(uv, mainPlace);
#ifdef NIGHT
  secondUv = placed(world.xz, secondPlace);
#else
  secondUv = placed(uv, secondPlace);
#endif
  surfaceColor = color * tint;
#ifdef NIGHT  // dusk is short: half day and half night is grey
  float moonlit = smoothstep(0.4, 0.8, night);
  darkness = smoothstep(0.4, 0.8, max(tint.a, night));
#endif
#ifdef WATER
  surfaceColor.rgb *= ambient;
#endif
#ifdef FOAM
  surfaceColor = vec4(color.rgb * ambient * (1.0 - 0.25 * tint.a), color.a);
#endif
#ifdef LIT
  vec3 up = normalize(mat3(normalToWorld) * normal);
  // Soft like a cloudy noon: bright from above, never black below, and the sun wraps around edges.
  float open = up.y * 0.5 + 0.5;
  skyLight = ambient * mix(vec3(0.69, 0.61, 0.60), sky, open);
  float facing = clamp(dot(up, sunDirection) * 0.7 + 0.3, 0.0, 1.0);
  sunLight = ambient * sunColor * facing;
#endif
#ifdef FIGURE  // what one looks at gets light from there, by night as warm as lamps
  vec3 full = mix(vec3(1.0, 0.94, 0.93), vec3(1.12, 0.98, 0.86), night);
  skyLight += max(full - skyLight, 0.0) * 0.5 * max(dot(up, normalize(eye - world.xyz)), 0.0);
  // Some light goes through skin, so that its shades are warm.
  skyLight += ambient * vec3(0.62, 0.26, 0.08) * (1.0 - open) * clamp(surfaceColor.r - surfaceColor.b, 0.0, 0.3);
#endif
#if defined(NIGHT) || defined(DAY)
  skyLight += 0.3 * (1.0 - color.a);  // milk glass
#endif
#ifdef NIGHT
  // Blue light alone would make yellow mud and mint grey: red and yellow stay as they are, mint turns to teal.
  vec3 paint = surfaceColor.rgb;
  float warm = max(paint.r - paint.b, 0.0), golden = max(min(paint.r, paint.g) - paint.b, 0.0),
        fresh = max(paint.g - paint.r, 0.0);
  vec3 dark = vec3(0.45, 0.50, 0.76) + warm * vec3(0.6, 0.0, -0.2) + golden * vec3(0.2, 0.3, -0.3) +
              fresh * vec3(-0.2, 0.2, 0.0);
  // What is white takes more of the moon's light, and all colours of the lamps': else it would turn mauve.
  white = smoothstep(0.8, 0.95, min(paint.r, min(paint.g, paint.b)));
  dark += white * vec3(0.2, 0.24, 0.14);
  dark = mix(vec3(1.0), dark, darkness);
  surfaceColor.rb -= vec2(0.4 * fresh, 0.4 * golden) * darkness;
  // The moon takes the sun's place and throws no shadows; what it lights from above stays round.
  float high = clamp(dot(up, vec3(-0.3, 0.85, 0.43)) * 0.5 + 0.5, 0.0, 1.0);
  skyLight = mix(skyLight, ambient * mix(vec3(0.2, 0.22, 0.36), vec3(1.06, 1.14, 1.16), high), moonlit);
  sunLight *= 1.0 - moonlit;
  // Neon keeps its colour. Clearer colours are of lamps and panes, and their light is the warmer the clearer.
  float shines = min(2.0 - 2.0 * color.a, 1.0) * darkness;
  vec3 glow = mix(vec3(1.1, 0.66, 0.32), vec3(1.18, 1.06, 0.94), min(2.0 * color.a, 1.0));
  sunLight *= dark * (1.0 - shines);
  skyLight = mix(skyLight * dark, glow, shines);
  // No sky is seen in a pane with light behind it.
  surfaceColor.rgb = mix(surfaceColor.rgb, vec3(1.0), clamp(2.0 - 4.0 * color.a, 0.0, 1.0) * darkness);
  darkness *= 0.4 + 0.75 * high;  // lamps shine down
#endif
#ifdef SHADOW
  // A little above the surface, so that it does not shade itself.
  shadowPlace = (toShadow * vec4(world.xyz + up * 0.7 + sunDirection * shadeless, 1.0)).xyz;
#endif
#ifdef REFLECTION
  reflectionPlace = toReflection * vec4(position, 1.0);
#endif
}
