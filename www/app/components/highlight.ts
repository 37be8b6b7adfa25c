export interface TextPart {
  text: string
  isFound: boolean
}

/** The text cut at every place where it holds the search text, in whichever case. Phones put a blank behind each word that they complete. */
export function highlight(text: string, search: string): TextPart[] {
  if (search.trim() === '') return [{ text, isFound: false }]
  const pattern = search.trim().replaceAll(/[.*+?^${}()|[\]\\]/g, String.raw`\$&`)
  return text
    .split(new RegExp(`(${pattern})`, 'gi'))
    .map((part, index) => ({ text: part, isFound: index % 2 === 1 }))
    .filter((part) => part.text !== '')
}

/** A text in which the server marked what it found, cut at the marks. Nothing else of its markup is kept. */
export function highlightParts(markup: string): TextPart[] {
  const { body } = new DOMParser().parseFromString(markup, 'text/html')
  return [...body.childNodes].map((node) => ({ text: node.textContent ?? '', isFound: node instanceof Element }))
}
