/** The dent help: the page reads its fields, the server works out the time. Its dialog is fetched when it is first wanted. */
import { readPageNumber } from '../../../global/numbers.ts'
import { postAction } from '../../../global/postAction.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import type { RequestData } from '../../../global/requests.ts'
import { noticeRemover } from '../../../global/statusPanel.ts'
import { readJson } from './calculation.ts'
import { withDialog } from './dialogs.ts'
import { PAGE_COMPONENT } from './requests.ts'
import { selectionPage as page } from './types.ts'

interface DentUnits {
  /** The name of the unit. */
  timeUnits?: string
  timeUnitsPerHour?: number | string
  timeUnitsDecimals?: number | string
  isManualTimeInHours?: boolean
}

export type DentParameters = RequestData &
  DentUnits & {
    /** The caller's own; it comes back with the result. */
    side?: number | string
    bulgeArea?: number | string | null
    /** 1 is easy, 3 heavy. */
    dFactor?: number | string | null
  }

/** As they stand in the fields. */
interface DentInputs {
  bulgeArea?: string
  dFactor?: string
  workTime?: string
}

export type DentRequest = DentInputs & DentUnits

export const MEASURING_COMPONENT = 'vehicleRepair.calculationResultPage'

const field = (selector: string) => document.querySelector<HTMLInputElement>(selector)

const dentOf = ({ bulgeArea, dFactor }: DentInputs): string => `${dFactor} ${bulgeArea}`

/** A time that has come after all must not stand beside a failure. */
let removeFailure = (): void => {}

function noteFailure(error: unknown): never {
  removeFailure = noticeRemover()
  throw error
}

/** The field names the dent that was last asked about, and the one that its time is for. */
export async function showBulgeTime(request: DentRequest): Promise<void> {
  const time = field('#worktime_input')
  if (!time) return
  const dent = (time.dataset.asked = dentOf(request))
  const answer = request.bulgeArea
    ? await postAction<{ bulgeTime?: string } | null>(
        { componentName: PAGE_COMPONENT, action: 'calculateBulgeTime', data: JSON.stringify(request) },
        // It is asked with every key, and must not cover the page.
        { url: `${page().serverBasePath}dispatcher--/calculateBulgeTime`, global: false },
      ).catch(noteFailure)
    : { bulgeTime: '' }
  if (time.dataset.asked !== dent || answer?.bulgeTime === undefined) return
  removeFailure()
  time.value = answer.bulgeTime
  time.dataset.shown = dent
}

/** A time was asked for, but the one in the field is not that of these inputs. */
export function isTimeOutdated(inputs: DentInputs): boolean {
  const { asked, shown } = field('#worktime_input')?.dataset ?? {}
  return asked !== undefined && shown !== dentOf(inputs)
}

function inputs(): DentInputs {
  const values: DentInputs = {}
  page().getBulgeValues(values)
  return values
}

const getBulgeDialogValues = ({ timeUnits, timeUnitsPerHour, timeUnitsDecimals }: DentUnits): DentRequest => ({
  ...inputs(),
  timeUnits,
  timeUnitsPerHour,
  timeUnitsDecimals,
})

/** For a page whose component may want the time in hours. */
export const dentValuesWithHours = {
  getBulgeDialogValues: (parameters: DentUnits): DentRequest => ({
    ...getBulgeDialogValues(parameters),
    isManualTimeInHours: parameters.isManualTimeInHours,
  }),
}

type Measurement = { square?: number | string } | null

export const dentHelp = {
  /** The dialog has a button that measures the area on a photo. */
  hasDentMeasuring: true,

  openBulgeHelpDialog: (parameters: DentParameters): void =>
    withDialog(import('../dialogs/dentDialog.ts'), ({ openDentDialog }) => openDentDialog(parameters)),

  initBulgeHelpDialog(parameters: DentParameters): void {
    const area = field('#bulgearea_input')!
    const form = area.closest('#bulgeHelpDialog')!
    const recompute = (): void => page().calculateBulgeTime(page().getBulgeDialogValues(parameters))
    area.value = String(parameters.bulgeArea ?? '')
    const level = [...form.querySelectorAll<HTMLInputElement>('[name="level"]')].find(
      ({ value }) => value === String(parameters.dFactor),
    )
    if (level) {
      level.checked = true
      recompute()
    }
    form.addEventListener('input', recompute)
    if (page().isHasVirtualKeyboard === 'true') page().prepareVirtualKeyboards()
  },

  setDentValueFromSoftEdge(): void {
    const area = field('#bulgearea_input')
    if (!area) return
    let isTyped = false
    area.addEventListener('input', () => (isTyped = true), { once: true })
    const show = (square: number | string = 0): void => {
      if (!isTyped) area.value = Number(square) === 0 ? '' : String(square)
    }
    page().ajaxCall<Measurement | string>(
      { componentName: MEASURING_COMPONENT, action: 'putDentDataFromSoftEdgeToClient' },
      {
        dataType: 'json',
        global: false,
        done: (answer) => answer && show((typeof answer === 'string' ? readJson<Measurement>(answer) : answer)?.square),
        fail: () => show(),
      },
    )
  },

  getBulgeValues(target: DentInputs): void {
    const area = field('#bulgearea input')
    const typed = readPageNumber(area?.value, area)
    target.bulgeArea = typeof typed === 'number' ? String(typed) : area?.value
    target.dFactor = field('input[name="level"]:checked')?.value
    target.workTime = field('#worktime_input')?.value
  },

  getBulgeDialogValues,

  /** `stored` are the parameters of the opening, as the server has kept them. */
  getBulgeDialogValuesBySoftEdge(stored: Record<string, string[] | undefined>): DentRequest {
    const first = (name: string): string | undefined => stored[`data[${name}]`]?.[0]
    return getBulgeDialogValues({
      timeUnits: first('timeUnits'),
      timeUnitsPerHour: first('timeUnitsPerHour'),
      timeUnitsDecimals: first('timeUnitsDecimals'),
    })
  },

  calculateBulgeTime: (request: DentRequest): void => void showBulgeTime(request).catch(reportFailure),

  visualInfoCall: (content: HTMLElement): void =>
    withDialog(import('../dialogs/measuring.ts'), ({ openMeasuring }) => openMeasuring(content)),
}
