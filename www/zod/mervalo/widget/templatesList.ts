/** The templates by which the claims product makes a new claim, grouped by their owners. One of them is chosen. */
import { attribute, createElement, markup, setMarkup, type Markup } from '../../global/markup.ts'
import { isWebAddress } from '../../global/webAddress.ts'
import { message } from '../../global/zavInstance.ts'
import type { ClaimTemplate } from '../printAndSendPage/records.ts'
import './templatesList.css'

export interface TemplatesListOptions {
  /** The entry "OPEN" stands first. */
  withOpen: boolean
  /**
   * Goes to the server as the parameter `sources` of each request; the list itself filters nothing
   * by it.
   */
  sources: string[]
  /**
   * When false, the element stays as it is until `refresh` or `render` is called.
   */
  refreshOnCreate: boolean
}

/** Without an owner its rows stand at the top level. */
interface Group {
  owner?: ClaimTemplate['owner']
  templates: ClaimTemplate[]
}

/** A group begins wherever the owner changes; a template without one stays with the entry before it. */
function groupsOf(templates: ClaimTemplate[]): Group[] {
  // The first group has no owner. It takes whatever comes before the first owner, such as the
  // entry "OPEN", and may stay empty.
  const groups: Group[] = [{ templates: [] }]
  for (const template of templates) {
    const { owner } = template
    // Only the group before is compared, so owners in the order 1, 1, 2, 1 give three headed
    // groups, the last again for owner 1. Nothing is sorted here: `getSelected` relies on the rows
    // keeping the order of the templates.
    if (owner && owner.id !== groups.at(-1)!.owner?.id) groups.push({ owner, templates: [] })
    groups.at(-1)!.templates.push(template)
  }
  return groups
}

function row({ id, name, networkType }: ClaimTemplate): Markup {
  const icon = networkType?.icon
  const picture = icon && isWebAddress(icon) && markup`<img src="${icon}" width="16" height="16" alt="">`
  // The entry "OPEN" that `render` puts in front has no id and so gets this note too.
  const note = id === undefined && markup` <small>${message('vehicleRepair.lbl.withoutTemplate')}</small>`
  return markup`<label class="labelRadio"><input type="radio" name="template"${attribute('value', id)}>${picture}${name}${note}</label>`
}

const group = ({ owner, templates }: Group): Markup =>
  owner
    ? markup`<button type="button" class="collapsable" aria-expanded="false"><span class="rowIcon iceBtnTreeOpen_false"></span>${owner.name}<small></small></button>
      <div class="collapsableContent" hidden>${templates.map(row)}</div>`
    : markup`${templates.map(row)}`

/**
 * The new state of the class `opened` decides the other three. The content must directly follow
 * its header, as `group` writes it.
 */
function toggle(header: Element): void {
  const isOpen = header.classList.toggle('opened')
  header.ariaExpanded = String(isOpen)
  header.nextElementSibling!.toggleAttribute('hidden', !isOpen)
  header.querySelector('.rowIcon')!.className = `rowIcon iceBtnTreeOpen_${isOpen}`
}

/**
 * Held weakly, so an entry doesn't keep a discarded element alive. A second list on the same
 * element takes the place of the first.
 */
const lists = new WeakMap<Element, TemplatesList>()

export const templatesListOf = (element: Element | undefined): TemplatesList | undefined =>
  element && lists.get(element)

/**
 * Shows the templates as radio buttons in a given element. `refresh` fetches them and passes them
 * to `render`, or offers a retry; the choice itself lives only in the radio buttons and is read
 * from there when asked for.
 */
class TemplatesList {
  readonly #element: HTMLElement
  readonly #options: TemplatesListOptions
  /** In the order of their radio buttons. */
  #templates: ClaimTemplate[] = []
  /**
   * The number of the latest request, by which `refresh` recognizes an outdated reply.
   */
  #requests = 0

  constructor(element: HTMLElement, options: Partial<TemplatesListOptions> = {}) {
    this.#element = element
    // An option passed explicitly as undefined overrides its default, because the spread copies
    // it.
    this.#options = { withOpen: true, sources: [], refreshOnCreate: true, ...options }
    lists.set(element, this)
    element.classList.add('templatesList')
    // Both listeners sit on the element itself, so they outlast every exchange of its contents.
    element.addEventListener('click', ({ target }) => {
      // The click may land on the icon or the name inside the header.
      const header = (target as Element).closest('.collapsable')
      if (header) toggle(header)
    })
    element.addEventListener('change', () => this.#nameChoice())
    if (this.#options.refreshOnCreate) void this.refresh()
  }

  /** Never rejects: a failure is told in the list's place. */
  async refresh(): Promise<void> {
    const own = (this.#requests += 1)
    setMarkup(this.#element, markup`<div class="ZAVThrobber"></div>`)
    const templates = await zavInstance
      .ajaxCallApiDispatcher<ClaimTemplate[]>('zelkoraV1', {
        url: '/templates',
        params: { sources: this.#options.sources, embedded: ['owner', 'networkType'] },
        // Inside another site there is no cookie.
        data: zavInstance.external ? { cid: zavInstance.cid } : null,
        global: false,
      })
      .catch(() => null)
    // After two quick calls the first holds 1 while the counter is at 2, so its reply is dropped,
    // even if it arrives last.
    if (own !== this.#requests) return
    // A failed request has become null. That, like any other reply that is no array, leads to the
    // retry.
    if (Array.isArray(templates)) this.render(templates)
    else this.#offerRetry()
  }

  render(templates: ClaimTemplate[]): void {
    const open = { name: 'OPEN', networkType: { name: 'OPEN' } }
    this.#templates = this.#options.withOpen ? [open, ...templates] : templates
    // Can only appear without the entry "OPEN", which otherwise keeps the list from being empty.
    const none = this.#templates.length === 0 && markup`<p>${message('common.lbl.emptyrecords')}</p>`
    setMarkup(this.#element, markup`<div role="radiogroup">${groupsOf(this.#templates).map(group)}${none}</div>`)
    // The first row is chosen from the start. Setting the attribute fires no change event, so the
    // headers have to be updated by hand afterwards.
    this.#element.querySelector('input')?.toggleAttribute('checked', true)
    this.#nameChoice()
  }

  /**
   * The position of the checked radio button is the index of its template: the third button gives
   * index 2. With none checked, as during loading or after a failure, the index is -1 and the
   * result null.
   */
  getSelected(): ClaimTemplate | null {
    return this.#templates[[...this.#element.querySelectorAll('input')].findIndex(({ checked }) => checked)] ?? null
  }

  /** A closed group would hide what is sent. */
  #nameChoice(): void {
    for (const header of this.#element.querySelectorAll('.collapsable')) {
      const hasChoice = header.nextElementSibling!.querySelector(':checked')
      // Groups without the choice are emptied, or the name chosen before would remain in their
      // headers.
      header.querySelector('small')!.textContent = hasChoice ? this.getSelected()!.name : ''
    }
  }

  #offerRetry(): void {
    const notice = createElement(markup`<p role="alert">${message('vehicleRepair.lbl.templatesNotLoaded')}
      <button type="button" class="webButton">${message('mervalo.btn.retry')}</button></p>`)
    notice.querySelector('button')!.addEventListener('click', () => void this.refresh())
    this.#element.replaceChildren(notice)
  }
}

export const templatesList = (element: HTMLElement, options?: Partial<TemplatesListOptions>): TemplatesList =>
  new TemplatesList(element, options)
