/*
 * Holds the workflow's endpoints for the open case and invoice and keeps the controls tied to them
 * up to date. Setting a collection stores it and then tells the observers of that target, which
 * ask the service whether their endpoint is blocked. The directive makes one such observer for
 * each element, registers it on mounting and removes it before unmounting. A change of page
 * replaces both the endpoints and the observer sets, and a failed navigation puts the former ones
 * back.
 */
import type { ObjectDirective } from 'vue'
import type { Router } from 'vue-router'
import type { I18nService } from '../shell/i18nService.ts'
import { WorkflowEndpointItemCollection } from './workflowItems.ts'

type WorkflowTarget = 'case' | 'invoice'

/** What the workflow says about the open case or invoice. */
interface HeldEndpoints {
  id: string | undefined
  endpoints: WorkflowEndpointItemCollection
}

/** Wants to know when endpoints have been replaced. */
interface EndpointObserver {
  onEndpointsUpdate(): void
}

/** Knows which actions the workflow of the open case forbids. */
export class DisabledByWorkflowService {
  /**
   * Empty until the first set or reset; until then the getters give undefined and no endpoint
   * counts as disabled.
   */
  #held: Partial<Record<string, HeldEndpoints>> = {}
  #observers = this.#noObservers()
  readonly #translate: I18nService['translate']

  constructor({ translate }: Pick<I18nService, 'translate'>) {
    this.#translate = translate
  }

