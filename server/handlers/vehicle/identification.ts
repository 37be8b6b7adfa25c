/** The search tree of a case's vehicle and of its reference vehicles. */
import { resources } from '../../../www/app/shell/resources.ts'
import { fail, languageOf, ok, success, type Call, type Handlers } from '../../handler.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { choiceMembers, constructionPeriod, removeVehicle } from '../../vehicleCatalogue/identify.ts'
import {
  choicesFor,
  eCodeOf,
  groupsFor,
  isSpecial,
  levelsOf,
  vehicleIn,
  type Subject,
} from '../../vehicleCatalogue/searchTree.ts'
import { wordingIn, type Choice, type Group, type Level } from '../../vehicleCatalogue/types.ts'
import { caseOf, storeCase } from '../cases/access.ts'
import { stampSections } from '../cases/edits.ts'
import { checkLock } from '../cases/locks.ts'

/**
 * The result is a suffix, and handlers append it to field names to address one of the vehicles
 * that a case holds. The empty suffix means the case's own vehicle. When both flags are 'true',
 * the phantom wins.
 */
const subjectOf = ({ query }: Call): Subject =>
  query.phantom === 'true' ? '_phantom' : query.uvt === 'true' ? '_uvt' : ''

/**
 * The stored code goes out as the key, and only the value depends on the language of the call.
 */
const optionsAnswer = (call: Call, choices: Choice<unknown>[]) =>
  ok({ content: choices.map(({ code, name }) => ({ key: code, value: wordingIn(languageOf(call), name) })) })

/** Stores what `change` does to the vehicle, and gives its answer. */
export function changeVehicle<Answer>(call: Call, change: (record: CaseRecord) => Answer): Answer {
  const record = caseOf(call)
  // The lock is checked before `change` touches the record. If either of them throws, the stamp
  // and the store are skipped. An answer that merely reports a failure is not thrown, so the
  // section is still stamped and the case stored.
  checkLock(call, record, ['vehicle_data'])
  const answer = change(record)
  stampSections(call, record, { vehicle_data: {} })
  storeCase(call, record)
  return answer
}

function compileECode(call: Call, { vehicle_data: data }: CaseRecord) {
  const subject = subjectOf(call)
  const vehicle = vehicleIn(data, subject)
  // A special vehicle that is not in the tree counts as success and gets no e-code. This holds
  // only for the case's own vehicle, because the empty subject is required here.
  if (!vehicle && !subject && isSpecial(data)) return success()
  if (!vehicle) {
    const message = ['The vehicle is not completely chosen yet.', 'Das Fahrzeug ist noch nicht ganz gewählt.'] as const
    return { ...fail('case.business.soap-call-error'), message: wordingIn(languageOf(call), message) }
  }
  // An only option may have been passed over without being stored.
  for (const level of levelsOf(subject).filter((name) => !data[name + subject]))
    Object.assign(data, choiceMembers(level + subject, vehicle[level], languageOf(call)))
  // The suffix keeps the codes apart: for a phantom the field is `vehicle_zav_e_code_phantom`.
  data[`vehicle_zav_e_code${subject}`] = eCodeOf(vehicle)
  return success()
}

/**
 * Each key of the resource table becomes one route. A key ending in `_phantom` is cut into the
 * bare field and the subject `_phantom`; a key without such an ending leaves an empty subject,
 * since the slice then starts at its end.
 */
const fieldHandlers = Object.keys(resources.vehicleIdentification).map((key) => {
  const field = key.replace(/_(phantom|uvt)$/, '') as Level | Group
  const subject = key.slice(field.length) as Subject
  const GET = (call: Call) => optionsAnswer(call, choicesFor(caseOf(call).vehicle_data, subject, field))
  return [`vehicleIdentification.${key}`, { GET }] as const
})

export const identificationHandlers: Handlers = {
  ...Object.fromEntries(fieldHandlers),
  zavClassificationGroups: {
    GET: (call) => {
      const subject = subjectOf(call)
      // Group and suffix are joined again here, the reverse of the split in `fieldHandlers`.
      return ok({ content: groupsFor(caseOf(call).vehicle_data, subject).map((group) => ({ value: group + subject })) })
    },
  },
  vehicleIdentMarketIndexes: {
    // Without a completely chosen vehicle the list is empty instead of an error.
    GET: (call) => optionsAnswer(call, vehicleIn(caseOf(call).vehicle_data, subjectOf(call))?.markets ?? []),
  },
  constructionPeriods: {
    GET: (call) => ok({ content: constructionPeriod(vehicleIn(caseOf(call).vehicle_data, subjectOf(call))) }),
  },
  caseZavCodeCompile: { PUT: (call) => changeVehicle(call, (record) => compileECode(call, record)) },
  removeVehicle: {
    PUT: (call) => {
      changeVehicle(call, (record) => removeVehicle(record, subjectOf(call)))
      return ok({})
    },
  },
}
