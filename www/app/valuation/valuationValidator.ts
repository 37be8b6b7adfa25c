/*
 * Turns the product and service of a valuation into a set of named policies and judges the
 * valuation by them. The choice of policies is made once, in the constructor, while the values and
 * tyres are read anew at each check. A tab's policy is a list of other policies' names, so a tab
 * is valid when those are. The tyre policies exist only for the ZAV product, and `tyreValidatorOf`
 * tests for them before the tyres screen gets a validator.
 */
import { markRaw } from 'vue'
import { EntityValidator, type Policies } from '../entities/entityValidator.ts'
import type { TiresAPI, TyreValidator } from '../vehicle/tyres/types.ts'
import type { CaseValuation } from './caseValuation.ts'
import { VALUATION_ZAV_PRODUCT_VARIANTS } from './constants.ts'
import { filled, holds, mileagePolicy, ownersPolicy } from './policies.ts'
import { tyreGaps, type TyreRange } from './tyreRuleFormula.ts'

type Tyres = Pick<TiresAPI, 'getTiresData'>
type TyreOptions = { tireKind?: string; tireIdx?: number | null; path?: string }

function tyrePolicies(valuation: CaseValuation, tyres: Tyres | undefined): Policies {
  // Without a tyres source there are no axles, hence no gaps, and the tyres count as complete.
  const isComplete = (range?: TyreRange): boolean =>
    tyreGaps(tyres?.getTiresData() ?? {}, valuation.getProperty('vehicle.type_code'), range).length === 0
  // An axle check without `tireIdx` covers all axles of the kind, since `tyreGaps` takes a missing
  // position as no limit.
  const ofKind = (kind: string): Policies => ({
    [`tabs.tires.${kind}`]: holds(() => isComplete({ kind })),
    [`tabs.tires.${kind}.axle`]: holds((_, { tireIdx }: TyreOptions) => isComplete({ kind, position: tireIdx })),
  })
  // `tire.axles` judges a single field. Asked without a kind or field it passes, so a general run
  // isn't failed by it. A missing index means the first axle here; passed on as it is, it would
  // mean all of them.
  return {
    tires: holds(() => isComplete()),
    ...ofKind('mounted'),
    ...ofKind('unmounted'),
    'tire.axles': holds(
      (_, { tireKind: kind, tireIdx, path: field }: TyreOptions) =>
        !kind || !field || isComplete({ kind, position: tireIdx ?? 0, field }),
    ),
  }
}

function policiesOf(valuation: CaseValuation, tyres: Tyres | undefined): Policies {
  // Spreading `false` adds nothing, so each condition below decides whether its policies exist at
  // all.
  const isZAV = valuation.hasProduct_ZAV()
  const isManual = isZAV && valuation.isManual()
  const general = {
    ...filled('valuation.date'),
    ...(isZAV && filled('valuation.zav_valueindication', 'valuation.tax_type_doc')),
    ...(valuation.hasMinimumZAVProduct(VALUATION_ZAV_PRODUCT_VARIANTS.EXPERT_PLUS_PARTNER) &&
      filled('valuation.product')),
  }
  // `tires` is taken out because it counts for the vehicle tab; the finer marks stay outside the
  // tabs. For other products both are empty.
  const { tires, ...tyreMarks } = isZAV ? tyrePolicies(valuation, tyres) : ({} as Policies)
  const vehicle = {
    ...(!isManual && filled('vehicle.first_registration')),
    ...mileagePolicy(valuation),
    ...ownersPolicy(valuation),
    ...(tires && { tires }),
    ...(isManual && filled('valuation.original_price_without_equipment', 'valuation.base_price')),
  }
  // The tabs take their names from the keys above, so a policy added to `general` or `vehicle`
  // counts for its tab without further work.
  return {
    ...general,
    ...vehicle,
    ...tyreMarks,
    'tabs.general': Object.keys(general),
    'tabs.vehicle': Object.keys(vehicle),
  }
}

/** Whether a valuation holds all that a run needs. Another product or service needs a new validator. */
export class ValuationValidator extends EntityValidator implements TyreValidator {
  constructor(valuation: CaseValuation, tyres?: Tyres) {
    super(valuation, policiesOf(valuation, tyres))
    // It is asked while screens are drawn, and notes each verdict: reactive, it would have them drawn again and again.
    markRaw(this)
  }

  isValidAxleTreadDepth(tireKind: string, tireIdx: number | undefined, path: string): boolean {
    // Throws when there are no tyre policies. `validate` then notes its verdict on this same
    // policy object, so `valid` has to be read afterwards.
    const policy = this.getPolicy('tire.axles')
    this.validate('tire.axles', { tireKind, tireIdx, path })
    return Boolean(policy.valid)
  }
}

/** For the tyres screen: none while the valuation carries a validator that knows no tyres, such as that of a dialog. */
export function tyreValidatorOf(valuation: CaseValuation | undefined): TyreValidator | undefined {
  const validator = valuation?.getValidator()
  return validator instanceof ValuationValidator && validator.hasPolicy('tire.axles') ? validator : undefined
}
