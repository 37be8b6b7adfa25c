/** Stand-in for the tyre selection that another system has: one size for each axle. Brands and prices belong to the positions. */
import { markup, type Markup } from '../global/markup.ts'
import { postAction } from '../global/postAction.ts'
import { reportFailure } from '../global/reportFailure.ts'
import { select } from '../global/templates.ts'
import { message } from '../global/zavInstance.ts'
import { openFormDialog } from '../standIn/formDialog.ts'
import { describeTire, placeOf, tireRows } from '../zaziduvarureriv/dialog/positionAddDialog/tiresTab/rows.ts'
import { addDialogData, type TireData } from '../zaziduvarureriv/model/addDialogData.ts'
import type { Lookup, SelectablePart } from '../zaziduvarureriv/model/records.ts'
import { selectablePartsData } from '../zaziduvarureriv/model/selectablePartsData.ts'
import { tiresData } from '../zaziduvarureriv/model/tiresData.ts'

export interface FittedTires {
  tireData: TireData
  axles: typeof tiresData.axles
  /** What the parts cost with another choice. */
  extendedPartInformation?: Lookup<SelectablePart>
}

const componentName = 'standIn.vehicleWidgets'

function fields({ tireData, axles }: FittedTires): Markup {
  const noVal = { key: '', value: message('common.lbl.pleaseSelect') }
  const disabled = zavInstance.data?.isReadOnly === true
  return markup`${tireRows.map((row) => {
    const options = (tireData.tires ?? []).map((tire) => ({
      key: tire.lnr,
      value: describeTire(tire),
      selected: tire.lnr === Number(axles[row.axle]?.mreiLnr),
    }))
    return markup`<label><span>${placeOf(row)}</span>${select({ name: `axle${row.axle}`, noVal, options, disabled })}</label>`
  })}`
}

async function store(form: HTMLFormElement): Promise<void> {
  const sizes = Object.fromEntries(new FormData(form)) as Record<string, string>
  if (Object.keys(sizes).length === 0) return
  const answer = await postAction<FittedTires>({ componentName, action: 'saveTires', ...sizes })
  // A reload doesn't bring these, and the part selection would send its old tyres with the next change.
  tiresData.axles = answer.axles
  // The next dialog asks for the tyres of then.
  addDialogData.tireData = null
  selectablePartsData.mergeExtendedPartInformation(answer.extendedPartInformation)
}

export const tiresWidget = {
  showTireSelectionDialog(title: string, onDone: () => void): void {
    zavInstance
      .ajaxCall<FittedTires>({ componentName, action: 'getTires' })
      .then((fitted) => openFormDialog({ title, fields: fields(fitted), confirm: store, onClose: onDone }))
      .catch(reportFailure)
  },
}

declare module '../modules.ts' {
  interface Modules {
    'vehicleRepair.tiresWidget': typeof tiresWidget
  }
}
