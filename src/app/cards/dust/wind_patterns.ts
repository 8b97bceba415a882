/** How the grains of a card fly off. */
export type Wind = 'explode' | 'windBlown' | 'falling'

/**
 * For a grain that lies at `share` of the way from left and top, 0 to 1, in a card of that `size`. Points, and the time
 * of the whole flight; `weight` and `gust` pull it down and to the right, later more than at first.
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
