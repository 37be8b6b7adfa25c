/*
 * Turns questions about workflows into GET requests, and the creation of a case or an invoice into
 * a POST. The reading methods list their arguments from the top level down and pass them to one
 * private reader, which checks the required ones and names each by its position. A single workflow
 * sits on top of this: it loads its settings through the service, keeps them by type, and adds a
 * reference to itself to the data of whatever is created by it.
 */
import { markRaw } from 'vue'
import { EntitySkeleton } from '../entities/entitySkeleton.ts'
import { clone, type DataRecord } from '../entities/paths.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'
import type { StatusEnvelope } from '../shell/types.ts'

const CONST = {
  WORKFLOW_SECTIONS: {
    case: { DEFAULTS: 'defaults', VISIBILITY: 'visibility', TRIGGERS_STATES: 'triggers_states', RULES: 'rules' },
    invoice: { DEFAULTS: 'defaults' },
  },
  TARGETS: { CASE: 'case', INVOICE: 'invoice' },
  SETTINGS_TYPES: {
    VEHICLE: 'vehicle',
    PARTICIPANTS: 'participants',
    CALCULATION: 'calculation',
    TEXT_BLOCKS: 'textblocks',
    DISTRIBUTION: 'distribution_jobs',
    STATE_ASSESSMENT: 'stateassessments',
    INVOICE: 'invoice',
    PAGE_VISIBILITY: 'pages',
    INVOICE_GENERAL: 'general',
    INVOICE_POSITIONS: 'positions',
  },
  ENDPOINT_TREATMENTS: { UNTREATED: 'UNTREATED', BLOCKED: 'BLOCKED' },
} as const

type Answer = Promise<StatusEnvelope<DataRecord>>

/** The levels of the configuration from the top, as the address names them. */
const levels = ['workflowTarget', 'workflowId', 'section', 'settingsType', 'itemId', 'component']

/** Reads how a company has set up the work on its cases and invoices, and creates new ones by it. */
export class WorkflowService {
  readonly CONST = CONST
  readonly #server: Pick<ServerRequests, 'get' | 'post'>

  constructor(server: Pick<ServerRequests, 'get' | 'post'>) {
    this.#server = server
  }

  getWorkflows(target: string): Answer {
    return this.#read('getWorkflows', [target], 1)
  }

  /**
   * Only the target is required. Without a workflowId the request still carries that key, with the
   * value undefined.
   */
  getWorkflow(target: string, workflowId?: string): Answer {
    return this.#read('getWorkflow', [target, workflowId], 1)
  }

  getWorkflowSection(target: string, workflowId: string, section: string): Answer {
    return this.#read('getWorkflowSection', [target, workflowId, section], 0)
  }

  getWorkflowSettings(target: string, workflowId: string, section: string, settingsType: string): Answer {
    return this.#read('getWorkflowSettings', [target, workflowId, section, settingsType], 4)
  }

  getWorkflowSettingsComponents(
    target: string,
    workflowId: string,
    section: string,
    settingsType: string,
    component?: string,
  ): Answer {
    // The undefined keeps the place of the itemId. Without it the component would move up to
    // position 4 and be sent as an itemId.
    const named = [target, workflowId, section, settingsType, undefined, component]
    return this.#read('getWorkflowSettingsComponents', named, 4)
  }

  getWorkflowSettingsItem(
    target: string,
    workflowId: string,
    section: string,
    settingsType: string,
    itemId: string,
  ): Answer {
    return this.#read('getWorkflowSettingsItem', [target, workflowId, section, settingsType, itemId], 5)
  }

  getWorkflowSettingItemComponents(
    target: string,
    workflowId: string,
    section: string,
    settingsType: string,
    { itemId, component }: { itemId: string; component: string },
  ): Answer {
    const named = [target, workflowId, section, settingsType, itemId, component]
    return this.#read('getWorkflowSettingItemComponents', named, 6)
  }

  /** Creates a case or an invoice. */
  createTarget(target: string, data: DataRecord): Answer {
    return this.#server.post('workflowTarget', { workflowTarget: target }, data)
  }

  /**
   * `required` counts from the front of `named`, and an empty string counts as missing. The method
   * isn't async, so the error is thrown at once and not as a rejected promise; in an async caller
   * such as loadSettings it becomes a rejection.
   */
  #read(operation: string, named: (string | undefined)[], required: number): Answer {
    if (named.slice(0, required).some((value) => !value))
      throw new Error(`WorkflowService - Invalid parameters received for method => ${operation}`)
    // The position decides the name: ['case', '7', 'rules'] becomes workflowTarget 'case',
    // workflowId '7' and section 'rules'. The order of `named` must therefore follow `levels`.
    return this.#server.get('workflow', Object.fromEntries(named.map((value, index) => [levels[index], value])))
  }
}

export interface WorkflowReference {
  id: string | null
  client_id: string | null
  external_id: string | null
  target: string
  name: string
  active: boolean
}

/** A workflow as the user chooses it for a new case. */
export class WorkflowSimple extends EntitySkeleton<WorkflowReference> {
  /** Loaded settings by their type. */
  $settings: Record<string, DataRecord> = {}
  readonly $workflowService: WorkflowService

  constructor(workflowService: WorkflowService, record: Partial<WorkflowReference> = {}) {
    const defaults = { id: null, client_id: null, external_id: null, target: '', name: '', active: false }
    super({ ...defaults, ...clone(record) })
    // A page which makes the reference reactive must not wrap the service, too.
    this.$workflowService = markRaw(workflowService)
  }

  /**
   * Both names are put in lower case, so 'VEHICLE' is requested and stored as 'vehicle'. A
   * workflow without an id passes an empty one, which rejects before a request is sent. When
   * loading fails, settings stored earlier under this type stay.
   */
  async loadSettings(section = '', settingsType = ''): Promise<void> {
    const type = settingsType.toLowerCase()
    const { target = '', id } = this.data ?? {}
    const answer = await this.$workflowService.getWorkflowSettings(target, id ?? '', section.toLowerCase(), type)
    // An answer without data leaves an empty record, so a type that was loaded differs from one
    // that was not.
    this.$settings[type] = answer.data ?? {}
  }

  /** Creates a case or an invoice by this workflow; gives its record. */
  async createTarget(data: DataRecord = {}): Promise<DataRecord | undefined> {
    const { target = '', id, name } = this.data ?? {}
    // The reference is written into the caller's own object, replacing a `workflow` already there.
    // Without an id the data go out as they came.
    if (id) data.workflow = { target, id, name }
    return (await this.$workflowService.createTarget(target, data)).data
  }
}
