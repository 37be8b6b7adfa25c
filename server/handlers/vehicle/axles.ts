/*
 * Serves the axles of a case's vehicle, with the tyres on them, in four lists: serial, mounted,
 * unmounted and spare. Each request first brings these lists to the right length with `fitAxles`.
 * Changes then go through `changeAxles`, which checks the lock, lets the handler work on the
 * record's own lists, stamps and stores the case, and answers with what the handler returned. Axle
 * numbers count from 1 and list positions from 0, so the code keeps converting between them.
 */
import { findingsOf, followersOf, takeSize } from '../../../www/app/vehicle/tyres/axleFormula.ts'
import { languageOf, ok, Refusal, type Call, type Handlers } from '../../handler.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { emptyAxle, type AxleKind, type AxleRecord, type AxlesByKind } from '../../vehicleCatalogue/axles.ts'
import { findTyre } from '../../vehicleCatalogue/tyres.ts'
import { rewordAxle } from '../../vehicleCatalogue/wordings.ts'
import { caseOf, storeCase } from '../cases/access.ts'
import { applyEdits, stampSections, type Edit } from '../cases/edits.ts'
import { checkLock } from '../cases/locks.ts'

/**
 * The number of axles is entered data. Without a bound, a mistyped total of 5000000 would build
 * that many records, twice.
 */
const mostAxles = 99

/** Gives the case one mounted and one unmounted record for each of its axles. Without a number of axles the lists stay as they are. */
function fitAxles(record: CaseRecord): AxlesByKind {
  // A total of 3 gives 3 axles, 120 gives 99, and an entered 0 gives none. A missing or empty
  // total falls back to the length of the mounted list, or to 0 if there is none.
  const { vehicle_axle: held, vehicle_number_of_axles_total: total } = record.vehicle_data
  // A case that was offline holds the empty text where a number was removed.
  const count = Math.min(Number(String(total ?? '') || (held?.mounted?.length ?? 0)), mostAxles)
  // The members of `emptyAxle` are spread last and win, so each record gets those for its present
  // position and keeps its other entries. Records beyond the length are dropped.
  const fitted = (kind: AxleKind, length: number): AxleRecord[] =>
    Array.from({ length }, (_, index) => ({ ...held?.[kind]?.[index], ...emptyAxle(record, kind, index + 1) }))
  record.vehicle_data.vehicle_axle = {
    serial: fitted('serial', 2),
    mounted: fitted('mounted', count),
    unmounted: fitted('unmounted', count),
    spare: fitted('spare', held?.spare?.length || 1),
  }
  return record.vehicle_data.vehicle_axle
}

type Axles = AxlesByKind | AxleRecord[] | AxleRecord

const isOne = (axles: Axles): axles is AxleRecord => 'axle_number' in axles

function answer(call: Call, axles: Axles) {
  // The wording for the user's language goes into a copy, so that it does not end up in the case.
  const content = structuredClone(axles)
  for (const axle of isOne(content) ? [content] : Object.values(content).flat()) rewordAxle(axle, languageOf(call))
  return ok({ content })
}

function changeAxles(call: Call, work: (axles: AxlesByKind, record: CaseRecord) => Axles) {
  const record = caseOf(call)
  checkLock(call, record, ['vehicle_data'])
  // A refusal thrown by the work skips the stamping and storing below.
  const changed = work(fitAxles(record), record)
  stampSections(call, record, { vehicle_data: {} })
  storeCase(call, record)
  return answer(call, changed)
}

function listOf(axles: AxlesByKind, kind = ''): AxleRecord[] {
  // `hasOwn` keeps inherited names such as `constructor` from passing as a kind; an absent kind is
  // refused too.
  if (!Object.hasOwn(axles, kind)) throw new Refusal(404, { resultCode: 'AxleNotFound' })
  return axles[kind as AxleKind]
}

