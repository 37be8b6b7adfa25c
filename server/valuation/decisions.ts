import type { CaseRecord } from '../samples/caseRecord.ts'

const ofItems = /^valuation_(residual_value|decrease_type)/
const ofParts = [
  'valuate',
  ...['base_price', 'initial_registration_correction'].flatMap((name) => [name, `${name}_gross`]),
]

const forget = (fields: object, isDecision: (name: string) => boolean): void => {
  for (const name of Object.keys(fields).filter(isDecision)) delete (fields as Record<string, unknown>)[name]
}

/** What an assessor has decided about extras and bodies goes with the valuation; what is known of them, such as a price when new, stays. */
export function forgetDecisions({ vehicle_data: data }: Pick<CaseRecord, 'vehicle_data'>): void {
  const bodies = data.vehicle_truck_bodies ?? []
  const items = [data.vehicle_equipment ?? {}, ...bodies.map(({ equipment }) => equipment)].flatMap((kinds) =>
    Object.values(kinds).flat(),
  )
  for (const item of items) forget(item, (name) => ofItems.test(name))
  for (const part of bodies.flatMap((body) => [body, body.aggregate]))
    forget(part.valuation ?? {}, (name) => ofParts.includes(name))
}
