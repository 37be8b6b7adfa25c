/**
 * Stands in for the application server behind the web pages of the part selection. It keeps a calculation open for each conversation;
 * the contract takes the changes over when they are to be stored.
 */
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import type { GroupKey, ModificationsRecord, RepairPosition } from '../www/zod/zaziduvarureriv/model/records.ts'
import { calculate } from './calculation/calculate.ts'
import type { World } from './handler.ts'
import { previewOf } from './calculation/preview.ts'
import { carIn, initialData } from './offlineService/contractData.ts'
import { changeContract, findContract, type Contract } from './offlineService/contracts.ts'
import { takeOver } from './offlineService/work.ts'
import { findParts, pricesOf } from './offlineService/partSearch.ts'
import { contractOf } from './pageComponent.ts'
import type { Language } from './sampleCar/sampleCar.ts'

/**
 * What an action gets to work with. The opened contract is the conversation's own copy: what an
 * action changes in it is there for the next call.
 */
interface Call {
  parameters: URLSearchParams
  opened: Contract
  language: Language
  world: World
}
type Action = (call: Call) => unknown

/** The opened calculations by conversation. */
const calculations = new Map<string, Contract>()

const positionsOf = ({ positions, italiaOverwrites }: Contract): object => ({
  allPositions: positions,
  italiaOverwrites,
})
const partsIn = (language: Language) => Object.values(carIn(language).groups).flatMap(({ parts }) => parts)

/**
 * Takes the work over into the opened calculation first, and stores it only on request. Without
 * saveToDb the changes stay in the copy, and a later call that stores writes them too.
 */
function save({ parameters, opened, world }: Call): object {
  const work = parameters.get('positionsData')
  if (work) takeOver(opened, { positionsData: JSON.parse(work) as ModificationsRecord })
  const isStored = parameters.get('saveToDb') === 'true'
  if (isStored) {
    // The clone keeps the contract from sharing objects with the calculation, which goes on
    // changing. Only these three fields are written, so the rest of the contract stays as it is in
    // the store.
    const { positions, italiaOverwrites, lastNumber } = structuredClone(opened)
    changeContract(world.store, opened.id, (contract) =>
      Object.assign(contract, { positions, italiaOverwrites, lastNumber }),
    )
  }
  // Without recalculation, false is spread, which adds nothing: the result is then absent from the
  // answer.
  return {
    positionsSaved: isStored,
    positionsData: positionsOf(opened),
    ...(parameters.get('recalculation') === 'true' && {
      calculationResultData: previewOf(opened),
    }),
  }
}

/** What it would cost to replace the parts that are repaired. */
function compareCosts({ parameters, opened }: Call): object {
  const positions = JSON.parse(parameters.get('positions') ?? '[]') as RepairPosition[]
  return Object.fromEntries(
    positions.map((position) => {
      // Each position is calculated as if it were the only one, on a shallow copy that leaves the
      // opened calculation alone. Positions with process numbers 3 and 8 give an object with the
      // keys 3 and 8.
      const { parts, labor } = calculate({ ...opened, positions: [position] })
      return [position.processNumber, { parts, work: labor }]
    }),
  )
}

