/** How the particles of a card fly away. */
export type Wind = 'explode' | 'windBlown' | 'falling'

/**
 * GLSL code that sets the movement of one particle. `share` is its position in the card, from 0 to 1 from left and top, and
 * `size` the size of the card. Distances are in px, and the unit of time is the whole flight. `weight` and `gust` accelerate
 * the particle down and to the right.
 */
export const windPatterns: Readonly<Record<Wind, string>> = {
  explode: `
    vec2 way = (share - .5) * size;
    float far = length(way);
    speed = way / max(far, 1.) * (100. + 150. * random()) * clamp(2. * far / length(size), .3, 1.);
    speed += vec2(around(50.), around(50.));
    weight = 150. + 100. * random();
    fadeStart = .3;`,
  windBlown: `
    float force = .3 + .7 * share.x;
    speed = vec2((80. + 120. * random()) * force, around(40.));
    weight = 20. + 15. * random();
    gust = 30. * force;
    fadeStart = .5 - .3 * share.x;`,
  falling: `
    float force = .3 + .7 * share.y;
    speed = vec2(around(40.), (30. + 80. * random()) * force);
    weight = (250. + 150. * random()) * force;
    fadeStart = .5 - .3 * share.y;`,
}
