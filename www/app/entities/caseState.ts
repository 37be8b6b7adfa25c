import { BaseSkeleton } from './entitySkeleton.ts'
import { deepMerge, type DataRecord } from './paths.ts'

interface CaseStateData {
  action_code: string | null
  action_value: string | null
  client_id: string
  sort_order: number | null
  state_code: string
  state_value: string
}

/** What happens to a case in this state, such as "LOCK_CASE". */
export interface CaseStateAction {
  code: string
  value: string
}

export const stateCodeOf = (state: CaseState): string => state.getProperty<string>('state_code') ?? ''

export const isGuid = (text: string): boolean => /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i.test(text)

/** A state that a case can be put in. */
export class CaseState extends BaseSkeleton<CaseStateData> {
  action: CaseStateAction | undefined

  constructor(record?: DataRecord, availableActions: CaseStateAction[] = []) {
    const defaults: CaseStateData = {
      action_code: null,
      action_value: null,
      client_id: '',
      sort_order: null,
      state_code: '',
      state_value: '',
    }
    super(deepMerge(defaults, record))
    const code = this.getProperty('action_code')
    if (code) this.action = availableActions.find((action) => action.code === code)
  }

  /** States that a client defined have a GUID for a code; the others exist for everybody. */
  isDefault(): boolean {
    const code = this.getProperty<string>('state_code')
    return Boolean(code) && !isGuid(code as string)
  }

  setActionProperties(): this {
    this.setProperty('action_code', this.action?.code || null)
    return this.setProperty('action_value', this.action?.value || null)
  }
}
