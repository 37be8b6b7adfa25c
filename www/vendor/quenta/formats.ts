/** The texts that loader and server exchange. */
const escape = (text: string): string => text.replaceAll(/[<>&"']/g, (sign) => `&#${sign.charCodeAt(0)};`)

export function elementsOf(values: object): string {
  return Object.entries(values)
    .filter(([, value]) => value !== null && value !== undefined)
    .map(
      ([name, value]) => `<${name}>${typeof value === 'object' ? elementsOf(value) : escape(String(value))}</${name}>`,
    )
    .join('')
}

/** The second word of each of the two pieces: "#ready_4711~cid_abc". What the page had behind its "#" may stand before them. */
export function parseHash(hash: string): { az: string; cid: string } | undefined {
  const pieces = hash.slice(Math.max(0, hash.indexOf('ready_'))).split('~')
  const [az, cid] = pieces.map((piece) => piece.split('_')[1] ?? '')
  return pieces.length === 2 ? { az: az!, cid: cid! } : undefined
}

/** Callers still name pages by their former addresses. */
export function currentAddressOf(page: string): string {
  const moved = /Mervalo|Quintaro/.test(page)
    ? page.replace('model.html', 'model.htm').replace('/vehicleSelection/model.htm', '/w/vehicleSelection/model.htm')
    : page
  return moved.replace(
    '/zaziduvarureriv/GraphicalPartSelectionPage.html',
    '/vehicleRepair/graphicalPartSelectionPage.tmpl',
  )
}

/** An answer is the call of a function with one argument. Only the argument is taken; nothing of it is run. */
export const argumentIn = (answer: string): unknown =>
  JSON.parse(answer.slice(answer.indexOf('(') + 1, answer.lastIndexOf(')')))
