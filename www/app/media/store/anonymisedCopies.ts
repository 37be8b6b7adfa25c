import type { ListEntry } from './types.ts'

const placeOf = (list: ListEntry[], id: string): number => list.findIndex(({ envelope }) => envelope.id === id)
const stateOf = ({ envelope }: ListEntry) => envelope.media_services?.BRIGHTER_AI
const copyOf = (id: string, entries: ListEntry[]) => entries.find(({ envelope }) => envelope.original_id === id)

/** The entry takes the place of the file `id`; or its own, when an earlier answer has brought it already. */
function replace(list: ListEntry[], id: string, entry: ListEntry): boolean {
  const place = [placeOf(list, entry.envelope.id), placeOf(list, id)].find((index) => index >= 0)
  if (place !== undefined) list[place] = entry
  return place !== undefined
}

function put(list: ListEntry[], entry: ListEntry, id = entry.envelope.id): void {
  if (!replace(list, id, entry)) list.push(entry)
}

/** What the server says of photos that were sent. A copy takes its original's place; the original stays among all photos, at the end. */
export function mergeAnswer(answered: ListEntry[], all: ListEntry[], shown: ListEntry[]): void {
  for (const original of answered.filter(({ envelope }) => !envelope.original_id)) {
    const { id, link } = original.envelope
    const copy = copyOf(id, answered)
    if (copy?.envelope.link === link) console.warn('Warning: Original and anonymized images have the same image link!')
    if (copy) put(all, copy, id)
    put(all, original)
    replace(shown, id, copy ?? original)
  }
}

/** What a later listing says of the photos that were being worked on. Here it is the copy that goes to the end of all photos. */
export function mergeListing(listed: ListEntry[], all: ListEntry[], shown: ListEntry[]): void {
  for (const { envelope } of all.filter((entry) => stateOf(entry) === 'PROCESSING')) {
    const current = listed[placeOf(listed, envelope.id)]
    if (!current || stateOf(current) === 'PROCESSING') continue
    put(all, current)
    const copy = copyOf(envelope.id, listed)
    if (!copy) continue
    replace(shown, envelope.id, copy)
    put(all, copy)
  }
}
