/** The lacquer chapter: a tab for each method that is offered. The open tab is the method by which the repair is calculated. */
import { markup, setMarkup } from '../../global/markup.ts'
import { setTabDisabled, startTabs } from '../../global/tabs.ts'
import { chapterBody } from '../../global/templates.ts'
import { loadByName } from '../../modules.ts'
import { capitalize } from './base/names.ts'
import { inheritedValue } from './base/events/restoring.ts'
import { factorModuleId } from './base/page/chapterLoading.ts'
import { controlsOf } from './base/rows/hierarchyControls.ts'
import {
  blockedPositionsOf,
  createLacquerCostFactor,
  eventManager,
  fieldId,
  fieldOf,
  fiTabs,
  labelText,
  msg,
  ratePage,
  type ChapterModule,
  type CostRateData,
  type LacquerMethodEntry,
  type LacquerModel,
  type LacquerTabModule,
} from './costratesBase.ts'
import './lacquer/lacquer.css'
import { SharedRates } from './lacquer/sharedRates.ts'
import {
  canShowLacquerInfoBtn,
  createLacquerInfoButton,
  lacquerCostFactorId,
  removeLacquerInfoButton,
} from './lacquerCommon.ts'

const choice = ['CalculationFactor', 'selectedLacquerMethod'] as const

interface Method extends LacquerMethodEntry {
  jsFactor: string
  module?: LacquerTabModule<LacquerModel>
}

/** All modules are fetched at once, so that a method is never chosen before its fields are there to be checked. */
function loadMethods({ lacquerMethods = {}, selectLacquerMethod }: LacquerModel): Promise<Method[]> {
  const offered = Object.values(lacquerMethods).filter(({ jsFactor }) => jsFactor)
  return Promise.all(
    (offered.length > 0 ? offered : [selectLacquerMethod]).map(async (entry) => {
      const id = factorModuleId(entry.jsFactor)
      return { ...entry, module: id && (await loadByName(id)) } as Method
    }),
  )
}

function fillPanel(panel: HTMLElement, { module, jsFactor }: Method, model: LacquerModel): void {
  if (!module) return
  setMarkup(panel, fiTabs({ rows: module.getContent(model, jsFactor) }))
  try {
    module.initialize(model)
    ratePage().getViewData(module, jsFactor)
  } catch (error) {
    // Half a tab would be read back, but not checked.
    panel.replaceChildren()
    throw error
  }
}

/** A look at another tab cuts the method off from the set above. Who comes back has changed nothing. */
let wasInherited = false

function followHierarchy(field: HTMLElement, before: unknown, now: number): void {
  const { inherit } = controlsOf(field.id)
  const parentMethod = inheritedValue(field.id)
  if (before === parentMethod) wasInherited = inherit?.checked === true
  eventManager.handleHierchyFactorValueChange(field)
  if (now === parentMethod && wasInherited && inherit?.checked === false) inherit.click()
}

function choose({ intKey }: Method, data: CostRateData): void {
  const field = fieldOf(...choice)
  const before = ratePage().data.costRateFactors.CalculationFactor?.selectedLacquerMethod
  if (field && data.additionalData?.hierarchyLevel) followHierarchy(field, before, intKey)
  // Saving may have put another record into the page.
  for (const { CalculationFactor } of [data.costRateFactors, ratePage().data.costRateFactors])
    if (CalculationFactor) CalculationFactor.selectedLacquerMethod = intKey
  if (canShowLacquerInfoBtn(data)) createLacquerInfoButton(data)
  else removeLacquerInfoButton()
}

/** The user sees every method, but stays on that of the set. */
function lockTabs(tabs: Element, active: number): void {
  tabs.querySelectorAll(':scope > [role="tablist"] > [role="tab"]').forEach((header, index) => {
    header.classList.toggle('selectedLacquerMethod', index === active)
    setTabDisabled(tabs, index, index !== active)
  })
}

function draw(body: HTMLElement, methods: Method[], model: LacquerModel, data: CostRateData): void {
  const page = ratePage()
  const { hierarchyLevel = null } = model
  const blockType = blockedPositionsOf(data.costRateFactors.CalculationFactor).selectedLacquerMethod
  const isBlocked = page.checkBlockedTypeRestriction(...choice, blockType)
  const strip = fiTabs({
    id: fieldId(...choice),
    tabId: 'tabs',
    tabs: methods.map(({ jsFactor, msgKey }) => ({ id: jsFactor, desc: msg(msgKey), rows: [] })),
    hierarchyLevel,
    blockType: hierarchyLevel ? blockType : null,
  })
  const hint = labelText(isBlocked ? 'lacquerMethodLocked' : 'lacquerMethodHint')
  setMarkup(body, markup`${strip}${!page.data.isReadOnly && markup`<p class="lacquerMethodHint">${hint}</p>`}`)

  const tabs = (page.costrateTabsUI = body.firstElementChild as HTMLElement)
  const fill = (panel: HTMLElement, index: number): void =>
    fillPanel(panel, methods[index]!, { ...model, active: index })
  /** Brings what was typed in the tab that is left into those of the other methods. */
  function shareRates(): void {
    const names = methods.map(({ jsFactor }) => jsFactor)
    for (const [name, factor] of shared.changesFrom(names[model.active]!, names)) {
      for (const { costRateFactors } of [data, page.data]) costRateFactors[capitalize(name)] = factor
      Object.assign(model, { [name]: structuredClone(factor) })
      const panel = document.getElementById(name)!
      if (panel.childElementCount > 0) fill(panel, names.indexOf(name))
    }
    shared.note()
  }
  const onActivate = (index: number): void => {
    shareRates()
    model.active = index
    choose(methods[index]!, data)
    eventManager.notifyChangeToPartsSelection()
  }
  if (!methods[model.active]) model.active = 0
  startTabs(tabs, model.active, onActivate, fill)
  const shared = new SharedRates()
  if (isBlocked) lockTabs(tabs, model.active)
  else choose(methods[model.active]!, data)
  // The controls of the hierarchy take it for the field of the method.
  if (hierarchyLevel)
    body.insertAdjacentHTML(
      'beforeend',
      markup`<input type="text" id="${fieldId(...choice)}" value="${model.active}" hidden>`.toString(),
    )
}

let renderings = 0

export const lacquerCostFactor: ChapterModule = {
  async renderChapter(data) {
    if (!data.costRateFactors) return
    const own = (renderings += 1)
    const model = createLacquerCostFactor(structuredClone(data.costRateFactors), data)
    const methods = await loadMethods(model)
    const body = chapterBody(lacquerCostFactorId)
    if (body && own === renderings) draw(body, methods, model, data)
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.lacquerCostFactor': typeof lacquerCostFactor
  }
}
