/**
 * Holds a drawing of a car as ready SVG text, with an empty text element, "usageHintText", left
 * for a hint. Each wheel is drawn around its own origin and then moved to x and a height of 330,
 * so its rim ends at 386, just above the road at 392. The wheels must follow the body, because
 * their white discs cover its lower edge.
 */
const wheel = (x: number): string =>
  `<g transform="translate(${x} 330)"><circle r="56" fill="#fff"/><circle r="38"/><circle r="8"/>` +
  '<path d="M0-8V-38M7.6-2.5 36-12M4.7 6.5 22 31M-4.7 6.5-22 31M-7.6-2.5-36-12"/></g>'

/** Fills the place of the group drawing until a group is chosen. */
export const startPictures = {
  welcome:
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 960 520">' +
    '<g fill="none" stroke="#7e8c96" stroke-width="4" stroke-linecap="round" stroke-linejoin="round">' +
    '<path d="M110 392H850" stroke="#c9d2d8"/>' +
    // Body, windows, joints of the doors, lights and handles.
    '<path fill="#f7f9fa" d="M150 332c-14-2-20-12-20-28l4-46c2-20 14-30 36-34l106-18c42-34 84-64 128-72 62-10 146-8 196 6 42 12 78 40 112 70' +
    ' 44 4 84 14 104 30 16 12 20 36 20 62 0 16-6 26-20 28z"/>' +
    '<path fill="#e2f0f4" d="M312 206c32-28 62-48 96-54l76-6v60zM506 145c34-1 62 2 84 8 30 8 56 28 80 53H506z"/>' +
    '<path d="M300 214c-8 36-4 76 10 112M494 146v180M676 212c4 30-6 54-26 74-14 14-20 28-20 40M136 258l48-8c10-2 14 4 14 12l-2 14-62 4' +
    'M830 246l-46-10c-10-2-14 4-12 12l4 16 58 6M424 238h36M604 238h36"/>' +
    `${wheel(246)}${wheel(706)}</g>` +
    '<text id="usageHintText" x="480" y="472" text-anchor="middle" font-size="26" font-family="inherit" fill="#4b5b66"></text></svg>',
}
