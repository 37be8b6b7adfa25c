import { ItemList, replaceAt } from './lists.ts'
import { clone, readPath, type DataRecord } from './paths.ts'

/** What a collection asks of its items. */
export interface CollectionItem {
  getId(): unknown
  getProperty(path: string): unknown
  getJSON(): unknown
  /** Items without settings have their id under "id". */
  getSetting?(path: string): unknown
}

/** An ordered list of entities. It always starts empty; kinds fill it themselves. Values are compared exactly. */
export class EntityCollection<Item extends CollectionItem = CollectionItem> extends ItemList<Item> {
  getItemIndexById(id: unknown): number {
    return this.items.findIndex((item) => item.getId() === id)
  }

  getItemIndexByPropertyValue(path: string, value: unknown): number {
    return this.items.findIndex((item) => item.getProperty(path) === value)
  }

  getItemById(id: unknown): Item | undefined {
    return this.items[this.getItemIndexById(id)]
  }

  getItemByPropertyValue(path: string, value: unknown): Item | undefined {
    return this.items[this.getItemIndexByPropertyValue(path, value)]
  }

  getItemsCountByPropertyValue(path: string, value: unknown): number {
    return this.items.filter((item) => item.getProperty(path) === value).length
  }

  setItem(position: number, item: Item): this {
    replaceAt(this.items, position, item)
    return this
  }

  getItem(position: number): Item | undefined {
    return this.items[position]
  }

  prependItem(item: Item): this {
    this.items.unshift(item)
    return this
  }

  deleteItems(): this {
    this.items.length = 0
    return this
  }

  deleteItemById(id: unknown): this {
    return this.deleteItem(this.getItemIndexById(id))
  }

  getListAsArray<Data = DataRecord>(): Data[] {
    return this.items.map((item) => clone(item.getJSON()) as Data)
  }

  hasItems(): boolean {
    return this.items.length > 0
  }

  /** Copies of the documents by the value at the key path; items without one there go by their id. */
  getListAsObject<Data = DataRecord>(keyPath?: string): Record<string, Data> {
    const keyOf = (item: Item): unknown =>
      (keyPath && item.getProperty(keyPath)) || item.getProperty(String(item.getSetting?.('indexProperty') ?? 'id'))
    return Object.fromEntries(this.items.map((item) => [String(keyOf(item)), clone(item.getJSON()) as Data]))
  }

  /** Puts the item in the place of the one with the same `id`. */
  replaceItem(item: Item): void {
    this.setItem(this.getItemIndexById(readPath(item.getJSON(), 'id')), item)
  }
}
