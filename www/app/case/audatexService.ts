/*
 * Tells from a case record whether its vehicles came from Audatex, and by which way, and passes
 * actions for that system on to the server. The checks read only the record they are given; just
 * the action needs the server.
 */
import type { CaseData } from '../entities/case.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'

const CONST = {
  AUDATEX: 'audatex',
  AUDATEX_EXCHANGE_FORMAT: 'SAXIF',
  AUDATEX_TARGETS: { VEHICLE: 'vehicle', QAPTER: 'qapter' },
  AUDATEX_ACTIONS: { IMPORT: 'import' },
  AUDATEX_STEPS: { GRAPHICAL_DAMAGE_CAPTURING: 'Graphic' },
  AUDATEX_IDENTIFICATION_SOURCES: { IMPORT: 'ZAZ_AX_IMPORT', QAPTER: 'ZAZ_AX_QAPTER' },
} as const

/** Cases whose vehicles come from the outside claims system Audatex. */
export class AudatexService {
  readonly CONST = CONST
  readonly #server: Pick<ServerRequests, 'post'>

  constructor(server: Pick<ServerRequests, 'post'>) {
    this.#server = server
  }

  /** `source` is one of the identification sources; any without one. */
  caseHasAudatexVehicle(record: CaseData, source?: string, andAlsoSelected?: boolean): boolean {
    // Only an undefined selection falls back to the case's own id: a record with id '7' and no
    // `vehicles_selected` looks for vehicle '7'. A null is kept as it is.
    const selected = record.vehicles_selected === undefined ? (record.id ?? '') : record.vehicles_selected
    // One and the same vehicle must meet all conditions. An imported vehicle beside a selected one
    // of another origin gives false with `andAlsoSelected`, and true without it. A record without
    // `sub_vehicles` gives false.
    return (record.sub_vehicles ?? []).some(
      ({ id, exchange_format, vehicle_identification_source }) =>
        exchange_format === CONST.AUDATEX_EXCHANGE_FORMAT &&
        (!source || vehicle_identification_source === source) &&
        (!andAlsoSelected || id === selected),
    )
  }

  caseHasAudatexVehicleFromImport(record: CaseData, andAlsoSelected?: boolean): boolean {
    return this.caseHasAudatexVehicle(record, CONST.AUDATEX_IDENTIFICATION_SOURCES.IMPORT, andAlsoSelected)
  }

  caseHasAudatexVehicleFromQapter(record: CaseData, andAlsoSelected?: boolean): boolean {
    return this.caseHasAudatexVehicle(record, CONST.AUDATEX_IDENTIFICATION_SOURCES.QAPTER, andAlsoSelected)
  }

  /** Has the server run an action over there. */
  performAudatexTargetActionForCase(caseId: string, target: string, action?: string, step?: string): Promise<unknown> {
    // oxlint-disable-next-line typescript/prefer-promise-reject-errors -- callers read the text
    if (!caseId || !target) return Promise.reject('CaseService: insufficient or incorrect params provided')
    // Empty `action` and `step` are left out of the request altogether.
    return this.#server.post('caseAudatex', { caseId, target, ...(action && { action }), ...(step && { step }) })
  }
}
