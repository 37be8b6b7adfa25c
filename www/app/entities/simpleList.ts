import { ItemList } from './lists.ts'

/** A list of plain records, found by the member that the key names. */
export class SimpleList<Item extends object> extends ItemList<Item> {
  key: string

  constructor(items: Item[] = [], key = 'id') {
    super()
    this.items = items
    this.key = key
  }

  getIndexByKey(value: unknown): number {
    return this.getIndexByPropertyValue(this.key, value)
  }

  getIndexByPropertyValue(name: string, value: unknown): number {
    return this.items.findIndex((item) => (item as Record<string, unknown>)[name] === value)
  }

  setKey(key: string): this {
    this.key = key
    return this
  }

  getKey(): string {
    return this.key
  }
}
