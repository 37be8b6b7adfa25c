/** The sample car's two services. */
import type {
  MaintenancePlan,
  PlanActivity,
  PlanMaterial,
} from '../../www/zod/zaziduvarureriv/model/maintenancePlan.ts'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { inputTypes } from '../inputTypes.ts'
import { inAllLanguages, sayIn, type Text } from '../language.ts'
import type { Language } from './records.ts'

/** By the plan's process number; they cover all work that is included. */
export const planHours: Record<number, number | undefined> = { 99201: 0.9, 99202: 2.1 }

/**
 * Builds both plans anew for one language. Their order and structure must not depend on the
 * language, because the names below are paired by their place in the list.
 */
export function maintenancePlans(language: Language): MaintenancePlan[] {
  const say = sayIn(language)
  // The quantity follows the amount, so 4.5 of oil gives a quantity of 4.5, and without an amount
  // it is 1. `more` is spread last and can replace any of the defaults.
  const material = (dvn: number, rc: string, desc: string, more: Partial<PlanMaterial>): PlanMaterial => ({
    dvn,
    rc,
    desc,
    stnr: 200_000 + dvn,
    quantity: more.amount ?? 1,
    priceAll: true,
    // Without one it would be charged at nothing.
    priceReq: true,
    ...more,
  })
  // Has no number, so it matches no position and adds nothing to the list of processes.
  const heading = (desc: string): PlanActivity => ({ type: 'G', desc })
  // Has no number either; its type alone makes `chosenPlan` count it as work to be done.
  const included = (desc: string, ...materials: PlanMaterial[]): PlanActivity => ({ type: 'X', desc, materials })

  const oilChange = [
    heading(say('Engine', 'Motor')),
    included(
      say('Change the engine oil and its filter', 'Motoröl und Ölfilter wechseln'),
      material(99031, 'A', say('Engine oil', 'Motoröl'), { amount: 4.5 }),
      material(99211, 'E', say('Oil filter', 'Ölfilter'), {}),
    ),
    included(say('Reset the service display', 'Serviceanzeige zurücksetzen')),
  ]
  // Unlike included work it has a number, and it counts as work only if a position with 99062 and
  // A asks for it.
  const free = {
    type: 'Z',
    dvn: 99062,
    rc: 'A',
    desc: say('Read the fault memory', 'Fehlerspeicher auslesen'),
    footnote: say('At no extra cost', 'Ohne Aufpreis'),
  }
  // The gear oil has the same number and code as the work that uses it, so both give the key
  // 99032A.
  const chassis = [
    heading(say('Gearbox and brakes', 'Getriebe und Bremsen')),
    included(say('Check brakes, tyres and steering', 'Bremsen, Reifen und Lenkung prüfen')),
    {
      type: 'R',
      dvn: 99032,
      rc: 'A',
      desc: say('Change the gear oil', 'Getriebeöl wechseln'),
      footnote: say('Every 120,000 km', 'Alle 120.000 km'),
      materials: [material(99032, 'A', say('Gear oil', 'Getriebeöl'), { amount: 1.9, price: 16.2 })],
    },
    {
      type: 'R',
      dvn: 12090,
      rc: 'E',
      desc: say('Replace the brake pads <b>if under 3 mm</b>', 'Bremsbeläge <b>unter 3 mm</b> erneuern'),
      materials: [material(12090, 'E', say('Brake pad set', 'Satz Bremsbeläge'), { amount: 1, price: 79 })],
    },
    { type: 'H', desc: say('End with a test drive.', 'Zum Schluss eine Probefahrt machen.') },
  ]
  return [
    { dvn: 99201, rc: 'A', desc: say('Oil service', 'Ölservice'), activities: [...oilChange, free] },
    {
      dvn: 99202,
      rc: 'A',
      desc: say('Inspection', 'Inspektion'),
      footnotes: say('Every two years or 30,000 km.', 'Alle zwei Jahre oder 30.000 km.'),
      activities: [...oilChange, free, ...chassis],
    },
  ]
}

/** The texts of a plan may stress a word. */
export const plain = (text: string): string => text.replaceAll(/<\/?\w+>/g, '')

/**
 * Takes each plan, then all its activities, then all their materials. Texts lose their tags here,
 * so a name has to be looked up without them.
 */
const namesIn = (language: Language): string[] =>
  maintenancePlans(language).flatMap((plan) => {
    const { activities } = plan
    const items = [plan, ...activities, ...activities.flatMap(({ materials = [] }) => materials)]
    return items.map((item) => plain(item?.desc ?? ''))
  })

const german = namesIn('de')
/**
 * Pairs the two languages by index.
 */
const names = namesIn('en').map((name, index): Text => ({ en: name, de: german[index]! }))
/**
 * The oil change is in both plans, so its names come twice; the later entry replaces an equal one.
 */
const byName = new Map(names.flatMap((name) => inAllLanguages(name).map((text) => [text, name])))

/** By what a plan, its work or its material is called in any language. */
export const planNameOf = (text: string): Text | undefined => byName.get(text)

/** The `location` of a maintenance position. */
export const roles = { plan: 1, material: 2, extraWork: 3, freeWork: 4 }

/**
 * The location is compared as a number. An empty one becomes 0 and fits no role, as these start at
 * 1.
 */
export const inRole = (positions: RepairPosition[], ...wanted: number[]): RepairPosition[] =>
  positions.filter(({ type, location }) => type === inputTypes.MAINTENANCE && wanted.includes(Number(location)))

/**
 * Number and code must both agree. An activity without a number never matches, not even a position
 * whose number cannot be read.
 */
const isPositionOf = ({ dvn, rc }: PlanActivity | MaintenancePlan, position: RepairPosition): boolean =>
  dvn === Number(position.processNumber) && rc === position.repairCode

/** The plan that the positions hold, with the work of it that is to be done. */
export function chosenPlan(positions: RepairPosition[], language: Language) {
  // If there are several plan positions, the last one counts.
  const position = inRole(positions, roles.plan).at(-1)
  const plan = position && maintenancePlans(language).find((listed) => isPositionOf(listed, position))
  if (!plan) return undefined
  const optional = inRole(positions, roles.extraWork, roles.freeWork)
  const work = plan.activities.filter(
    (activity) => activity.type === 'X' || optional.some((chosen) => isPositionOf(activity, chosen)),
  )
  return { position, plan, work }
}

/** The processes that are only changed on the maintenance tab, each as its number followed by its repair code. */
export function maintenancePlanPositions(positions: RepairPosition[]): string[] {
  // Only numbers and codes are read, so the language does not matter. Without a plan the list is
  // empty.
  const { plan, work = [] } = chosenPlan(positions, 'en') ?? {}
  // All activities of the plan are listed, chosen or not, but materials only for work that is to
  // be done. An oil service gives 99062A, 99031A and 99211E.
  const items = [...(plan?.activities ?? []), ...work.flatMap(({ materials }) => materials ?? [])]
  return [...new Set(items.flatMap(({ dvn, rc }) => (dvn ? [`${dvn}${rc ?? ''}`] : [])))]
}
