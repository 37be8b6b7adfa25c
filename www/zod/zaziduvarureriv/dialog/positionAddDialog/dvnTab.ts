/** Positions of parts and additional processes, by their DVN. */
import { createElement, markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn, RepairCode } from '../../model/records.ts'
import { loadMissingParts } from '../../presenter/damageScope/missingParts.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { createButton, openEditDialog, pressByEnter, submitTyped } from './controls.ts'
import { buttonLabel, createPosition, isInPlan, resolve, resolvedPart, type Resolved } from './dvnTab/resolving.ts'
import { createExistingTable, initExistingTable, positionsIn, rowsOf } from './existingPositions.ts'
import { codesWithOffered, manualCodes } from './offeredCodes.ts'
import { dialog, type BuiltTab, type TabContent } from './types.ts'

const help = 'vehicleRepair.lbl.search.manDvnInfo'

/**
 * Serves twice: for the panel's first select, and later as a source of options when the codes
 * change.
 */
const createCodeChoice = (codes: RepairCode[], chosen: RepairCode, disabled?: boolean): Markup =>
  inputHelper.createRepairCodeSelection('manDvnRc', 'vehicleRepair.lbl.repairCode', {
    value: chosen,
    mandatory: true,
    rcs: codes,
    disabled,
  })

/**
 * The panel starts with the code choice and the buttons disabled; initManDvn enables them as the
 * number typed allows.
 */
function createManDvnPanel(): Markup {
  const { createIntegerInput, startInputRow, endInputRow } = inputHelper
  return markup`<div id="manDvnExistingSelection"><div class="zidAdAddForm">
    ${createIntegerInput('manDvn', 'zozavarudu.lbl.extentOfDamage.dataGrid.header.number')}
    ${startInputRow('manDvnDesc', 'vehicleRepair.lbl.description')}<span id="manDvnDesc" role="status" hidden></span>
      ${createButton('manDvnSearch', 'vehicleRepair.lbl.search.execute')}
      ${use('zod.util.formattingHelper').getSvgImage('buttons', 'btnHelp', { id: 'manDvnSearchHelp', title: help, cssClass: 'btnFlat24' })}
    ${endInputRow()}
    ${createCodeChoice(manualCodes(), dialog.preselRc, true)}
    <div class="zidAdAddButtons">
      ${createButton('manDvnEdit', 'vehicleRepair.lbl.positions.add', true)}
      ${createButton('manDvnReset', 'common.btn.reset')}
    </div></div>${createExistingTable('manDvnExistingTable')}</div>`
}

/**
 * Connects the controls of the panel. A typed number goes through onInputManDvn into typed, and
 * what it resolves to goes through show into current. The description, the codes and the edit
 * button follow from these two, so a change of either has to pass through those functions.
 */
