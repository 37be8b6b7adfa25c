/** A cell in which the server marked what it found, cut at the marks. Nothing else of the markup is kept. */
export function highlightParts(markup: string): { text: string; isFound: boolean }[] {
  const { body } = new DOMParser().parseFromString(markup, 'text/html')
  return [...body.childNodes].map((node) => ({ text: node.textContent ?? '', isFound: node instanceof Element }))
}
