/** What the modules of the older page share: their state, and small helpers. */
import { inputTypes } from '../../enum/inputTypes.ts'
import { vehicleTypes } from '../../enum/vehicleTypes.ts'
import type { Dvn, GroupKey, Maybe, RepairPosition } from '../../model/records.ts'
import { numberInput } from './zodClass/numberInput.ts'
import { svgMetadata } from './zodClass/svgMetadata.ts'

/** The start data. */
export interface ZodData {
  /** The product variant. */
  zodType?: string
  useCalculatorsOnInputFields?: boolean
  unitLacquerMaterialManufacturer?: string
  visualInfoDvns?: Maybe<Dvn[]>
  graphicType?: number
  graphicZoneArray?: Maybe<string>
  /** The drawing of a construction group, and as JSON what belongs to it. */
  graphicArray?: Maybe<string>
  graphicData?: Maybe<string>
  /** Codes of paint methods: the default of the start data, its copy, and the one in force. */
  paintSelection?: string
  defaultPaintMethod?: string
  paintMethodSelected?: string
  /** Among others the material features, which come as JSON and are replaced by what they say. */
  [member: string]: unknown
}

/** In place of a DVN: the vehicle as a whole. */
export const wholeVehicle = '-123456789'

type Process = Pick<RepairPosition, 'processNumber' | 'repairCode'>

const state = {
  specialCharInd: false,
  showImageCompletedFlag: false,
  detailedRecordFlag: false,
  isMaintenance: false,
  isHailDamageHover: false,
  loadAdditionalPosFlag: false,
  loadIflItemsFlag: false,
  loadSearchDirectly: false,
  visualInfoFlag: true,
  pointList: [] as unknown[],
  svgWidgetObj: '',
  /** The part that the page's address names. */
  calculationDvn: '' as string | null,

  zodData: {} as ZodData,
  /** Whose visual information is asked for. */
  dvnNo: wholeVehicle,
  currentConstructionGroupKey: null as GroupKey | null,
  graphicData: null as unknown,
  manufacturerFlags: null as unknown,
  useCalculatorsOnInputFields: false,
  unitLacquerMaterialManufacturer: '',
  visualInfoDvns: [] as Dvn[],
  visualInfoImageFlag: null as string | null,
  visualFonts: [] as string[],
  repairProcesses: [] as RepairPosition[],
}

const { OMNIBUS, CARAVAN, MOTORCARAVAN, TRACTOR, FLATBED, TIPPER } = vehicleTypes

const firstCell = (row: HTMLTableRowElement): string => row.cells[0]?.textContent.toUpperCase() ?? ''

const variantTest = (name: string, holds: (zodType: string) => boolean) => (): boolean => {
  console.warn(`obsolete function zodClass.${name}`)
  return holds(state.zodData.zodType ?? '')
}

export const zodInstance = Object.assign(state, svgMetadata, numberInput, {
  filterVehicleObjByTypes: <Entry extends { type: unknown }>(
    list: Maybe<readonly Entry[]>,
    type: unknown,
    secondType?: unknown,
  ): Entry[] => (list ?? []).filter((entry) => entry.type === type || entry.type === secondType),

  sortArray: (rows: HTMLTableRowElement[]): HTMLTableRowElement[] =>
    rows.sort((a, b) => Number(firstCell(a) > firstCell(b)) - Number(firstCell(a) < firstCell(b))),

  /** With zeros, whatever the filler. */
  fillLeft: (text: string, _filler: string, length: number): string => text.padStart(length, '0'),

  specialTypeVehicles: () => [OMNIBUS, CARAVAN, MOTORCARAVAN, TRACTOR, FLATBED, TIPPER],
  caravanTypeVehicles: () => [CARAVAN, MOTORCARAVAN],
  withLacquerSurfaceVehicles: () => [OMNIBUS, TRACTOR, FLATBED, TIPPER],

  checkIfRepairProcessPresent: ({ processNumber, repairCode }: Process): boolean =>
    state.repairProcesses.some(
      (other) =>
        other.processNumber === processNumber && other.repairCode === repairCode && other.type === inputTypes.GRAPHICAL,
    ),

  isMorvatel: variantTest('isMorvatel', (type) => type === 'morvatel'),
  isQuintaro: variantTest('isQuintaro', (type) => type === 'quintaro'),
  isSolvenra: variantTest('isSolvenra', (type) => type === 'solvenra'),
  isDorventa: variantTest('isDorventa', (type) => !['morvatel', 'quintaro', 'solvenra'].includes(type)),
})

export const zodClass = zodInstance

declare module '../../../modules.ts' {
  interface Modules {
    'zod.model.zodClass': typeof zodClass
  }
}
