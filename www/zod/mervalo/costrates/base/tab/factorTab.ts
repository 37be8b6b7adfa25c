import { mode } from '../constants.ts'
import { fieldOf, rowOf, unCapitalize, useDiscount } from '../names.ts'
import { ratePage } from '../page/types.ts'
import type { AdditionalData, BlockedPositions, Factor, FactorName } from '../records.ts'
import { createElements, fetchVData, labelText } from '../rows/elements.ts'
import { manufMaterialCosts } from '../rows/templates.ts'
import { crules, regulateRules, type FactorRules } from '../rules.ts'
import type { AccordionItem, Descriptor, FieldRule, Row, SelectModel } from '../types.ts'
import { bindEvents } from './bindings.ts'
import { blockPositions } from './blockPositions.ts'
import { processInheritanceFactors } from './inheritance.ts'
import { prepareKeyboards, startWidgets } from './widgets.ts'

/** The document hears of every tab whose fields begin to work. */
export const tabBuilt = 'rateTabBuilt'

const alwaysShown = new Set(['title', 'radio', 'group'])

/**
 * One drawing of one factor's tab. Its module fills the lists of descriptors; `getContent` makes rows of them, and `initialize`
 * makes the drawn rows work. It has its own copies of the factor and of the rules, and may change both.
 */
export class FactorTab {
  readonly prefix: FactorName
  readonly factor: Factor
  readonly rules: FactorRules
  readonly additionalData: AdditionalData = ratePage().currentAdditionalData
  readonly hierarchyLevel: string | null = this.additionalData.hierarchyLevel ?? null
  readonly blockedPositions: BlockedPositions
  /** The place of a lacquer tab, for the time unit in its labels. */
  active?: number

  tabData: Descriptor[] | null = null
  /** The two panels of a lacquer tab. */
  accordion1VData: Descriptor[] = []
  accordion2VData: Descriptor[] = []
  /** The key of each panel's title, and its fields. */
  accordions: Record<string, Descriptor[]>[] = []
  groups: Descriptor[][] = []
  /** They are shown whatever their `show` says. */
  helpProperties: Descriptor[] = []
  /** Writes the rows of accordions and groups into the factor. By then their descriptors are marked for the hierarchy. */
  createBefore?: (factor: Factor) => void

  #lateFields: Descriptor[] = []

  constructor(prefix: FactorName, factor: Factor = {}) {
    this.prefix = prefix
    this.factor = structuredClone(factor)
    this.blockedPositions = (this.factor.blockedPositions ??= {}) as BlockedPositions
    this.rules = structuredClone(crules[prefix] ?? {})
    regulateRules(this.rules, ratePage())
  }

  /** The property's own rule; a discount without one has that of all discounts. */
  ruleOf(property: string): FieldRule | undefined {
    const discount = this.rules.discount ?? { ...mode.discount, decimalPlaces: ratePage().decimalPlaces }
    return this.rules[property] ?? (useDiscount(property) ? discount : undefined)
  }

  /** The descriptor of a number field. */
  number(id: string, more?: Partial<Descriptor>): Descriptor {
    return { id, type: 'text', classE: 'virtualKeyboard float', rules: this.ruleOf(id), ...more }
  }

  /** Says what a select offers. Its row is shown from then on, also when the factor does not hold the property. */
  offer(property: string, allItems: SelectModel['allItems'], selectedItem = this.factor[property]): void {
    this.factor[property] = { selectedItem, allItems } satisfies SelectModel
  }

  isBlocked(property: string): boolean {
    return ratePage().checkBlockedTypeRestriction(this.prefix, property, this.blockedPositions[property])
  }

  field<Field extends HTMLElement = HTMLInputElement>(property: string): Field | null {
    return fieldOf<Field>(this.prefix, property)
  }

  row(property: string): HTMLElement | null {
    return rowOf(this.prefix, property)
  }

  getContent(): Row[] {
    if (!this.tabData) throw new Error('development error: options are not completed........')
    if (this.hierarchyLevel) processInheritanceFactors(this)
    this.createBefore?.(this.factor)
    return this.createRows(this.tabData)
  }

  /** Of the fields that the factor holds, and of titles, radios and groups. */
  createRows(descriptors: readonly Descriptor[]): Row[] {
    blockPositions(this.prefix, this.blockedPositions, descriptors)
    const exists = ({ id, type }: Descriptor): boolean => id in this.factor || alwaysShown.has(type)
    const isShown = (descriptor: Descriptor): boolean =>
      descriptor.show !== false || this.helpProperties.includes(descriptor)
    const models = (descriptor: Descriptor) => createElements(this.prefix, descriptor, this.factor, this.active).row
    return descriptors
      .filter((descriptor) => isShown(descriptor) && exists(descriptor))
      .map((descriptor) => ({
        row: [...models(descriptor), ...(descriptor.appendices ?? []).filter(exists).map(models)],
      }))
  }

  #panel(key: string, descriptors: readonly Descriptor[]): AccordionItem {
    return { title: labelText(key, this.active), rows: this.createRows(descriptors) }
  }

  getAccordions(): AccordionItem[] {
    return this.accordions.flatMap((panels) => Object.entries(panels).map((panel) => this.#panel(...panel)))
  }

  getAccordionContents1(firstKey: string, secondKey: string): AccordionItem[] {
    return [this.#panel(firstKey, this.accordion1VData), this.#panel(secondKey, this.accordion2VData)]
  }

  /** All descriptors with their appendices, those of panels, groups and added rows too. */
  getVData(): Descriptor[] {
    const panels = this.accordions.flatMap((record) => Object.values(record))
    const lists = [this.tabData ?? [], this.accordion1VData, this.accordion2VData, ...panels, ...this.groups]
    return [...new Set(fetchVData([...lists.flat(), ...this.#lateFields]))]
  }

  initialize(descriptors = this.getVData()): void {
    startWidgets(this, descriptors)
    bindEvents(this, descriptors)
    prepareKeyboards()
    document.dispatchEvent(new Event(tabBuilt))
  }

  /** Draws more rows behind one of the tab; they are locked, bound and checked like the others. */
  addRows(after: Element, descriptors: Descriptor[]): void {
    after.insertAdjacentHTML('afterend', manufMaterialCosts({ rows: this.createRows(descriptors) }).toString())
    const isReplaced = ({ id }: Descriptor): boolean => descriptors.some((added) => added.id === id)
    this.#lateFields = [...this.#lateFields.filter((field) => !isReplaced(field)), ...descriptors]
    this.initialize(fetchVData(descriptors))
    ratePage().getViewData(this, unCapitalize(this.prefix))
  }

  /** Takes away added rows or those of `tabData`. The record keeps their values, which are no longer checked. */
  removeRows(ids: readonly string[]): void {
    for (const id of ids) this.row(id)?.remove()
    const stays = ({ id }: Descriptor): boolean => !ids.includes(id)
    this.tabData &&= this.tabData.filter(stays)
    this.#lateFields = this.#lateFields.filter(stays)
    ratePage().getViewData(this, unCapitalize(this.prefix))
  }
}
