/**
 * Marks on vehicle drawings, 100 units to one unit of the drawing. The image flag stands with its tip on the part, at
 * (175, 500); the fast-track mark hangs with its corner on it.
 */
export const flagPictures = {
  image:
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 350 500"><g>' +
    '<path d="M175 500 80 335A165 165 0 1 1 270 335Z" fill="#1565c0" stroke="#ffffff" stroke-width="14"/>' +
    '<path d="M85 140h42l20-30h56l20 30h42v120H85Z" fill="#ffffff"/><circle cx="175" cy="197" r="37" fill="#1565c0"/>' +
    '</g></svg>',
  fasttrack:
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 350 350"><g>' +
    '<circle cx="175" cy="175" r="165" fill="#e65100" stroke="#ffffff" stroke-width="14"/>' +
    '<path d="M200 55 95 200h70l-20 95 110-150h-72Z" fill="#ffffff"/>' +
    '</g></svg>',
}