function axleOf(axles: AxlesByKind, kind?: string, number?: string): AxleRecord {
  // Number 1 is position 0. A number of 0, one beyond the list or a text gives undefined, and so a
  // 404.
  const axle = listOf(axles, kind)[Number(number) - 1]
  if (!axle) throw new Refusal(404, { resultCode: 'AxleNotFound' })
  return axle
}

/** What a tyre of the catalogue brings along. */
function catalogueDataOf(call: Call, { op, path, value }: Edit): object {
  if (path !== 'tire_id' || op === 'remove') return {}
  const tyre = findTyre(languageOf(call), value)
  if (!tyre) throw new Refusal(404, { resultCode: 'TireNotFound' })
  const { description, manufacturer, price, tire_type } = tyre
  // Reports name the size with what the tyre may carry, and how fast.
  const dimension = `${tyre.dimension} ${tyre.load_index}${tyre.speed_index}`
  // The code and value of the former manufacturer are cleared, as they would contradict the new
  // name.
  const maker = { manufacturer, manufacturer_code: null, manufacturer_value: null }
  return { tire_title: description, dimension, ...maker, price, price_calculated: true, tire_type }
}

export const axleHandlers: Handlers = {
  vehicleAxles: {
    GET: (call) => {
      const record = caseOf(call)
      const axles = fitAxles(record)
      // `fitAxles` may have created or dropped records, so reading stores the case as well.
      storeCase(call, record)
      return answer(call, axles)
    },
    // The axle leaves the vehicle, and with it both sets of tyres.
    DELETE: (call) =>
      changeAxles(call, (axles, record) => {
        const position = axleOf(axles, 'mounted', call.parameters.axlenum).axle_number - 1
        for (const list of [axles.mounted, axles.unmounted]) list.splice(position, 1)
        // The total must be lowered before the lists are fitted again, or `fitAxles` would fill up
        // the gap. Of three axles without the second, the former third then becomes number 2.
        record.vehicle_data.vehicle_number_of_axles_total = axles.mounted.length
        return fitAxles(record)
      }),
  },
  vehicleAxlesPatch: {
    PATCH: (call) =>
      changeAxles(call, (axles) => {
        const axle = axleOf(axles, call.parameters.kind, call.parameters.axlenum)
        // Edits are applied one at a time, so what follows from each is worked out from the axle
        // as it stands then. A price sent after a `tire_id` thus wins over the price of the
        // catalogue.
        for (const edit of call.body as Edit[]) {
          applyEdits(axle, [edit])
          Object.assign(axle, followersOf(edit, axle), catalogueDataOf(call, edit))
        }
        return axle
      }),
  },
  vehicleAxlesReset: {
    PUT: (call) =>
      changeAxles(call, (axles, record) => {
        const list = listOf(axles, call.parameters.kind)
        for (const [index, { kind }] of list.entries()) list[index] = emptyAxle(record, kind, index + 1)
        return list
      }),
  },
  vehicleAxlesCopyFields: {
    PUT: (call) =>
      changeAxles(call, (axles, record) => {
        const source = axleOf(axles, call.parameters.kind, call.parameters.axle_number_from)
        const list = axles[source.kind]
        // The number of the source is also the position right after it, so only later axles are
        // overwritten. From the last axle nothing is copied, and the answer is an empty list.
        for (let index = source.axle_number; index < list.length; index++)
          list[index] = { ...source, ...findingsOf(list[index]!, source), ...emptyAxle(record, source.kind, index + 1) }
        return list.slice(source.axle_number)
      }),
  },
  vehicleAxlesCopyKind: {
    PUT: (call) =>
      changeAxles(call, (axles) => {
        const [sources, targets] = [listOf(axles, call.parameters.kindFrom), listOf(axles, call.parameters.kindTo)]
        // Only the size is handed over. A target without a counterpart, such as a third mounted
        // axle beside two serial ones, gets undefined.
        for (const [index, axle] of targets.entries()) takeSize(axle, sources[index]?.dimension)
        return targets
      }),
  },
}
