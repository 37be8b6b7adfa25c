/** Stand-ins for the widgets of the vehicle selection, which another system has: one form each. */
import { markup } from '../global/markup.ts'
import { reportFailure } from '../global/reportFailure.ts'
import { message } from '../global/zavInstance.ts'
import { monthAndYear } from '../zaziduvarureriv/util/formattingHelper/parts.ts'
import { openFormDialog } from './formDialog.ts'
import type { Rim } from './records.ts'

/**
 * Both forms below read `positionForDlg`; of the vehicle's own keys, only `constructionTime` is
 * used here.
 */
export interface VehicleOptions {
  country: string
  releaseRestriction: 'REPAIR'
  vehicleTypeKey: number
  manufacturerKey: number
  mainTypeKey: number
  subTypeKey: number
  subTypeVariantKey?: number
  /** 120 for each year since 1970, 10 for each month. */
  constructionTime: number
  positionForDlg: 'center' | 'top'
}

/** The dialog stays open until a promise from here is fulfilled. */
type OnReady<Choice> = { onReady(choice: Choice): unknown }

/** A widget's place in the page, which goes when its dialog closes. */
export function addWidgetContainer(name: string): HTMLElement {
  const container = Object.assign(document.createElement('div'), { id: `w-${name}`, className: 'widgetContainer' })
  container.dataset.role = 'widget-container'
  document.getElementById('main')!.prepend(container)
  return container
}

/**
 * The list of rims is fetched before the dialog opens. The returned promise fulfils even when that
 * fails, because the failure is reported here and not passed on.
 */
export async function selectRimEquipment(
  container: HTMLElement,
  { rimActual, onReady, positionForDlg }: VehicleOptions & OnReady<{ rim: string }> & { rimActual: number | null },
): Promise<void> {
  // A `rimActual` of null equals no id, so no rim is preselected and `required` makes the browser
  // ask for one.
  const line = ({ id, name }: Rim) =>
    markup`<label class="choice"><input type="radio" name="rim" value="${id}" required${id === rimActual && markup` checked`}>${name}</label>`
  try {
    const rims = await zavInstance.ajaxCall<Rim[]>({ componentName: 'standIn.vehicleWidgets', action: 'getRims' })
    openFormDialog({
      container,
      position: positionForDlg,
      title: message('vehicleSelection.lbl.selectRim'),
      fields: markup`${rims.map(line)}`,
      // A radio button's value is text, so the rim goes on as a string although its id is a number
      // in the list.
      confirm: (form) => onReady({ rim: String(new FormData(form).get('rim')) }),
    })
  } catch (error) {
    // No dialog has opened that could take the container with it when it closes.
    container.remove()
    reportFailure(error)
  }
}

const firstYear = 1971

export function selectConstructionTime(
  container: HTMLElement,
  { constructionTime, onReady, positionForDlg }: VehicleOptions & OnReady<{ constructionTime: number }>,
): void {
  const { month, year } = monthAndYear(constructionTime)
  const monthNames = new Intl.DateTimeFormat(zavInstance.langID, { month: 'long' })
  // The option values run from 1 to 12, but `Date` counts months from 0, hence `index` for the
  // name and `index + 1` for the value.
  const months = Array.from(
    { length: 12 },
    (_, index) =>
      markup`<option value="${index + 1}"${index + 1 === month && markup` selected`}>${monthNames.format(new Date(year, index))}</option>`,
  )
  openFormDialog({
    container,
    position: positionForDlg,
    title: message('vehicleSelection.lbl.changeConstructionTime'),
    fields: markup`<div class="fieldRow">
      <label><span>${message('mervalo.lbl.widget.month')}</span><select name="month">${months}</select></label>
      <label><span>${message('mervalo.lbl.widget.year')}</span><input name="year" type="number" value="${constructionTime ? year : ''}" min="${firstYear}" max="${new Date().getFullYear()}" required></label>
    </div>`,
    confirm(form) {
      const chosen = new FormData(form)
      // March 2015 gives 45 * 120 + 3 * 10 = 5430. December 2015 gives 5400 + 120 = 5520, which is
      // also 46 * 120: whoever divides by 120 alone lands in the next year.
      return onReady({ constructionTime: (Number(chosen.get('year')) - 1970) * 120 + Number(chosen.get('month')) * 10 })
    },
  })
}