  #noObservers(): Map<string, Set<EndpointObserver>> {
    return new Map([
      ['case', new Set()],
      ['invoice', new Set()],
    ])
  }

  /**
   * Forgets the last case as soon as another page is wanted, before that page loads its own. When it does not open, the old one
   * stays as it was.
   */
  followRouter(router: Router): void {
    let before: (() => void) | undefined
    router.beforeEach((to, from) => {
      // A change of only the query or the hash stays on the same page and keeps its endpoints.
      if (to.path === from.path) return
      const [held, observers] = [this.#held, this.#observers]
      // A redirect runs this guard again before afterEach, when the fields are already reset;
      // `??=` keeps the first snapshot, which has the real ones. Keeping references is enough,
      // because reset puts in new objects and doesn't empty the old.
      before ??= () => {
        this.#held = held
        this.#observers = observers
      }
      this.reset()
    })
    router.afterEach((_to, _from, failure) => {
      if (failure) before?.()
      before = undefined
    })
  }

  getCaseEndPointItemCollection(): HeldEndpoints | undefined {
    return this.#held.case
  }

  setCaseEndPointItemCollection(caseId: string | undefined, endpoints: unknown): void {
    this.#set('case', caseId, endpoints)
  }

  getInvoiceEndPointItemCollection(): HeldEndpoints | undefined {
    return this.#held.invoice
  }

  setInvoiceEndPointItemCollection(invoiceId: string | undefined, endpoints: unknown): void {
    this.#set('invoice', invoiceId, endpoints)
  }

  #set(target: WorkflowTarget, id: string | undefined, given: unknown): void {
    // Anything that is neither an array nor a collection gives an empty collection, which blocks
    // nothing.
    const records = Array.isArray(given) ? given : []
    const endpoints =
      given instanceof WorkflowEndpointItemCollection
        ? given
        : new WorkflowEndpointItemCollection(this.#translate, `${target}_endpoints`, records)
    this.#held[target] = { id, endpoints }
    // Comes after the assignment, because observers read the new endpoints back through
    // endPointIsDisabled.
    for (const observer of this.#observers.get(target) ?? []) observer.onEndpointsUpdate()
  }

  endPointIsDisabled(endpointId: string, target: string): boolean {
    // Looks at own keys only, so a target such as 'constructor' finds nothing inherited.
    const held = Object.hasOwn(this.#held, target) ? this.#held[target] : undefined
    return held?.endpoints.getItemById(endpointId)?.getProperty('treatment') === 'BLOCKED'
  }

  addObserver(observer: EndpointObserver, target: string): void {
    this.#observers.get(target)?.add(observer)
  }

  removeObserver(observer: EndpointObserver, target: string): void {
    this.#observers.get(target)?.delete(observer)
  }

  reset(): void {
    // Observers go along with the endpoints, so controls of the page being left hear nothing of
    // the next case. They aren't told of the reset itself either.
    this.#observers = this.#noObservers()
    const nothing = (): HeldEndpoints => ({
      id: undefined,
      endpoints: new WorkflowEndpointItemCollection(this.#translate),
    })
    this.#held = { case: nothing(), invoice: nothing() }
  }
}

interface WfDisabled {
  endpoint: string
  target?: WorkflowTarget
  /** The control's own reason to be disabled. */
  disabled?: boolean
  /** Writes to the console what decides about the control. */
  debugging?: boolean
}

type Control = HTMLElement & { disabled?: boolean }

/** Keeps a control disabled, with a hint, while the workflow forbids its action. */
export class WfDisabledController implements EndpointObserver {
  #value: WfDisabled
  /**
   * Exactly what was last added to the title, so that it can be taken out again.
   */
  #hint = ''
  readonly #element: Control
  readonly #service: DisabledByWorkflowService
  readonly #text: string

  constructor(element: Control, value: WfDisabled, service: DisabledByWorkflowService, text: string) {
    this.#element = element
    this.#value = value
    this.#service = service
    this.#text = text
  }

  get target(): WorkflowTarget {
    return this.#value.target ?? 'case'
  }

  init(): void {
    this.#explain('starts', { disabled: this.#value.disabled })
    this.#service.addObserver(this, this.target)
    // Endpoints set before the control was mounted are not announced again, so the first check is
    // made here.
    this.onEndpointsUpdate()
  }

  update(value: WfDisabled): void {
    if (value.disabled !== this.#value.disabled)
      this.#explain('own condition changes', { before: this.#value.disabled, now: value.disabled })
    this.#value = value
    this.onEndpointsUpdate()
  }

  end(): void {
    this.#service.removeObserver(this, this.target)
  }

  onEndpointsUpdate(): void {
    const { endpoint, disabled = false } = this.#value
    const isBlocked = this.#service.endPointIsDisabled(endpoint, this.target)
    this.#explain('checks the workflow', { isBlocked })
    const isMarked = !disabled && isBlocked
    // With the text 'Locked', the title 'Choose (Locked)' first loses ' (Locked)' and then gets it
    // back if still blocked, so repeated checks add it once. A title that was replaced meanwhile
    // doesn't contain the hint and counts whole as the control's own. Without a title, the hint is
    // the bare text.
    const ownTitle = this.#hint ? this.#element.title.replace(this.#hint, '') : this.#element.title
    this.#hint = isMarked ? (ownTitle ? ` (${this.#text})` : this.#text) : ''
    if (this.#element.title !== ownTitle + this.#hint) this.#element.title = ownTitle + this.#hint
    // The own condition disables without a mark, as the hint would name the wrong reason.
    this.#element.disabled = disabled || isMarked
    this.#element.classList.toggle('wf-disabled', isMarked)
  }

  #explain(step: string, facts: object): void {
    const { endpoint, debugging } = this.#value
    if (debugging) console.warn(`wf-disabled: ${this.target} ${endpoint} ${step}`, facts)
  }
}

/**
 * `<button v-wf-disabled="{ endpoint: 'CASE_SALVAGE_MARKET_SELECTION', disabled: readOnly }">`: the control's own condition stands
 * here and not in `:disabled`, which would undo the workflow's.
 */
export function wfDisabledDirective(
  service: DisabledByWorkflowService,
  { translate }: Pick<I18nService, 'translate'>,
): ObjectDirective<HTMLElement, WfDisabled> {
  // Held weakly, so an entry doesn't keep a removed element in memory.
  const controllers = new WeakMap<HTMLElement, WfDisabledController>()
  return {
    mounted(element, { value }) {
      const text = translate('case.edit.message.disabled_by_workflow')
      const controller = new WfDisabledController(element, value, service, text)
      controllers.set(element, controller)
      controller.init()
    },
    // Vue calls this after renderings of the component, also when the value is the same, so an
    // update has to be repeatable.
    updated: (element, { value }) => controllers.get(element)?.update(value),
    beforeUnmount: (element) => controllers.get(element)?.end(),
  }
}
