/** What is edited of each kind of position, and the panel that shows it. */
import { setMarkup } from '../../../global/markup.ts'
import { use } from '../../../modules.ts'
import { reportInternalError } from '../../controller/neighbours.ts'
import { copyForEditing, storedPositionOf } from '../../controller/positionsController/copies.ts'
import {
  changeWork,
  defaultCopies,
  groupCopies,
  isSelected,
  type PartIdentifier,
} from '../../controller/positionsController/workingCopies.ts'
import { inputTypes, type InputType } from '../../enum/inputTypes.ts'
import { addDialogData } from '../../model/addDialogData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Maybe, PartPositions, RepairPosition, SelectablePart } from '../../model/records.ts'
import type { DetailPanel } from '../../presenter/positionDetails/detailPanel.ts'
import { findPanel, type SimpleDetailOptions } from '../detailPanels.ts'
import { dialog, find } from './types.ts'

const controller = () => use('zod.controller.positionsController')

export const identifierOf = ({ processNumber, processName }: RepairPosition): PartIdentifier =>
  processNumber || `*${processName ?? ''}`.trim().toUpperCase()

/** What a position lacks that was stored without the side of its part. Its lists would name it by both sides. */
export function missingNames(position: RepairPosition, part: Maybe<SelectablePart>): Partial<RepairPosition> {
  if (!part || position.zodInfo || position.predefined || position.isManualName) return {}
  const { type, repairCode, processNumber, constructionGroupKey } = position
  const names: RepairPosition = { type, repairCode, processNumber, constructionGroupKey }
  controller().updatePartNameAndZodInfo(names, null, null, null, part)
  return position.processName ? { zodInfo: names.zodInfo } : names
}

const detail = (): HTMLElement => find('zidAdPosEditDetail')!

function showPanel(panel: DetailPanel): void {
  dialog.detailPanel = panel
  find<HTMLButtonElement>('btnExtSelOK')!.disabled = false
}

/** Together with the other positions of the same part, some of which may have to go. */
function editCopy(): void {
  const given = dialog.position!
  const code = given.repairCode!
  const identifier = identifierOf(given)
  const positions = (dialog.positions = {})
  const copies = controller().createTemporaryPartPosition(positions, identifier)
  // Of several positions with one description and code the part's copies hold only the last.
  const stored = (given.internalId ?? null) === null ? null : storedPositionOf(given)
  if (isSelected(stored) && stored.repairCode === code) defaultCopies(copies)[code] = copyForEditing(stored)
  const copy = defaultCopies(copies)[code]
  if (copy) dialog.position = copy
  else {
    const activate = () => controller().activateTemporaryPosition(positions, identifier, code)
    if (given.internalState === positionsData.STATE_NEW) {
      // Lines that happen to have one description are painted as they say.
      if (given.processNumber) changeWork(copies, activate)
      else activate()
    }
    // The repair that it extends has stayed, and both would be paid.
    if (defaultCopies(copies)[code]?.isExtensionPos) given.isExtensionPos = true
    defaultCopies(copies)[code] = given
  }
  const { position, part } = dialog
  Object.assign(position!, missingNames(position!, part))
  const { getInstance } = findPanel('commonPosDetails')!
  showPanel(getInstance(detail(), position!, copies, part, 'edit', 'rcOnly', null))
}

function editHail(): void {
  const identifier = identifierOf(dialog.position!)
  const positions = (dialog.positions = {})
  const copies = controller().createTemporaryPartPosition(positions, identifier)
  controller().activateTemporaryPosition(positions, identifier, 'hail')
  const hail = groupCopies(copies, 'hail')!
  const host = dialog as typeof dialog & { positions: PartPositions }
  const { getInstance } = findPanel('hailPosDetails')!
  // New positions take their description from this, so it keeps its small letters.
  const part = dialog.position!.processNumber || `*${dialog.position!.processName ?? ''}`
  const panel = getInstance(detail(), part, hail, dialog.part, null, null, 'rcOnly', host)
  panel.setSelected(true)
  showPanel(panel)
}

/** The catalogue knows what can be entered. On the web it comes with the first dialog that needs it. */
function editAdditional(): void {
  const content = dialog.$dialog
  const position = (dialog.position = { ...dialog.position! })
  setMarkup(detail(), use('zod.util.dialogHelper').createWaitHtml())
  addDialogData.loadMissingData(
    ['additionalRepairProcesses', 'operatingSupplies', 'allUnits', 'fillingQuantities'],
    () => {
      if (dialog.$dialog !== content) return
      const processes = addDialogData.getAdditionalRepairProcessesByDvn(position.processNumber ?? 0)
      const process = processes[position.repairCode ?? '']
      if (!process) return dialog.closeDialog()
      const header = find('zidAdPosEditHeader')
      if (header) header.hidden = true
      showPanel(findPanel('additionalPosDetails')!.getInstance(detail(), position, process, 'edit'))
    },
    (_, statusText, errorText) => {
      if (dialog.$dialog !== content) return
      reportInternalError(`error retrieving data for additional positions ${errorText || statusText}`)
      dialog.closeDialog()
    },
  )
}

const editListed = (options: SimpleDetailOptions) => (): void => {
  const position = (dialog.position = { ...dialog.position! })
  showPanel(findPanel('simplePosDetails')!.getInstance(detail(), position, 'edit', options))
}

interface Kind {
  panel: Parameters<typeof findPanel>[0]
  edit(): void
}

const ordinary: Kind = { panel: 'commonPosDetails', edit: editCopy }
const kinds: Partial<Record<InputType, Kind>> = {
  [inputTypes.GRAPHICAL]: ordinary,
  [inputTypes.MANUAL]: ordinary,
  [inputTypes.EXTERNAL]: ordinary,
  [inputTypes.HAIL_DAMAGE]: { panel: 'hailPosDetails', edit: editHail },
  [inputTypes.ADDITIONAL]: { panel: 'additionalPosDetails', edit: editAdditional },
  [inputTypes.IFL]: { panel: 'simplePosDetails', edit: editListed({ savedPrice: 'unit', multiplyWork: true }) },
  [inputTypes.TREATMENT]: {
    panel: 'simplePosDetails',
    edit: editListed({
      savedPrice: 'unit',
      multiplyWork: true,
      amountMandatory: true,
      totalPriceEdit: false,
      totalTimeEdit: false,
    }),
  },
}

export const panelOf = (type: InputType): Kind['panel'][] => (kinds[type] ? [kinds[type].panel] : [])

export function showFields(): void {
  const kind = kinds[dialog.type!]
  if (kind && findPanel(kind.panel)) kind.edit()
  else reportInternalError('Position type not supported')
}