function initManDvn(panel: HTMLElement): BuiltTab {
  const find = <E extends HTMLElement = HTMLButtonElement>(id: string): E => panel.querySelector<E>(`#${id}`)!
  const [search, edit, reset] = [find('manDvnSearch'), find('manDvnEdit'), find('manDvnReset')]
  const manDvn = find<HTMLInputElement>('manDvn')
  const manDvnRc = find<HTMLSelectElement>('manDvnRc')
  const manDvnDesc = find<HTMLElement>('manDvnDesc')
  // Null while the typed number is not resolved to a part or process; the edit button and the code
  // choice are disabled then.
  let current: Resolved | null = null
  /** What the field held when it was last looked at. Leaving it tells of the same text again. */
  let typed: Dvn | null = null
  const table = initExistingTable({
    id: 'manDvnExistingTable',
    name: 'ManDvn',
    orderOfButtons: [0, 1, 2],
    columns: [
      ['processNumber', [1, 2]],
      ['repairCode', [2, 1]],
      ['processName', [3, 2, 1]],
    ],
    firstOrder: 1,
    refresh: dialog.updateCommonPosTables,
  })

  // Looked up anew at each call, since the code, the number and the stored positions can all
  // change in between.
  const stored = () => positionsData.findPosition(inputTypes.GRAPHICAL, current?.dvn, null, manDvnRc.value)

  function onChangeManDvnRc(): void {
    const code = manDvnRc.value
    edit.textContent = message(current ? buttonLabel(current, code, stored()) : 'vehicleRepair.lbl.positions.add')
    // In a read-only calculation a stored position can still be opened, but a new one cannot be
    // created. Work that is in the maintenance plan is refused for its code alone: "I" may be
    // blocked while "E" is free.
    edit.disabled = !current || isInPlan(current.dvn, code) || (configurationData.readOnly && !stored())
  }

  /** The description takes the place of the search button. */
  function describe(description: Markup | null): void {
    setMarkup(manDvnDesc, markup`${description}`)
    manDvnDesc.hidden = !description
    search.hidden = find('manDvnSearchHelp').hidden = Boolean(description)
    // The throbber and the warning count as descriptions too, so no second search can start while
    // they show. An empty field (null) and an invalid number (NaN) are not integers and keep the
    // button disabled.
    search.disabled = Boolean(description) || !Number.isInteger(typed)
  }

  function updateManDvnRcs({ part, codes: offered }: Resolved): void {
    // An additional process exists only with the codes that the catalogue lists.
    const codes = part ? codesWithOffered(offered) : offered
    // The code chosen so far wins if it is offered, then the preselected one, then the first. With
    // "I" chosen, "E" preselected and E and L offered, the choice becomes "E".
    const chosen = [manDvnRc.value, dialog.preselRc].find((code) => codes.includes(code)) ?? codes[0]!
    // Only the options are exchanged: the select itself stays, and with it its listeners.
    manDvnRc.replaceChildren(...createElement(createCodeChoice(codes, chosen)).querySelectorAll('option'))
    manDvnRc.value = chosen
  }

  // The codes are updated before onChangeManDvnRc runs, because the edit button depends on the
  // chosen code. Setting a value by script fires no change event, hence the direct call.
  function show(resolved: Resolved | null): void {
    current = resolved
    describe(resolved && markup`${resolved.description}`)
    if (resolved) updateManDvnRcs(resolved)
    inputHelper.setDisabled('manDvnRc', !resolved)
    onChangeManDvnRc()
  }

  function onInputManDvn(): void {
    const dvn = inputHelper.getIntegerInput('manDvn')
    // Object.is also finds NaN equal to NaN. Without this return, leaving the field would draw
    // everything anew and wipe out a part just found by the search, or the warning.
    if (Object.is(dvn, typed)) return
    typed = dvn
    inputHelper.setInvalid('manDvn', Number.isNaN(dvn))
    reset.disabled = dvn === null
    // Null, NaN and 0 all count as nothing to resolve.
    show(dvn ? resolve(dvn) : null)
  }

  function onClickManDvnSearch(): void {
    // The button can be pressed only while typed is an integer, so this is not null.
    const dvn = typed!
    describe(markup`<span class="zidAdThrobber"></span>`)
    dialog
      .loadDvnInfo(
        dvn,
        manDvn,
        (_, part) => manDvn.isConnected && show(resolvedPart(dvn, part)),
        () => describe(markup`<span class="zidAdInputWarning">${message('zozavarudu.addTab.unknownDvn')}</span>`),
      )
      .catch((error: unknown) => {
        // If another number has been typed since, its own description is showing and must stay.
        // The failure is reported in both cases.
        if (typed === dvn) describe(null)
        reportFailure(error)
      })
  }

  function updateCommonPos(): void {
    const rows = Object.values(positionsData.positionsByProcessNumber).flatMap((byCode) =>
      rowsOf(positionsIn(byCode), inputTypes.GRAPHICAL),
    )
    // The false keeps the user on the current page of the table. The edit button is refreshed
    // afterwards, as a position may just have been added or removed.
    table.clear().rows.add(rows).draw(false)
    onChangeManDvnRc()
  }

  // Part 1234 with code E counts as "1234E", so changing the code makes it new again, and a stored
  // position gives null. An unresolved number stands for itself and leads to the search. With an
  // empty field both buttons are disabled, so OK goes through.
  const submit = submitTyped(
    () => (current ? (stored() ? null : `${current.dvn}${manDvnRc.value}`) : String(typed)),
    edit,
    search,
  )
  manDvn.addEventListener('input', onInputManDvn)
  manDvn.addEventListener('change', onInputManDvn)
  manDvnRc.addEventListener('change', onChangeManDvnRc)
  search.addEventListener('click', onClickManDvnSearch)
  find('manDvnSearchHelp').addEventListener('click', () =>
    use('zod.util.dialogHelper').showMessage(help, 'common.lbl.info'),
  )
  // The position is chosen at the click: the stored one for editing, or else a new one with the
  // code selected now.
  edit.addEventListener('click', () =>
    openEditDialog(stored() ?? createPosition(current!, manDvnRc.value), dialog.updateCommonPosTables),
  )
  reset.addEventListener('click', () => {
    // Emptying the field by script fires no input event, so the handler is called directly.
    manDvn.value = ''
    onInputManDvn()
    manDvn.focus()
  })
  // Enter in the number field edits if the number is resolved, and otherwise searches. In the code
  // choice it can only edit.
  pressByEnter(manDvn, edit, search)
  pressByEnter(manDvnRc, edit)
  inputHelper.addInputHelpers(panel)
  // Fills the table at once, so it does not stay empty while missing parts load.
  updateCommonPos()
  // Positions that were stored without a name show that of their part.
  loadMissingParts()
    .then(() => panel.isConnected && updateCommonPos())
    .catch(reportFailure)
  return { table, firstControl: manDvn, updateCommonPos, submit }
}

export const dvnTab: TabContent = { create: createManDvnPanel, init: initManDvn }
