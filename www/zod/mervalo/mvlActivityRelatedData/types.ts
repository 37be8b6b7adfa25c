import type { MenuParameters } from '../../global/navigation.ts'
import type { PageData } from '../../global/pageRecord.ts'
import type { Modules } from '../../modules.ts'
import type { CostRatePage, RatePageData } from '../costrates/base/page/types.ts'
import type { CostRateFactors } from '../costrates/base/records.ts'
import type { ExternalMembers } from '../zavClassForExternal.ts'

type Validator = Modules['vehicleRepair.costRates.validator']
type Callback = (() => void) | null

interface ActivityData extends Omit<PageData, 'chapters' | 'isReadOnly'>, RatePageData {
  /** What was chosen in the repairer database. */
  repDbDataJSON?: string
  validateByInit?: boolean
}

export interface Drawing {
  renderDust(data: ActivityData, callback: (data: ActivityData) => unknown): unknown
  renderDustSpecific(data: ActivityData): Promise<void>
  _resetHeader(width: number): void
  openRepDb(): Promise<void>
}

/** What the page does otherwise inside the part selection. */
export interface Reporting {
  isValid(validator: Validator, data: ActivityData): boolean
  /** Each gives what the save resolves with. */
  doSaveDone(reply: unknown, onSaved?: Callback): unknown
  doWithSaveFalse(onNotSaved?: Callback): unknown
  doSaveInvalid(onInvalid?: Callback): void
  getCallbackContentLoaded(validateByInit?: boolean): void
  doGarageRuleChangeReady(): void
}

export interface Saving {
  /** The form as it was when it was loaded or saved last. */
  savedFactors?: string
  getDoSaveData(): { contextLnr?: number; factors: string; repDbData?: string; ratesVersion?: string }
  /** Rejects when the rates are wrong or refused. The user has been told then, and the form stays as it is. */
  doSave(
    button?: unknown,
    chapterId?: unknown,
    onSaved?: Callback,
    onInvalid?: Callback,
    withoutSave?: boolean,
    alreadyFilled?: boolean,
    onNotSaved?: Callback,
  ): Promise<unknown>
  doValidate(
    onValid?: (factors: CostRateFactors) => void,
    onInvalid?: (factors: CostRateFactors) => void,
  ): Promise<void>
}

export interface Leaving extends Pick<ExternalMembers, 'lastExternalCall' | 'disableButtons'> {
  ardMenuClick(parameters: MenuParameters): void
}

export type ActivityPage = Omit<CostRatePage<ActivityData>, keyof Drawing> &
  Drawing &
  Reporting &
  Saving &
  Leaving &
  Pick<ExternalMembers, 'handleRealReadyHandler'>

export const page = (): ActivityPage => zavInstance as unknown as ActivityPage
