import '../../css/calculators.css'
import { createElement, markup, setMarkup } from '../../../global/markup.ts'
import { postAction } from '../../../global/postAction.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { noticeRemover } from '../../../global/statusPanel.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { REMOTE_HELPER } from '../../controller/calculationController/controller.ts'
import { applyGoodwillRate } from '../../controller/goodwillMaterial.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { Dvn, Maybe, PartPosition, PositionsInGroup, SelectablePart } from '../../model/records.ts'
import type { GoodwillAction, GoodwillActionTable } from '../../util/goodwillActionTable.ts'
import type { SelectableDetailPanel } from './detailPanel.ts'
import { createRulesets, rateOf, rulesetId, type RateData } from './opelGoodwillPosDetails/material.ts'
import { positionOf, writePositions } from './opelGoodwillPosDetails/positions.ts'

export interface GoodwillInfo {
  dvnsData: GoodwillAction[]
  rateData: RateData
}

type PanelArguments = [
  element: HTMLElement,
  positionsByRc: PartPosition,
  part: Maybe<SelectablePart>,
  inputPrefix: string,
  withTitle: Maybe<boolean>,
  dvn: Dvn | string,
]

/** The maker's guarantee and goodwill actions for a part. Its ids are fixed, so there is one at a time. */
class GoodwillDetailPanel implements SelectableDetailPanel {
  readonly goodwillPositions: PositionsInGroup
  readonly part: Maybe<SelectablePart>
  readonly withTitle: boolean
  readonly processNumber: Dvn
  selected = false
  /** Leaves the page when the dialog shows something else. */
  readonly #content = createElement(markup`<div class="zidAdGoodwillPanel"></div>`)
  #shown: { table: GoodwillActionTable; ruleset: HTMLSelectElement; rateData: RateData } | null = null

  constructor(...[element, positionsByRc, part, , withTitle, dvn]: PanelArguments) {
    this.goodwillPositions = positionsByRc.goodwill ??= {} as PositionsInGroup
    this.part = part
    this.withTitle = withTitle ?? true
    this.processNumber = Number(dvn)
    element.replaceChildren(this.#content)
    this.#load()
  }

  #load(): void {
    setMarkup(this.#content, use('zod.util.dialogHelper').createWaitHtml())
    Promise.all([
      postAction<GoodwillInfo>({
        componentName: REMOTE_HELPER,
        action: 'getGuaranteeGoodwillInfoForDvn',
        dvn: this.processNumber,
      }),
      // This file is loaded with the dialog of every part, which must not wait for the library of the tables.
      import('../../util/goodwillActionTable.ts'),
    ])
      .then(([data, { GoodwillActionTable: Table }]) => this.initialize(data, Table))
      .catch((error: unknown) => {
        this.#offerRetry()
        reportFailure(error)
      })
  }

  #offerRetry(): void {
    setMarkup(
      this.#content,
      markup`<p>${message('vehicleRepair.lbl.goodwillActionsNotLoaded')}</p>
        <button type="button" class="zidAdExtSelBtn">${message('mervalo.btn.retry')}</button>`,
    )
    this.#content.querySelector('button')!.addEventListener('click', () => {
      noticeRemover()()
      this.#load()
    })
  }

  initialize({ dvnsData, rateData }: GoodwillInfo, Table: typeof GoodwillActionTable): void {
    const content = this.#content
    if (!content.isConnected) return
    const title =
      this.withTitle &&
      markup`<div class="zidAdExtSelTitleRow"><div class="zidAdExtSelMainTitle">${message('vehicleRepair.lbl.guaranteeGoodwillSystem')}</div></div>`
    setMarkup(content, markup`${title}<section></section>${createRulesets(rateData)}`)
    const rows = dvnsData.map((action) => ({ ...action, chosen: positionOf(this.goodwillPositions, action) }))
    this.#shown = {
      table: new Table(content.querySelector('section')!, 'zidAdOpelGoodwillPositions', rows),
      ruleset: content.querySelector<HTMLSelectElement>(`#${rulesetId}`)!,
      rateData,
    }
    this.setSelected(this.selected)
  }

  setSelected(selected: boolean): void {
    this.selected = selected
    if (!this.#shown) return
    const mayChange = selected && !configurationData.readOnly
    this.#shown.table.setEnabled(mayChange)
    this.#shown.ruleset.disabled = !mayChange
  }

  isSelected(): boolean {
    return this.selected
  }

  submitRcData(): string[] {
    if (configurationData.readOnly || !this.selected) return []
    const shown = this.#shown
    const { chosen = [], errors = [] } = shown?.table.read() ?? {}
    if (!shown || chosen.length === 0) return [message('vehicleRepair.lbl.goodwillActionsMissing')]
    if (errors.length > 0) return errors
    writePositions(this.goodwillPositions, chosen, this.processNumber, this.part)
    applyGoodwillRate(rateOf(shown.rateData, Number(shown.ruleset.value)))
    return []
  }

  resize(): void {}
}

export const opelGoodwillPosDetails = {
  getInstance: (...panel: PanelArguments): SelectableDetailPanel => new GoodwillDetailPanel(...panel),
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.presenter.positionDetails.opelGoodwillPosDetails': typeof opelGoodwillPosDetails
  }
}
