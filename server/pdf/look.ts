/** How documents look. Lengths are points; the colours are those of the app. */
import type { Style } from 'pdfmake'

export const margin = 48
export const contentWidth = 595.28 - 2 * margin

export const colours = {
  text: '#14212a',
  muted: '#4b5b66',
  line: '#c9d2d8',
  accent: '#0b6e8a',
  shade: '#f1f4f6',
  warning: '#fdf0da',
}

export const styles: Record<string, Style> = {
  sender: { fontSize: 13, bold: true, color: colours.accent },
  title: { fontSize: 18, bold: true, marginBottom: 12 },
  heading: { fontSize: 12, bold: true, marginTop: 8, marginBottom: 6 },
  label: { fontSize: 8.5, color: colours.muted },
}
