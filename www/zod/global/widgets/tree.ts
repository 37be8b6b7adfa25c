import { createElement, markup, type Markup } from '../markup.ts'
import './tree.css'

interface TreeNode<Node> {
  text: string
  children?: readonly Node[] | null
}

interface TreeOptions<Node> {
  /** A folder may be empty. */
  isFolder(node: Node): boolean
  leafIcon: Markup
  onSelect(leaf: Node): void
}

/** Nested lists of which one leaf can be selected. A folder's content is drawn when it opens. */
export class Tree<Node extends TreeNode<Node>> {
  readonly element = createElement(markup`<div class="webTree"></div>`)
  readonly #options: TreeOptions<Node>
  #nodes: readonly Node[] = []
  readonly #open = new Set<Node>()
  /** The leaves that a search has found, and their folders. */
  #found: Set<Node> | null = null
  #selected: Node | undefined

  constructor(options: TreeOptions<Node>) {
    this.#options = options
  }

  /** All folders are closed, and nothing is searched for or selected. */
  setNodes(nodes: readonly Node[]): void {
    this.#nodes = nodes
    this.#open.clear()
    this.#found = null
    this.#selected = undefined
    this.#draw()
  }

  /** Shows only the leaves that pass, with their folders open; null shows all. Gives whether anything is shown. */
  search(matches: ((leaf: Node) => boolean) | null): boolean {
    this.#found = matches && new Set(this.#pathsTo((node) => !this.#options.isFolder(node) && matches(node)).flat())
    for (const node of this.#found ?? []) this.#open.add(node)
    this.#draw()
    return (this.#found?.size ?? this.#nodes.length) > 0
  }

  /** Selects the first node of this text without telling of it, and brings it into sight. False when there is none. */
  reveal(text: string): boolean {
    const [path] = this.#pathsTo((node) => node.text === text)
    if (!path) return false
    this.#selected = path.at(-1)
    for (const folder of path.slice(0, -1)) this.#open.add(folder)
    this.#draw()
    this.element.querySelector('[aria-current]')?.scrollIntoView({ block: 'nearest' })
    return true
  }

  #pathsTo(isWanted: (node: Node) => boolean, nodes = this.#nodes): Node[][] {
    return nodes.flatMap((node) => [
      ...(isWanted(node) ? [[node]] : []),
      ...this.#pathsTo(isWanted, node.children ?? []).map((path) => [node, ...path]),
    ])
  }

  #draw(): void {
    this.element.replaceChildren(this.#list(this.#nodes))
  }

  #list(nodes: readonly Node[]): HTMLElement {
    const list = document.createElement('ul')
    for (const node of nodes) if (this.#found?.has(node) ?? true) list.append(this.#item(node))
    return list
  }

  #item(node: Node): HTMLElement {
    const isFolder = this.#options.isFolder(node)
    const item = createElement(
      markup`<li><button type="button">${!isFolder && this.#options.leafIcon}<span>${node.text}</span></button></li>`,
    )
    const button = item.querySelector('button')!
    if (node === this.#selected) button.ariaCurrent = 'true'
    if (isFolder) this.#drawFolder(node, button)
    button.addEventListener('click', () => (isFolder ? this.#toggle(node, button) : this.#select(node, button)))
    return item
  }

  #drawFolder(folder: Node, button: HTMLElement): void {
    const isOpen = this.#open.has(folder)
    button.ariaExpanded = String(isOpen)
    button.nextElementSibling?.remove()
    if (isOpen) button.after(this.#list(folder.children ?? []))
  }

  #toggle(folder: Node, button: HTMLElement): void {
    if (!this.#open.delete(folder)) this.#openSingleChildFolders(folder)
    this.#drawFolder(folder, button)
  }

  /** Where there is nothing to choose, nobody has to click. */
  #openSingleChildFolders(folder: Node): void {
    this.#open.add(folder)
    if (folder.children?.length === 1) this.#openSingleChildFolders(folder.children[0]!)
  }

  #select(leaf: Node, button: HTMLElement): void {
    this.element.querySelector('[aria-current]')?.removeAttribute('aria-current')
    button.ariaCurrent = 'true'
    this.#selected = leaf
    this.#options.onSelect(leaf)
  }
}
