/**
 * Builds the toolbar icons as SVG strings: each path is drawn unfilled in a 24 by 24 box, in the
 * text colour around it.
 */
const outline = (path: string): string =>
  `<svg viewBox="0 0 24 24"><path d="${path}" fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"/></svg>`

/**
 * Dots are strokes of hardly any length, such as `h.01`, made visible by the round line caps.
 */
export const icons = {
  save: outline('M4 4h12l4 4v12H4zM8 4v5h7V4M8 20v-6h8v6'),
  separator: outline('M3 12h18M7 6h10M7 18h10'),
  field: outline('M8 4H4v16h4M16 4h4v16h-4M9 12h6'),
  textBlock: outline('M4 4h16v16H4zM8 9h8M8 13h8M8 17h4'),
  textBlockGroups: outline('M3 5h7l2 3h9v12H3zM8 12h8M8 16h5'),
  image: outline('M3 4h18v16H3zM3 17l6-6 5 5 3-3 4 4M16 8h.01'),
  cellStyle: outline('M4 4h16v16H4zM12 8v.01M12 12v.01M12 16v.01M8 12h.01M16 12h.01'),
  ltr: outline('M4 5h16M4 10h10M4 18h16M17 15l3 3-3 3'),
  rtl: outline('M4 5h16M10 10h10M4 18h16M7 15l-3 3 3 3'),
  more: outline('M5 12h.01M12 12h.01M19 12h.01M4 11h2v2H4zM11 11h2v2h-2zM18 11h2v2h-2z'),
}
