/** Identifying a vehicle by the VIN, the type-approval number or the e-code that its case holds. */
import { languageOf, ok, Refusal, type Call, type Handlers } from '../../handler.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { builtOn, kbaDataOf, oddVins, vehicleOfVin, vehiclesOfKba } from '../../vehicleCatalogue/candidates.ts'
import {
  choiceMembers,
  classifyVehicle,
  lockVehicle,
  nameVehicle,
  removeVehicle,
  setConstructionTime,
} from '../../vehicleCatalogue/identify.ts'
import { vehicleOfECode } from '../../vehicleCatalogue/searchTree.ts'
import { levels, wordingIn } from '../../vehicleCatalogue/types.ts'
import { caseOf } from '../cases/access.ts'
import { changeVehicle } from './identification.ts'
import { mayQuery } from './queryRights.ts'

/**
 * Each entry is a pair, English first and German second, from which `say` picks by the language of
 * the call.
 */
const texts = {
  notFound: ['VIN not found', 'FIN nicht gefunden'],
  incomplete: [
    'A VIN has 17 characters. Please compare it with the vehicle.',
    'Eine FIN hat 17 Zeichen. Bitte vergleichen Sie sie mit dem Fahrzeug.',
  ],
  unknown: [
    'No vehicle is known under this VIN. Check it, or choose the vehicle from the catalogue.',
    'Unter dieser FIN ist kein Fahrzeug bekannt. Prüfen Sie sie, oder wählen Sie das Fahrzeug aus dem Katalog.',
  ],
  locked: ['VIN locked', 'FIN gesperrt'],
  whyLocked: [
    'The manufacturer has locked this VIN for queries.',
    'Der Hersteller hat diese FIN für Abfragen gesperrt.',
  ],
  unknownECode: ['No vehicle is known under this e-code.', 'Unter diesem E-Code ist kein Fahrzeug bekannt.'],
} as const
const say = (call: Call, text: keyof typeof texts): string => wordingIn(languageOf(call), texts[text])

/**
 * Such a refusal is returned, not thrown, so a query that runs inside `changeVehicle` still goes
 * on to stamp and store the case.
 */
const refused = (resultCode: string) => ({ resultCode, responseStatus: 200 })

/** What a query finds takes the place of whatever was chosen or typed before. */
function startAnew(record: CaseRecord): void {
  removeVehicle(record, '')
  record.vehicle_data.vehicle_manual = false
}

/**
 * The checks run from the cheapest to the lookup: the right to query, the length, the special
 * beginnings, then the catalogue. `startAnew` is called only on the paths that have found
 * something, so a query without a result leaves the chosen vehicle as it was.
 */
function queryVin(call: Call, record: CaseRecord) {
  if (!mayQuery(call, 'VIN')) return refused('NoCredentials')
  const language = languageOf(call)
  const data = record.vehicle_data
  const vin = data.vehicle_vin ?? ''
  const noResult = (title: keyof typeof texts, message: keyof typeof texts) => ({
    ...refused('NoVinResult'),
    content: { title: say(call, title), message: say(call, message) },
  })
  // A missing VIN was read as an empty text, so it gets the same answer as one with 16 characters.
  // The special beginnings below are tested only on VINs of full length.
  if (vin.length !== 17) return noResult('notFound', 'incomplete')
  if (vin.startsWith(oddVins.locked.start)) return { ...noResult('locked', 'whyLocked'), additional_code: 'vin.locked' }
  // Several vehicles fit, so the candidates go out for a choice and the record's vehicle fields
  // stay untouched.
  if (vin.startsWith(oddVins.several.start))
    return ok({ additional_code: 'vin.multiple.results', content: kbaDataOf(oddVins.several.fitting, language) })
  if (vin.startsWith(oddVins.modelOnly.start)) {
    startAnew(record)
    // Only the first three levels are filled in. No e-code is set here, and the answer's
    // additional code tells the app that more has to be chosen.
    for (const level of levels.slice(0, 3))
      Object.assign(data, choiceMembers(level, oddVins.modelOnly.vehicle[level], language))
    return ok({ additional_code: 'vin.ecode.missing.used.additional.information' })
  }
  const vehicle = vehicleOfVin(vin)
  if (!vehicle) return noResult('notFound', 'unknown')

  // The old choice must be cleared before the new one is written, or the clearing would hit the
  // new values.
  startAnew(record)
  nameVehicle(data, vehicle, language)
  classifyVehicle(data, vehicle, language)
  setConstructionTime(data, builtOn(vin))
  // This copies what `setConstructionTime` has just written, so it has to come after that call.
  data.vehicle_construction_time_vin = data.vehicle_construction_time
  data.vehicle_construction_time_by = 'vin'
  lockVehicle(record, language, true)
  return ok({})
}

/**
 * Reads the case but changes nothing, which is why its route does without `changeVehicle` and its
 * lock check. A field that holds only blanks is trimmed to an empty text and counts as missing.
 */
function queryKba(call: Call) {
  if (!mayQuery(call, 'KBA')) return refused('NoCredentials')
  const numbers = String(caseOf(call).vehicle_data.vehicle_kba_numbers ?? '').trim()
  if (!numbers) return refused('KBANumberMissing')
  const candidates = vehiclesOfKba(numbers)
  return candidates.length > 0 ? ok({ content: kbaDataOf(candidates, languageOf(call)) }) : refused('NotFound')
}

function queryECode(call: Call, record: CaseRecord) {
  const data = record.vehicle_data
  // The vehicle is looked up before `startAnew`, so an unknown code throws while the previous
  // choice is still in place, and `changeVehicle` stores nothing.
  const vehicle = vehicleOfECode(String(data.vehicle_zav_e_code ?? ''))
  if (!vehicle) throw new Refusal(404, { resultCode: 'NotFound', message: say(call, 'unknownECode') })
  startAnew(record)
  nameVehicle(data, vehicle, languageOf(call))
  // An e-code says nothing about the market.
  classifyVehicle(data, { ...vehicle, markets: [] }, languageOf(call))
  return ok({})
}

export const vehicleQueryHandlers: Handlers = {
  caseVinQuery: { PUT: (call) => changeVehicle(call, (record) => queryVin(call, record)) },
  kbaQuery: { PUT: queryKba },
  caseZavCodeQuery: { PUT: (call) => changeVehicle(call, (record) => queryECode(call, record)) },
  // The request is taken; there is no manufacturer here who would answer it.
  unlockVIN: { PUT: (call) => ok({ caseId: caseOf(call).id }) },
}
