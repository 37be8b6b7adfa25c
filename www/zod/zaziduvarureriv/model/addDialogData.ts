import type { RequestFailure } from '../../global/requests.ts'
import { browserData } from './browserData.ts'
import { dataHelper } from './dataHelper.ts'
import type { Dvn, Lookup, Maybe, RepairCode } from './records.ts'
import type { AxleTire } from './tiresData.ts'

export interface OperatingSupply {
  name: string
  amount?: number | null
  /** Per unit. */
  price?: number | null
  unitAttr?: string | null
}

/** Whether something can be entered: not when empty; "*" requires it, any other text allows it. */
type InputRule = string | null

export interface AdditionalRepairProcess {
  dvn: Dvn
  rc: RepairCode
  desc: string
  group?: number | null
  /** Text number of the description. */
  stnr?: number | null
  price?: InputRule
  time?: InputRule
  /** What counts when no time is entered, in the manufacturer's units. */
  workTime?: number | null
  unitAttr?: string | null
}

/** A process without a part of its own, or one that an outside firm does. */
export interface ListedProcess {
  rc: RepairCode
  desc: string
  dvn?: Dvn | null
  stnr?: number | null
  /** Note on the supply that belongs to it. */
  descSupply?: string | null
  time?: number | null
  price?: number | null
  /** The outside firm's work position number. */
  apn?: string | null
}

export interface FillingQuantity {
  /** Number of the filling type. */
  type: number
  descType?: string | null
  descCode?: string | null
  value?: number | null
  valueMax?: number | null
  valueDesc?: string | null
  valueHint?: string | null
  valueUnit?: string | null
  usage?: string | null
  intvType?: string | null
  intvDesc?: string | null
  products?: string[] | null
}

/** A tyre size. */
export interface Tire {
  lnr: number
  size?: string | null
  loadRate?: number | null
  loadRate2?: number | null
  speed?: string | null
  /** The safety system comes under either name. */
  safety?: string | null
  savety?: string | null
  type?: string | null
  /** Tread depth. */
  profile?: string | null
  /** The average of its brands. */
  price?: number | null
}

export const safetyOf = ({ safety, savety }: Tire): Maybe<string> => safety || savety

export interface TireBrand {
  lnr: number
  manuf: number | string
  desc: string
  price?: number | null
}

export interface TireData {
  tires?: Tire[] | null
  /** By tyre number. */
  selectedTires?: Lookup<Tire> | null
  tireBrandData?: Lookup<TireBrand[]> | null
  manufacturers?: Lookup<string> | null
  /** As they are by now: somebody may have entered others at the car since the page was opened. */
  axles?: Lookup<AxleTire>
}

const catalogue = {
  /** Keyed by part "/" repair code. */
  operatingSupplies: null as Lookup<{ items: OperatingSupply[]; unit?: string | null }> | null,
  additionalRepairProcesses: null as AdditionalRepairProcess[] | null,
  additionalRepairProcessGroups: null as { number: number; name: string }[] | null,
  iflPositions: null as ListedProcess[] | null,
  refurbishPositions: null as ListedProcess[] | null,
  externalPositions: null as ListedProcess[] | null,
  fillingQuantities: null as FillingQuantity[] | null,
  tireData: null as TireData | null,
  italiaAddWork: null as { id: number | string; desc: string; time: number; max?: number | null }[] | null,
  italiaWorkbench: null as Record<
    | 'defaultPriceTrad'
    | 'defaultPriceUniv'
    | 'defaultWorkFront'
    | 'defaultWorkBack'
    | 'defaultWorkTotal'
    | 'defaultWorkStrips',
    number
  > | null,
  allUnits: null as string[] | null,
}

export type CatalogueName = keyof typeof catalogue

const missingOf = (names: readonly CatalogueName[]): CatalogueName[] =>
  names.filter((name) => addDialogData[name] === null || addDialogData[name] === undefined)

/**
 * Makes the named members present and then calls back. On the phone they came with the contract or not at all, so callers must cope
 * with members that are null.
 */
function loadMissingData(
  names: readonly CatalogueName[],
  onSuccess: () => void,
  onFailure?: (failure: RequestFailure, statusText: string, errorText: string) => void,
): void {
  const requiredData = missingOf(names)
  if (browserData.mobileMode || requiredData.length === 0) {
    onSuccess()
    return
  }
  globalThis.zavInstance.ajaxCall<object>(
    {
      componentName: 'zaziduvarureriv.ZidAdRemoteHelper',
      action: 'getAddDialogData',
      requiredData,
    },
    {
      dataType: 'json',
      global: false,
      success(answer) {
        addDialogData.initializeData(answer)
        onSuccess()
      },
      error: (failure) => onFailure?.(failure, failure.statusText, failure.message),
    },
  )
}

const processesOf = (dvn: Dvn | string): AdditionalRepairProcess[] =>
  (addDialogData.additionalRepairProcesses ?? []).filter((process) => Number(process.dvn) === Number(dvn))

/** Catalogue data that only dialogs need: on the web they ask for them when they open. */
export const addDialogData = dataHelper.addInitializeData({
  /** Somebody has filled at least a part of it. */
  initialized: false,
  ...catalogue,
  /** Which fillings belong to an additional process: engine oil, gear oil, hydraulic oil. */
  dvnToFillingTypes: { 99031: [1], 99032: [3], 99033: [4, 5] } as Lookup<number[]>,

  hasMissingData: (names: readonly CatalogueName[]): boolean => missingOf(names).length > 0,
  loadMissingData,
  /** Without types: whether there are any. */
  hasFillingQuantities(types?: Maybe<readonly number[]>): boolean {
    const quantities = addDialogData.fillingQuantities ?? []
    return types?.length ? quantities.some(({ type }) => types.includes(type)) : quantities.length > 0
  },
  getAdditionalRepairProcessesByDvn: (dvn: Dvn | string): Lookup<AdditionalRepairProcess> =>
    Object.fromEntries(processesOf(dvn).map((process) => [process.rc, process])),
  isAdditionalRepairProcess: (dvn: Dvn | string): boolean => processesOf(dvn).length > 0,
})

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.addDialogData': typeof addDialogData
  }
}
