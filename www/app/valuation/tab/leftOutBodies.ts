/** Bodies of a lorry that count nothing in its value. Only the full valuation can include them. */
import { replaceOperation } from '../../entities/patchOperations.ts'
import { unknownAggregates } from '../../vehicle/bodies/aggregateFormula.ts'
import { carriedBodies, mayLackBody } from '../../vehicle/bodies/carriedBodiesFormula.ts'
import type { VehicleBody } from '../../vehicle/bodies/vehicleBody.ts'
import type { CaseValuation } from '../caseValuation.ts'
import { store } from '../components/storing.ts'
import type { ValuationResults } from '../types.ts'
import { vehicleOf } from './earlierDamage.ts'
import type { TabServices } from './valuationPage.ts'

type Asking = Pick<TabServices, 'i18nService' | 'messageService'>

const bodiesFor = (valuation: CaseValuation): VehicleBody[] =>
  valuation.hasProduct_ZAV() ? valuation.getAvailableBodies().filter((body) => body.isLocked()) : []

/** The ids of those that the last run has included. Nothing where an assessor's own value may mean the others, too. */
function valuedIn(valuation: CaseValuation): unknown[] | undefined {
  const results = valuation.getProperty<ValuationResults>('valuation.results')
  const isOwnValue = valuation.getProperty('valuation.values_source') === 'ASSESSOR'
  const isByRun = valuation.isValuated() && valuation.hasProduct_ZAV() && !isOwnValue
  return isByRun ? results?.bodies?.map(({ id }) => id) : undefined
}

/** Those that the last run has left out, and the next one will. */
export function leftOutBodies(valuation: CaseValuation): VehicleBody[] {
  const valued = valuedIn(valuation)
  return bodiesFor(valuation).filter(
    (body) => valued && !valued.includes(body.getId()) && !body.getProperty('valuation.valuate'),
  )
}

/** What a run can't include, since the catalogue does not know it: bodies, of which the valuation is told nothing, and units of others. */
export function unknownBodies(valuation: CaseValuation, translate: (key: string) => string): string {
  const valued = valuedIn(valuation)
  const bodies = carriedBodies(vehicleOf(valuation))
  const unknown = bodies.filter(({ id, locked }) => valued && !valued.includes(id) && !locked)
  return [
    ...unknown.map(({ body_type }) => body_type || translate('case.vehicle.hgv.UnidentifiedBody')),
    ...unknownAggregates(
      bodies.filter(({ id }) => valued?.includes(id)),
      translate('valuation.bodies.aggregate'),
    ),
  ].join('; ')
}

export const titlesOf = (valuation: CaseValuation, bodies: VehicleBody[], translate: (key: string) => string): string =>
  bodies.map((body) => valuation.getBodiesCollection()!.getHumanReadableBodyTitle(body, translate)).join('; ')

export const decideOnBody = (body: VehicleBody, isValued: boolean): Promise<unknown> =>
  store(body, [replaceOperation('valuation.valuate', isValued)])

/** Before the first run. An assessor's own base value may well mean it. */
async function isWithoutBody(valuation: CaseValuation, { messageService }: Asking): Promise<boolean> {
  const isAsked = !valuation.isValuated() && !valuation.isManual() && mayLackBody(vehicleOf(valuation))
  if (!isAsked) return true
  const buttons = { ok: { text: 'valuation.bodies.none.go' }, cancel: { text: 'common.Cancel' } }
  const texts = ['valuation.bodies.none.Title', 'valuation.bodies.none.Text'] as const
  return (await messageService.confirm(...texts, { buttons })) === 'USER_OK'
}

/** Their switches begin with "no", which nobody may have seen. Gives whether all of them are decided. */
export async function askForBodies(
  valuation: CaseValuation,
  services: Asking,
  decide = decideOnBody,
): Promise<boolean> {
  if (!(await isWithoutBody(valuation, services))) return false
  const undecided = bodiesFor(valuation).filter((body) => typeof body.getProperty('valuation.valuate') !== 'boolean')
  if (undecided.length === 0) return true
  const { i18nService, messageService } = services
  const bodies = titlesOf(valuation, undecided, i18nService.translate)
  const buttons = { ok: { text: 'valuation.bodies.ask.with' }, cancel: { text: 'valuation.bodies.ask.without' } }
  const text = i18nService.translate('valuation.bodies.ask.Text', { bodies })
  const answer = await messageService.choose('valuation.bodies.ask.Title', text, { buttons })
  if (!answer) return false
  for (const body of undecided) await decide(body, answer === 'USER_OK')
  return true
}
