/*
 * Opens a dialog with the actions for one part and the rates for its paint material, and hands the
 * choice on when OK is pressed. An opening closes the dialog before it, fills the table, ticks the
 * earlier choice and keeps the result in `shown`, from which saving and closing work. OK reads the
 * table first and closes the dialog only if the times could be read. The choice then goes to the
 * owner's working copies or, without an owner, to the page's `updateOpelSelection`.
 */
import './guaranteeGoodwillSystem/dialog.css'
import type { Dialog } from '../../global/dialog.ts'
import { createElement, markup } from '../../global/markup.ts'
import { pageData } from '../../global/pageFrame.ts'
import { openPageDialog } from '../../global/pageDialogs.ts'
import { guardTyped } from '../../global/typedInDialog.ts'
import { message } from '../../global/zavInstance.ts'
import {
  guaranteeGoodwillSystemController as controller,
  type GoodwillChoice,
  type GoodwillRow,
} from '../controller/guaranteeGoodwillSystemController.ts'
import { activityRelatedData } from '../model/activityRelatedData.ts'
import type { Dvn, Maybe } from '../model/records.ts'
import type { olderPage } from '../page/zaziduvarureriv.ts'
import { ActionTable, isSameAction } from './guaranteeGoodwillSystem/actions.ts'
import { handToOwner, type GoodwillOwner } from './guaranteeGoodwillSystem/owner.ts'
import {
  chosenRuleset,
  createRulesets,
  groupOfLayers,
  preselect,
  type RulesetId,
} from './guaranteeGoodwillSystem/rulesets.ts'

/**
 * The places count: a caller who leaves out an earlier value has to pass null for it. `rulesetId`
 * affects which rate is preselected, while the paint type alone decides which group is enabled.
 */
export type GoodwillOpening = [
  /** The rate to preselect. */
  paintMaterial?: Maybe<number | string>,
  selection?: Maybe<GoodwillRow[]>,
  /** The type of paint. */
  layers?: Maybe<number | string>,
  rulesetId?: Maybe<RulesetId>,
]

const okId = 'btnGoodwillDialogOk'
/**
 * These serve both as the limits for resizing and as the floor for the first size.
 */
const least = { minWidth: 620, minHeight: 300 }

/** Else the embedded component has opened the dialog, and gets the choice. */
const hasOwner = (): boolean => Boolean(pageData<{ isHtml5?: boolean }>()?.isHtml5)

/**
 * A choice not yet confirmed comes before the confirmed one. Anything but an array counts as no
 * choice.
 */
function ownersSelection(dvn: Dvn): GoodwillRow[] | null {
  const rows = controller.getTempGoodwillData().dvnMap?.[dvn] ?? controller.getSelection().dvnMap?.[dvn]
  return Array.isArray(rows) ? rows : null
}

/**
 * Null while no dialog is open. It is set at the end of an opening and cleared by the dialog's
 * `closed` callback, so saving and closing can tell whether there is anything to work on.
 */
let shown: { dialog: Dialog; table: ActionTable; parent: Maybe<GoodwillOwner>; dvn: Dvn } | null = null
/** Of the last opening. */
let lastGroup: RulesetId = '2L'

function rulesetsFor([paintMaterial, , layers, rulesetId]: GoodwillOpening) {
  // The opening's own rate wins, then the unconfirmed choice, then the confirmed one. `??` passes
  // over null and undefined only.
  const rate =
    paintMaterial ?? controller.getTempGoodwillData().paintMaterial ?? controller.getSelection().paintMaterial
  const type = layers ?? activityRelatedData.getSelectedLacquerFactor()?.type ?? null
  // `lastGroup` still holds the group of the previous opening here and stands in for a missing
  // paint type. It must be read before the next line replaces it.
  const chosen = preselect(rate, rulesetId ?? (type === null ? lastGroup : groupOfLayers(type)))
  lastGroup = groupOfLayers(type)
  return createRulesets(chosen, lastGroup)
}

/** The maker's guarantee and goodwill actions for one part, and the rate for its paint material. */
export const guaranteeGoodwillSystem = {
  /** What the last OK has handed on. */
  goodwillData: null as GoodwillChoice | null,

  openGoodwillDialog(parent: Maybe<GoodwillOwner>, rows: GoodwillRow[], dvn: Dvn, ...opening: GoodwillOpening): void {
    guaranteeGoodwillSystem.closeDialog()
    const [, selection] = opening
    // This marks the caller's own row objects and ticks nothing; the ticks come from
    // `showPreviousSelection` below.
    for (const row of rows) if (selection?.some((other) => isSameAction(other, row))) row.selected = true
    const content = createElement(
      markup`<div id="zidAdGoodwill" class="guaranteeGoodwillDialog"><table id="goodwillTable" class="stripe"></table>${rulesetsFor(opening)}</div>`,
    )
    // Half the window's width and four fifths of its height, but not below the least size: a
    // window 1000 wide gives 620, one 1600 wide gives 800.
    const dialog = openPageDialog(content, {
      title: message('vehicleRepair.lbl.guaranteeGoodwillSystem'),
      width: Math.max(least.minWidth, 0.5 * innerWidth),
      height: Math.max(least.minHeight, 0.8 * innerHeight),
      ...least,
      buttons: {
        cancel: { id: 'btnGoodwillDialogCancel', cssClass: 'btn_cancel', click: guaranteeGoodwillSystem.closeDialog },
        ok: {
          id: okId,
          cssClass: 'btn_ok',
          // `saveSelection` returns false while a time can't be read, and the dialog then stays
          // open with its marks.
          click: () => guaranteeGoodwillSystem.saveSelection() && guaranteeGoodwillSystem.closeDialog(),
        },
      },
      closed: () => (shown = null),
    })
    guardTyped(dialog)
    // The table reports only after typing or leaving a field, so OK starts enabled.
    const table = new ActionTable(content.querySelector('table')!, rows, (isValid) =>
      dialog.frame.querySelector(`#${okId}`)!.toggleAttribute('disabled', !isValid),
    )
    // The ticks are set on rows already in the page, so the table has to be built first. With an
    // owner the stored choice counts, not the selection passed in.
    table.showPreviousSelection(hasOwner() ? ownersSelection(dvn) : selection)
    shown = { dialog, table, parent, dvn }
  },

  // Does nothing when no dialog is open, so it can be called before each opening.
  closeDialog: (): void => shown?.dialog.close(),

  /** False while a time can't be read. */
  saveSelection(): boolean {
    // Null means an unreadable time. An empty array is truthy, so OK without a ticked row still
    // goes through and hands on the rate.
    const selection = shown?.table.read()
    if (!shown || !selection) return false
    const { rate, group } = chosenRuleset(shown.dialog.content)
    const choice = { DVN: shown.dvn, ruleset: String(rate), selection, rulesetId: group }
    guaranteeGoodwillSystem.goodwillData = choice
    // With an owner the opening must have passed a `parent`, since `handToOwner` takes its
    // positions from it.
    if (hasOwner()) handToOwner(shown.parent!, choice)
    else (zavInstance as ReturnType<typeof olderPage>).updateOpelSelection(choice)
    return true
  },
}

/**
 * Gives the module's name its type in the shared `Modules` interface.
 */
declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.guaranteeGoodwillSystem': typeof guaranteeGoodwillSystem
  }
}
