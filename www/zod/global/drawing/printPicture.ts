/** Without a margin of the page the browser prints no header and footer. */
const printStyle = '@page { margin: 0 } @media print { body { margin: 1.6cm } } img { max-width: 100% }'

/** Prints from a window of its own. False when the browser refuses that window. */
export function printPicture(address: string, title: string): boolean {
  const opened = window.open('about:blank', '_new')
  if (!opened) return false
  const page = opened.document
  page.head.replaceChildren(Object.assign(page.createElement('style'), { textContent: printStyle }))
  page.title = title
  const picture = page.createElement('img')
  picture.addEventListener('load', () => opened.print())
  picture.src = address
  page.body.replaceChildren(picture)
  return true
}
