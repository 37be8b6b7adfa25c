/*
 * Serves the damage sketch of a calculation: its drawings, the parts that can be marked, and the
 * marks themselves. Reading derives the marks from the positions of the contract through
 * damagesOf, so no separate list of damage has to be kept in step. Writing goes through
 * changeDamage, which refuses a contract with other positions before the edit runs. The addresses
 * carry sketch ids, which partIn turns into part numbers for the functions that work on the
 * contract.
 */
import { FileAnswer, languageOf, Refusal, success, type Call, type Handlers } from '../../handler.ts'
import { changeContract, type Contract } from '../../offlineService/contracts.ts'
import { existingContract } from '../../contracts/toCase.ts'
import { repairToAskFor } from '../../sampleCar/fittedParts.ts'
import { sketchedParts, sketchIdOf, sketchMarkup, sketchViews } from '../../sampleCar/sketch.ts'
import { contractOf } from '../../offlineService/contractOfCalculation.ts'
import { caseOf } from '../cases/access.ts'
import { calculationOf, change } from '../cases/calculations.ts'
import { damagesOf, damageTypesOf, hasOtherPositions, removeDamage, storeDamage } from './damages.ts'
import { textIn } from '../../language.ts'

/** What every record of a capture repeats. Refuses a case or calculation that the user can't see. */
function idsOf(call: Call) {
  const record = caseOf(call)
  return { client_id: record.client_id, vehicle_id: record.id, fasttrack_id: calculationOf(call, record).id }
}

function parts(call: Call) {
  const ids = idsOf(call)
  return sketchedParts.map((dvn) => ({
    ...ids,
    id: sketchIdOf(dvn),
    damage_types: damageTypesOf(dvn),
    equipment_process: repairToAskFor(dvn),
  }))
}

function configuration(call: Call) {
  // Anything but the text "true", a missing parameter included, gives the first view alone. The
  // slice keeps it a list, so one image and several take the same path below.
  const views = call.query.multiple_images === 'true' ? sketchViews : sketchViews.slice(0, 1)
  const images = views.map((view, index) => ({
    image: sketchMarkup(view),
    description_key: view,
    sort_order: index + 1,
    set_id: 'hatchback',
  }))
  return { parts: parts(call), images }
}

function positions(call: Call) {
  const ids = idsOf(call)
  // A calculation that has no contract yet counts as undamaged and gives an empty list, not a
  // refusal.
  const contract = existingContract(call.world.store, calculationOf(call, caseOf(call)))
  const damages = contract ? damagesOf(contract) : []
  return damages.map(({ dvn, type, comment }) => ({ ...ids, id: sketchIdOf(dvn), damage_type: type, comment }))
}

/**
 * Searches the marks, not the parts, so the id of a known part without damage is refused as well.
 */
function position(call: Call) {
  const found = positions(call).find(({ id }) => id === call.parameters.positionId)
  if (!found) throw new Refusal(404, { resultCode: 'PositionNotFound' })
  return found
}

/**
 * Compares the sketch id of each known part with the one in the address. Whether the part is
 * marked plays no role, which lets PUT set a first mark.
 */
function partIn({ parameters }: Call): number {
  const dvn = sketchedParts.find((known) => sketchIdOf(known) === parameters.positionId)
  if (!dvn) throw new Refusal(404, { resultCode: 'PartNotFound' })
  return dvn
}

const otherTool = {
  en: 'The damage of this calculation has been marked on the car meanwhile.',
  de: 'Die Schäden dieser Kalkulation wurden inzwischen am Auto markiert.',
}

function changeDamage(call: Call, edit: (contract: Contract) => void): void {
  change(call, (record) => {
    const contract = contractOf(call.world.store, record, calculationOf(call, record))
    // Tested at each write, since positions from the part selection may have been added after the
    // sketch was opened. The throw comes before changeContract, so the edit never touches such a
    // contract.
    if (hasOtherPositions(contract))
      throw new Refusal(409, { resultCode: 'OtherCaptureTool', message: textIn(languageOf(call), otherTool) })
    changeContract(call.world.store, contract.id, edit)
  })
}

function store(call: Call) {
  const dvn = partIn(call)
  const { damage_type, comment } = (call.body ?? {}) as Record<string, unknown>
  // The type must be one that this very part offers: DENT for a wheel gives 400, as wheels offer
  // just rims and steel wheels. A missing body ends here too.
  const type = damageTypesOf(dvn).find((offered) => offered === damage_type)
  if (!type) throw new Refusal(400, { resultCode: 'UnknownDamageType' })
  changeDamage(call, (contract) => storeDamage(contract, dvn, type, typeof comment === 'string' ? comment : ''))
  // Read back from the contract, so the answer has the same form and content as a later GET.
  return position(call)
}

export const fastTrackHandlers: Handlers = {
  fastTrackInit: { PUT: (call) => success(idsOf(call)) },
  fastTrackConfiguration: { GET: (call) => success(configuration(call)) },
  fastTrackParts: { GET: (call) => success(parts(call)) },
  fastTrackImage: {
    GET: (call) => {
      // Called for its refusal alone; without it the drawing would be sent for a case that the
      // user can't see.
      idsOf(call)
      return new FileAnswer(new TextEncoder().encode(sketchMarkup('top')), 'image/svg+xml')
    },
  },
  fastTrackDamagePositions: {
    GET: (call) => success(call.parameters.positionId ? position(call) : positions(call)),
    PUT: (call) => success(store(call)),
    DELETE: (call) => {
      const dvn = partIn(call)
      changeDamage(call, (contract) => removeDamage(contract, dvn))
      return success()
    },
  },
}
