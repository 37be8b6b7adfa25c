/** Lookups that find nothing hand on the position -1, so a position outside the list must touch no other item. */

/** Puts the item in the place of another one, or at the end when the position is the count. */
export function replaceAt<Item>(list: Item[], position: number, item: Item): void {
  if (position >= 0 && position <= list.length) list[position] = item
}

export function removeAt(list: unknown[] | undefined, position: number): void {
  if (position >= 0) list?.splice(position, 1)
}

/** What all lists of entities and records can do. */
export class ItemList<Item> {
  items: Item[] = []
  name = ''

  setName(name: string): this {
    this.name = name
    return this
  }

  getName(): string {
    return this.name
  }

  setList(items: Item[]): this {
    this.items = items
    return this
  }

  getList(): Item[] {
    return this.items
  }

  appendItem(item: Item): this {
    this.items.push(item)
    return this
  }

  deleteItem(position: number): this {
    removeAt(this.items, position)
    return this
  }

  getCount(): number {
    return this.items.length
  }
}