/** What the part selection asks, by the name of the action. */
const actions: Record<string, Action> = {
  getInitialData({ opened, language }) {
    const record = initialData(opened, language)
    // Spreading builds a new object, so both flags override the record's values without changing
    // the record.
    const configurationData = { ...record.configurationData, saveImmediately: true, calculateImmediately: true }
    const calculationResultData = previewOf(opened)
    return { ...record, configurationData, calculationResultData }
  },
  getGroupData({ parameters, opened, language }) {
    const group = Number(parameters.get('group')) as GroupKey
    const { entries, positions, parts, graphics } = carIn(language, opened.vehicleKey).groups[group]!
    return {
      selectablePartsData: parts,
      entriesByGroup: { [group]: entries },
      positionsByGroup: { [group]: positions },
      groupGraphic: graphics,
    }
  },
  getFullPartDataForDvns({ parameters, language }) {
    // The list comes as a repeated field: "dvns[]=12&dvns[]=40" becomes [12, 40]. Without the
    // field it is empty and no part is found.
    const wanted = parameters.getAll('dvns[]').map(Number)
    const isWanted = (dvn?: number | null): boolean => wanted.includes(Number(dvn))
    return { parts: partsIn(language).filter(({ dvnLeft, dvnRight }) => isWanted(dvnLeft) || isWanted(dvnRight)) }
  },
  searchParts: ({ parameters, opened, language }) =>
    findParts(opened, language, parameters.get('searchType') ?? '', parameters.get('searchText') ?? ''),
  getPricesForParts: ({ parameters, opened }) => pricesOf(opened, parameters.get('parts') ?? ''),
  // Nothing that the sample car can have depends on the parts that are repaired.
  checkEquipmentForProcesses: () => ({ equipmentSelection: [] }),
  costCompareMulti: compareCosts,
  saveAndRecalculate: save,
  // Answers from the opened copy, so work that was taken over but not stored is still in it.
  reload: ({ opened }) => ({
    positionsData: positionsOf(opened),
    calculationResultData: previewOf(opened),
  }),
  reloadManualPositions({ opened, language }) {
    const { manualPositions, manualCategories } = initialData(opened, language).configurationData
    return { manualPositions, manualCategories }
  },
  saveLayoutData: () => ({}),
  // The portal for repair manuals is another system. It tells how many it has, and learns which parts were worked on last.
  rpGetAmountOfFoundRepairManuals: () => '"12.0"',
  // Fastify sends a returned string as it stands, so the inner quotes are part of the body and
  // make it valid JSON.
  rpBuildListOfEntriesToJson: () => '""',
}

/**
 * The first call of a conversation copies the contract, and later calls get that same copy. So
 * changes made to the contract elsewhere in the meantime don't show here. A cid without a contract
 * gives undefined, which answer turns into a 401.
 */
function openedCalculation(world: World, cid: string): Contract | undefined {
  const contract = contractOf(cid)
  if (!calculations.has(cid) && contract) {
    calculations.set(cid, structuredClone(findContract(world.store, contract)))
  }
  return calculations.get(cid)
}

async function answer(world: World, request: FastifyRequest, reply: FastifyReply): Promise<unknown> {
  // A GET carries the form in its address, a POST in its body. String() turns a body that arrives
  // as a buffer into text.
  const form = request.method === 'GET' ? request.url.split('?')[1] : String(request.body)
  const parameters = new URLSearchParams(form)
  const operation = parameters.get('action') ?? ''
  // Keeps only the last value of a repeated field, so the noted request shows one of several
  // "dvns[]". The actions read the full list from parameters.
  const body = Object.fromEntries(parameters)
  world.control.requests.push({
    operation,
    method: request.method,
    query: {},
    parameters: {},
    body,
    token: undefined,
  })
  // Taken after the request is noted, so failed requests are noted too. A "fail" ends the call
  // before a calculation is opened; a "delay" only waits, and the usual answer follows.
  const fault = world.control.takeFault(operation)
  if (fault?.kind === 'fail') return reply.code(fault.status).send(fault.body)
  if (fault?.kind === 'delay') await new Promise((resolve) => setTimeout(resolve, fault.milliseconds))

  const opened = openedCalculation(world, parameters.get('cid') ?? '')
  if (!opened) return reply.code(401).send({ error: 'Unknown conversation' })
  // The name comes from the request. A plain lookup of "toString" would find the method that every
  // object inherits and call it as an action.
  const act = Object.hasOwn(actions, operation) ? actions[operation] : undefined
  if (!act) return reply.code(501).send({ error: `The stand-in server has no answer to ${operation}` })
  // Only the start of the header counts: "de-AT,de;q=0.9" gives German, "fr,de" and a missing
  // header give English.
  const language = request.headers['accept-language']?.startsWith('de') ? 'de' : 'en'
  return act({ parameters, opened, language, world })
}

/**
 * One address serves all actions; the field "action" tells them apart.
 */
export function mountApplicationServer(app: FastifyInstance, world: World): void {
  app.route({
    method: ['GET', 'POST'],
    url: '/offline/dispatcher--/call',
    handler: (request, reply) => answer(world, request, reply),
  })
}
