/** Refuses a body that an operation can't work with, before it has changed anything. */
import { unreadable, type Call, type Method, type Operation } from './handler.ts'
import { isRecord } from './records.ts'

const isList = (body: unknown): body is Record<string, unknown>[] => Array.isArray(body) && body.every(isRecord)

/** Each names the field that it changes. */
const areEdits = (body: unknown): boolean =>
  isList(body) && body.every(({ path }) => typeof path === 'string' && /[^./]/.test(path))

const isRecordOrNone = (body: unknown): boolean => body === undefined || isRecord(body)

type Check = (body: unknown, call: Pick<Call, 'parameters' | 'query'>) => boolean

/** A PATCH takes edits, unless it stands here; of the others, those take any body or none that don't. */
const checks: Partial<Record<`${Method} ${Operation}`, Check>> = {
  'PUT casePatch': areEdits,
  'PUT caseCalculationsPatch': areEdits,
  'PUT caseEquipmentPatch': areEdits,
  'PUT caseParticipantsPatch': areEdits,
  'PUT casePatchInspection': areEdits,

  'POST caseDistributionJobFile': isList,
  'POST contentStoreVehicleFiles': (body, { parameters }) => parameters.fileId !== 'anonymize' || isList(body),
  'PUT printConf': isList,
  'PUT userWidgets': (body, { query }) => (query.id ? isRecord(body) : isList(body)),

  'PATCH caseVehicleIdentCheck': isRecord,
  'POST addressbookContacts': isRecord,
  'PUT addressbookContacts': isRecord,
  'POST case': isRecordOrNone,
  'PUT case': isRecord,
  'POST caseAudatex': isRecord,
  'POST caseDistributionJobDocsAdd': isRecord,
  'POST caseDistributionJobs': isRecord,
  'POST caseEquipmentAdd': isRecord,
  'PUT caseEquipmentManual': (body) => isRecord(body) && Object.values(body).every(isList),
  'PUT caseNumberSettings': (body) => isRecord(body) && isList(body.offices),
  'POST caseParticipants': isRecord,
  'POST caseParticipantsBodyShop': (body, { query }) => Boolean(query.copy_from) || isRecord(body),
  'POST caseParticipantsContactPerson': isRecord,
  'POST caseSalvageBids': isRecord,
  'POST clientUsers': isRecord,
  'PUT contentStoreVehicleFilesMeta': (body) => isRecord(body) && isRecord(body.fileinfo),
  'POST forgottenPassword': isRecord,
  // A file of any kind; what it holds is judged on the way in.
  'POST importToCaseForService': (body) => (body ?? null) !== null,
  'POST login': isRecord,
  'POST multiLogin': isRecord,
  'POST offices': isRecord,
  'PUT offices': isRecord,
  'POST supportAccess': isRecord,
  'POST userWidgets': isRecord,
  'POST vehicleBodiesEquipment': isRecord,
  'POST vehicleNotes': isRecord,
  'PUT vehicleNotes': isRecord,
  'POST workflowTarget': isRecordOrNone,
}

export function checkBody(operation: Operation, method: Method, call: Omit<Call, 'session' | 'world'>): void {
  const isSound = checks[`${method} ${operation}`] ?? (method === 'PATCH' ? areEdits : undefined)
  if (isSound && !isSound(call.body, call)) throw unreadable(call)
}
