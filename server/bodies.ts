/** Refuses a body that an operation can't work with, before it has changed anything. */
import type { FastifyError, FastifyReply, FastifyRequest } from 'fastify'
import { languageOf, Refusal, unreadable, type Call, type Method, type Operation } from './handler.ts'
import { isRecord } from './records.ts'
import { textIn } from './language.ts'

const isList = (body: unknown): body is Record<string, unknown>[] => Array.isArray(body) && body.every(isRecord)

/** Each names the field that it changes. */
const areEdits = (body: unknown): boolean =>
  isList(body) && body.every(({ path }) => typeof path === 'string' && /[^./]/.test(path))

/** A record whose members of these names are texts, or left out. */
const hasTexts =
  (...names: string[]) =>
  (body: unknown): boolean =>
    isRecord(body) && names.every((name) => body[name] === undefined || typeof body[name] === 'string')

const isRecordOrNone = (body: unknown): boolean => body === undefined || isRecord(body)

type Check = (body: unknown, call: Pick<Call, 'parameters' | 'query'>) => boolean

/** What doesn't stand here takes edits when it is a PATCH, else any body or none. */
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
  'POST forgottenPassword': hasTexts('email'),
  // A file of any kind; what it holds is judged on the way in.
  'POST importToCaseForService': (body) => (body ?? null) !== null,
  'POST login': hasTexts('cred1', 'cred2'),
  'POST multiLogin': hasTexts('cred1', 'client_id'),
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

const tooLarge = {
  en: 'This is too large to be sent to the server.',
  de: 'Das ist zu groß, um es an den Server zu senden.',
}

/** What is no JSON, or too much, never gets to an operation. Fastify refuses it in words for developers. */
export function refuseUnread(error: FastifyError, request: FastifyRequest, reply: FastifyReply): FastifyReply {
  const call = { headers: { 'accept-language': request.headers['accept-language'] } }
  const refusals: Record<number, () => Refusal> = {
    400: () => unreadable(call),
    413: () => new Refusal(413, { resultCode: 'TooLarge', message: textIn(languageOf(call), tooLarge) }),
  }
  const refusal = refusals[error.statusCode ?? 500]?.()
  if (!refusal) throw error
  return reply.code(refusal.status).send(refusal.body)
}
