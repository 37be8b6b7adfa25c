/** Lookups that find nothing hand on the position -1, so a position outside the list must touch no other item. */

/** Puts the item in the place of another one, or at the end when the position is the count. */
export function replaceAt<Item>(list: Item[], position: number, item: Item): void {
  if (position >= 0 && position <= list.length) list[position] = item
}

export function removeAt(list: unknown[] | undefined, position: number): void {
  if (position >= 0) list?.splice(position, 1)
}
