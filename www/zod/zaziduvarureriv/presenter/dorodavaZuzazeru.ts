/*
 * Lists the chosen vehicles with the positions of the calculation under each, and switches the
 * page to another vehicle. The vehicles are fetched at the start, or on retry, and kept on
 * `zavInstance`, from where `updatePositions` redraws them without asking again. A click goes
 * through the main event controller to `loadVehicle`, which finishes saving, has the server change
 * the vehicle and reloads the page. The position to open afterwards survives the reload in
 * `sessionStorage`.
 */
import '../css/vehicleSwitcher.css'
import { action, defineActions } from '../../global/actions.ts'
import { markup, setMarkup, type Markup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { configurationData } from '../model/configurationData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { Dvn, Maybe, RepairPosition } from '../model/records.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { formattingHelper } from '../util/formattingHelper.ts'
import { loadMissingParts } from './damageScope/missingParts.ts'
import { nameOf } from './damageScope/rows.ts'

export interface ListedVehicle {
  /** May hold blanks. */
  zavEcode: string
  model: string
  typ: string
  constructionYear: string | number
}

/**
 * `getVehicleInformation` fills these. Those ending in `First` describe the page's own vehicle and
 * are undefined when the list does not hold it.
 */
declare module '../../global/zavInstance.ts' {
  interface ZavInstance {
    modelFirst?: string
    typFirst?: string
    constructionYearFirst?: string | number
    zavEcodeFirst?: string
    vehicleInformation?: string
    /** Absent until the list has come. */
    otherVehicles?: ListedVehicle[]
    onReadySaveZOD?(answer: unknown): void
  }
}

/**
 * The parameters are spread last, so one called `action` or `componentName` would replace the
 * value set here.
 */
const request = <Reply>(name: string, parameters: Record<string, string | number> = {}): Promise<Reply> =>
  zavInstance.ajaxCall<Reply>(
    { componentName: 'revudade.remoteHelper', action: name, ...parameters },
    { type: 'POST', dataType: 'json', global: false },
  )

const describe = ({ model, typ, constructionYear, zavEcode }: ListedVehicle): string =>
  [model, typ, constructionYear, zavEcode].join(' / ')

const withoutBlanks = (eCode: string): string => eCode.replaceAll(' ', '')

/**
 * The code and the number travel in the action and come back to its handler as `[eCode, dvn]`. A
 * missing number is passed as null, which means the vehicle alone.
 */
const link = (text: Markup | string, eCode: string, dvn: Maybe<Dvn>): Markup =>
  markup`<button type="button"${action('dorodavaZuzazeru.loadVehicle', eCode, dvn ?? null)}>${text}</button>`

/** A manual position has no number. */
function positionText(position: RepairPosition): Markup {
  // What `nameOf` answers is spread last and so wins over the name stored in the position.
  const { processNumber, processName, zodInfo } = { ...position, ...nameOf(position) }
  return markup`${processNumber ? `${processNumber}, ` : ''}${formattingHelper.formatPartName(processName, zodInfo)}`
}

function vehicleBlock(eCode: string, description: Maybe<string>, isCurrent: boolean): Markup {
  // The positions belong to the calculation, not to a vehicle, so the same ones stand under each
  // vehicle, and a click opens that position for the vehicle of the block.
  const positions = positionsData.currentPositions.map(
    (position) => markup`<li>${link(positionText(position), withoutBlanks(eCode), position.processNumber)}</li>`,
  )
  return markup`<section aria-current="${String(isCurrent)}">
    <h3>${link(eCode, isCurrent ? eCode : withoutBlanks(eCode), null)}</h3>
    <p>${description}</p>
    <ul>${positions}</ul>
  </section>`
}

/** Says whether the last `saveZOD` succeeded; they run one after another. */
let saving = Promise.resolve(true)

function saveInTurn(): Promise<boolean> {
  // The new promise replaces `saving` at once, so a second call queues behind the first. A
  // failure, also one in `onReadySaveZOD`, is reported and turned into false. The chain therefore
  // goes on, and the next save still runs after a failed one.
  saving = saving
    .then(() => request('saveZOD'))
    .then((answer) => zavInstance.onReadySaveZOD?.(answer))
    .then(
      () => true,
      (error: unknown) => {
        reportFailure(error)
        return false
      },
    )
  return saving
}

/** The reload would lose what is still on its way. */
async function finishSaving(): Promise<boolean> {
  const calculation = use('zod.controller.calculationController')
  if (calculation.unsavedModifications || calculation.activeBackendCall) {
    // Changes not yet saved, or a call still running, are settled by a recalculation first. The
    // outcomes 'failed' and 'refused' stop the switch; with any other it goes on.
    const outcome = await calculation.invokeSaveAndRecalculate(
      true,
      configurationData.calculateImmediately,
      undefined,
      { enforceSubmit: true },
    )
    if (outcome === 'failed' || outcome === 'refused') return false
  }
  // `saving` is read only now, so a save queued during the recalculation is waited for too. If the
  // last one failed, it is tried once more and that result decides. With no save so far, the
  // initial true lets the switch go on.
  return (await saving) || saveInTurn()
}

function showPartOfSwitch(): void {
  if (sessionStorage.getItem('reloading') === null) return
  // After a click on a heading the stored text is empty, which `Number` turns into 0, and no group
  // is selected. Both entries are removed before the selection, so that a later plain reload does
  // not repeat it.
  const dvn = Number(sessionStorage.getItem('dvn'))
  for (const key of ['reloading', 'dvn']) sessionStorage.removeItem(key)
  if (dvn) use('zod.controller.mainEventController').constructionGroupSelected(null, dvn)
}

function showList(list: Markup): void {
  // Before `buildHtml` has run there is no such place, and the list is dropped quietly.
  // `updatePositions` may therefore be called early.
  const place = dorodavaZuzazeru.element?.querySelector('#partInfoVehicles')
  if (place) setMarkup(place, list)
}

/**
 * Both requests must succeed before the list is drawn. If either fails, the message with the retry
 * button takes its place, and that button runs this function again.
 */
async function fetchList(): Promise<void> {
  try {
    // The page starts without the parts, which know the name and the group of a position.
    await Promise.all([dorodavaZuzazeru.getVehicleInformation(), loadMissingParts()])
    dorodavaZuzazeru.fillTagsWithVehicleInformation()
  } catch (error) {
    reportFailure(error)
    showList(markup`<section><p>${message('vehicleSelection.lbl.notLoaded')}</p>
      <button type="button"${action('dorodavaZuzazeru.fetchList')}>${message('vehicleSelection.btn.retry')}</button></section>`)
  }
}

/** In the parts-information edition: slides out at the right edge, and switches between the vehicles that were chosen. */
export const dorodavaZuzazeru = {
  element: null as HTMLElement | null,

  // The order counts: the list needs the place that `buildHtml` makes, and the part is selected
  // only after the wait for the missing parts. `fetchList` handles its own failure, so the stored
  // part is taken up after one as well.
  async initialize(element: HTMLElement): Promise<void> {
    dorodavaZuzazeru.element = element
    dorodavaZuzazeru.buildHtml()
    await fetchList()
    showPartOfSwitch()
  },

  /** When the page's vehicle is not in the list, all of them are others. */
  async getVehicleInformation(): Promise<void> {
    const { listOfVehicles } = await request<{ listOfVehicles: ListedVehicle[] }>('getVehicleInformation')
    const current = listOfVehicles.find(({ zavEcode }) => zavEcode === zavInstance.data?.zavEurocodeValue)
    // Values that are undefined are assigned too, so nothing of an earlier answer remains when the
    // current vehicle is no longer found.
    Object.assign(zavInstance, {
      modelFirst: current?.model,
      typFirst: current?.typ,
      constructionYearFirst: current?.constructionYear,
      zavEcodeFirst: current?.zavEcode,
      vehicleInformation: current && describe(current),
      otherVehicles: listOfVehicles.filter((vehicle) => vehicle !== current),
    })
  },

  buildHtml(): void {
    const element = dorodavaZuzazeru.element!
    const label = message('vehicleSelection.lbl.modelListTitle')
    setMarkup(
      element,
      markup`<button type="button" id="partInfoFlap" title="${label}" aria-expanded="false" aria-controls="partInfoContent">${label}</button>
        <div id="partInfoContent"><h2>${message('vehicleSelection.lbl.selected')}</h2><div id="partInfoVehicles"></div></div>`,
    )
    const flap = element.firstElementChild!
    // `toggle` answers whether the class is now set, so `aria-expanded` stays in step with what is
    // seen.
    flap.addEventListener('click', () => (flap.ariaExpanded = String(element.classList.toggle('zidAdSlidOut'))))
    document.getElementById('zidAdCalcResultSummaryData')?.classList.add('zidAdBesideFlap')
    element.hidden = false
  },

  fillTagsWithVehicleInformation(): void {
    const { zavEcodeFirst, vehicleInformation, otherVehicles } = zavInstance
    // Until the list has come, what the place shows is left alone, such as the retry button.
    if (!otherVehicles) return
    showList(
      markup`${zavEcodeFirst && vehicleBlock(zavEcodeFirst, vehicleInformation, true)}${otherVehicles.map((vehicle) =>
        vehicleBlock(vehicle.zavEcode, describe(vehicle), false),
      )}`,
    )
  },

  updatePositions(): void {
    // Not waited for: the list is drawn from the positions in memory, and `saveInTurn` reports a
    // failure itself.
    void saveInTurn()
    dorodavaZuzazeru.fillTagsWithVehicleInformation()
  },

  async loadVehicle(ecode: string, dvn: Maybe<Dvn>): Promise<void> {
    const layout = use('zod.view.mainLayout')
    layout.showWaitScreen()
    try {
      if (await finishSaving()) {
        await request('changeVehicle', { dvn: dvn ?? '', ecode })
        // The wait screen stays up here, since the page is about to be replaced. The two ways that
        // keep the user on the page take it down themselves.
        return dorodavaZuzazeru.reloadP(dvn)
      }
      layout.hideWaitScreen()
      dialogHelper.showMessage('vehicleSelection.lbl.notSwitched', 'zozavarudu.lbl.error.title')
    } catch (error) {
      layout.hideWaitScreen()
      reportFailure(error)
    }
  },

  reloadP(dvn: Maybe<Dvn>): void {
    // `showPartOfSwitch` looks only at whether 'reloading' is there, not at its value. Without a
    // number 'dvn' is stored as empty text.
    sessionStorage.setItem('reloading', 'true')
    sessionStorage.setItem('dvn', String(dvn ?? ''))
    location.reload()
  },
}

defineActions({
  // What is typed in the open tab is taken over first, or keeps the user there.
  'dorodavaZuzazeru.loadVehicle': ([eCode, dvn]) =>
    use('zod.controller.mainEventController').checkForUnsavedModifications(
      'group',
      () => void dorodavaZuzazeru.loadVehicle(eCode as string, dvn as Dvn | null),
    ),
  'dorodavaZuzazeru.fetchList': fetchList,
})

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.dorodavaZuzazeru': typeof dorodavaZuzazeru
  }
}
