/** Pieces that all drawn photos share. A photo is 1200 by 900; everything stands on the ground line. */
export const ground = 700

/**
 * Keys are in capitals and looked up as they are, so 'red' would not find 'RED'.
 */
const paints: Record<string, [light: string, main: string, dark: string]> = {
  BLACK: ['#5b6068', '#24272c', '#0d0f12'],
  WHITE: ['#ffffff', '#e9ecef', '#b4bac1'],
  SILVER: ['#eef1f4', '#bcc3ca', '#7f8892'],
  GREY: ['#a3abb3', '#6b747d', '#3a4148'],
  BLUE: ['#6f9fdb', '#2a5fa8', '#143a70'],
  RED: ['#e8786c', '#b92c22', '#701510'],
  GREEN: ['#7fae92', '#35694c', '#183d29'],
  YELLOW: ['#ffe08a', '#eeb32b', '#a87408'],
}
/**
 * A colour outside the table is drawn as silver, so a photo never lacks paint.
 */
export const paintOf = (colour: string): [light: string, main: string, dark: string] => paints[colour] ?? paints.SILVER!

/** The same irregular numbers for the same photo, each between 0 and 1. */
export function irregular(seed: number): () => number {
  // The product can exceed 32 bits; the first bit operation below cuts it down to them.
  let state = seed * 2654435761
  return () => {
    // `Math.imul` multiplies within 32 bits, where a plain product could lose its low digits, and
    // `| 0` brings the sum back into that range.
    state = (Math.imul(state ^ (state >>> 15), 2246822519) + 374761393) | 0
    // `>>> 0` removes the sign before the division, so the result can be 0 but never reaches 1.
    return ((state ^ (state >>> 13)) >>> 0) / 2 ** 32
  }
}

/**
 * The ids 'paint', 'glass' and 'dent' are what the views and the damage refer to. A picture that
 * uses them must include these definitions, or the shapes lose their fill.
 */
export const gradients = (colour: string): string => {
  const [light, main, dark] = paintOf(colour)
  return `
    <linearGradient id="paint" x1="0" y1="0" x2="0" y2="1">
      <stop offset="0" stop-color="${light}"/><stop offset=".45" stop-color="${main}"/>
      <stop offset=".52" stop-color="${light}" stop-opacity=".95"/><stop offset=".6" stop-color="${main}"/>
      <stop offset="1" stop-color="${dark}"/>
    </linearGradient>
    <linearGradient id="glass" x1="0" y1="0" x2="1" y2="1">
      <stop offset="0" stop-color="#8fa3b3"/><stop offset=".4" stop-color="#3d4c58"/><stop offset="1" stop-color="#1c252d"/>
    </linearGradient>
    <radialGradient id="dent">
      <stop offset="0" stop-color="${dark}" stop-opacity=".95"/><stop offset=".6" stop-color="${dark}" stop-opacity=".5"/>
      <stop offset=".85" stop-color="${light}" stop-opacity=".8"/><stop offset="1" stop-color="${light}" stop-opacity="0"/>
    </radialGradient>`
}

/** A yard with a wall behind, seen in daylight. */
export function yard(colour: string, content: string): string {
  // Seeded by the length of the colour's name, so all views of one car share the same yard. BLACK
  // and WHITE both give 38 and thus the same houses and stones.
  const random = irregular(colour.length * 7 + 3)
  // Seven houses, 180 apart, start at x -20 and reach past the right edge. They stand on y 470,
  // and the wall drawn later hides their feet from 430 down.
  const houses = Array.from({ length: 7 }, (_, index) => {
    const height = 120 + random() * 150
    return `<rect x="${index * 180 - 20}" y="${470 - height}" width="176" height="${height}" fill="#b9c0c4" opacity="${0.5 + random() * 0.4}"/>`
  }).join('')
  const stones = Array.from({ length: 90 }, () => {
    // Stones grow towards the viewer: at y 560 the horizontal radius is 1.5, near y 890 almost 10.
    const y = 560 + random() * 330
    return `<ellipse cx="${random() * 1200}" cy="${y}" rx="${(y - 500) / 40}" ry="${(y - 500) / 160}" fill="#000" opacity=".07"/>`
  }).join('')
  // Later shapes cover earlier ones, so the content comes last, in front of sky, houses, wall and
  // road.
  return picture(`
    <defs>${gradients(colour)}
      <linearGradient id="sky" x2="0" y2="1"><stop offset="0" stop-color="#a9c3d6"/><stop offset="1" stop-color="#e6ecee"/></linearGradient>
      <linearGradient id="road" x2="0" y2="1"><stop offset="0" stop-color="#8b8e8f"/><stop offset="1" stop-color="#5f6263"/></linearGradient>
    </defs>
    <rect width="1200" height="900" fill="url(#sky)"/>${houses}
    <rect y="430" width="1200" height="110" fill="#a58f7c"/><rect y="430" width="1200" height="10" fill="#8a7664"/>
    <rect y="540" width="1200" height="360" fill="url(#road)"/>${stones}
    <path d="M-40 900 L190 560 h14 L10 900z M1240 900 L1010 560 h-14 L1190 900z" fill="#dfe2e0" opacity=".75"/>
    ${content}`)
}

export const picture = (content: string): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="1200" height="900" viewBox="0 0 1200 900">${content}</svg>`

/**
 * `x` and `y` give the plate's centre. It is designed 208 wide and scaled as a whole, so a width
 * of 168 makes it about 36 high. The fixed text length squeezes or stretches any plate into the
 * space beside the blue band, whose middle is at 9.
 */
export const plateMarkup = (plate: string, x: number, y: number, width: number): string => `
  <g transform="translate(${x} ${y}) scale(${width / 208})">
    <rect x="-104" y="-22" width="208" height="44" rx="5" fill="#fdfdfb" stroke="#22262a" stroke-width="3"/>
    <rect x="-102" y="-20" width="18" height="40" rx="3" fill="#1c4f9c"/>
    <text x="9" y="13" font-family="Arial, sans-serif" font-weight="700" font-size="35" text-anchor="middle"
      textLength="170" lengthAdjust="spacingAndGlyphs" fill="#16191c">${plate}</text>
  </g>`
