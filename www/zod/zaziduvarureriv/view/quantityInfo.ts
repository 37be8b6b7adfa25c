import type { Markup } from '../../global/markup.ts'
import type { PageDialogOptions } from '../../global/pageDialogs.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import type { Maybe } from '../model/records.ts'
import { selectionPage } from '../page/mixin/types.ts'
import { fillingList, words, type Filling, type FillingRow } from '../util/information/fillingList.ts'

interface Capacity {
  desc: string
  min: number
  max?: Maybe<number | string>
  unit?: Maybe<string>
  condition?: Maybe<string>
}

export interface FilledComponent {
  desc: string
  code?: Maybe<string>
  capacities?: Maybe<Maybe<Capacity>[]>
  /** Those members that are lists or records are groups of entries. */
  recommendations?: Maybe<Record<string, unknown>[]>
}

type Answer = { error?: string; warning?: string } | Maybe<FilledComponent>[] | Record<string, Maybe<FilledComponent>>

const headings = new Map([
  ['useCases', 'mervalo.lbl.fillQuantitiesDlgUseCase'],
  ['intervals', 'mervalo.lbl.fillQuantitiesDlgInterval'],
  ['products', 'mervalo.lbl.fillQuantitiesDlgProducts'],
])

const entriesIn = <Entry>(collection: object): Entry[] =>
  Object.values(collection).filter((entry) => entry && typeof entry === 'object')

const capacityLine = ({ desc, min, max, unit, condition }: Capacity): string =>
  words(desc, zavInstance.formatNumber(min), Boolean(max) && `- ${max}`, unit, condition)

const groupsOf = (recommendation: Record<string, unknown>): FillingRow[] =>
  Object.entries(recommendation).flatMap(([name, group]) => {
    if (!group || typeof group !== 'object') return []
    const heading = headings.get(name)
    return { label: heading && message(heading), lines: entriesIn<{ desc: string }>(group).map(({ desc }) => desc) }
  })

function fillingOf({ desc, code, capacities, recommendations }: FilledComponent): Filling {
  const capacityRow = {
    label: capacities?.[0] && message('mervalo.lbl.fillQuantitiesDlgCapacity'),
    lines: entriesIn<Capacity>(capacities ?? []).map(capacityLine),
  }
  return { title: words(desc, code), rows: [capacityRow, ...(recommendations ?? []).flatMap(groupsOf)] }
}

export const componentList = (components: object): Markup =>
  fillingList(entriesIn<FilledComponent>(components).map(fillingOf))

export const fillQuantityOptions = (): PageDialogOptions => ({
  modal: false,
  title: message('mervalo.lbl.fillQuantitiesDlgTitel'),
  buttons: {
    Ok: { id: 'dlgBtnOk', cssClass: 'btn_ok', click: (dialog) => dialog.close() },
    Print: { id: 'dlgBtnPrint', cssClass: 'btnPrint', click: () => selectionPage().onPrintFillQuantityInfo() },
  },
})

function show(answer: Answer): void {
  const { error, warning } = answer as { error?: string; warning?: string }
  const { showMessage } = use('zod.util.dialogHelper')
  if (error) return showMessage(`*${error}`, 'vehicleRepair.message.errorTitle')
  if (warning) return showMessage(`*${warning}`, 'vehicleRepair.lbl.information')
  const { clientHeight, scrollHeight } = document.documentElement
  zavInstance.createDlg('dlgFillQuantities', componentList(answer), () => ({
    ...fillQuantityOptions(),
    width: 'auto',
    height: clientHeight < 300 ? 0.9 * scrollHeight : clientHeight,
  }))
}

/** The fill quantities as the web page shows them, beside the work. */
export const quantityInfo = {
  openDialog(): void {
    const componentName = 'zaziduvarureriv.graphicalPartSelectionPage'
    selectionPage().serverCall(
      'readFillQuantities',
      { cid: zavInstance.cid, componentName, action: 'readFillQuantities' },
      show,
    )
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.view.quantityInfo': typeof quantityInfo
  }
}
