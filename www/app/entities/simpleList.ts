import { removeAt } from './lists.ts'

/** A list of plain records, found by the member that the key names. */
export class SimpleList<Item extends object> {
  items: Item[]
  key: string
  name = ''

  constructor(items: Item[] = [], key = 'id') {
    this.items = items
    this.key = key
  }

  getIndexByKey(value: unknown): number {
    return this.getIndexByPropertyValue(this.key, value)
  }

  getIndexByPropertyValue(name: string, value: unknown): number {
    return this.items.findIndex((item) => (item as Record<string, unknown>)[name] === value)
  }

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

  setKey(key: string): this {
    this.key = key
    return this
  }

  getKey(): string {
    return this.key
  }
}
