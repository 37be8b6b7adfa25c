/** Whether and how the part is painted once its dents are out. */
import { markup, type Markup } from '../../../global/markup.ts'
import { isNoPaint } from '../../controller/positionsController/automaticPaint.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { hasLevels } from '../../model/commonFieldData/paintScalesFormula.ts'
import { isSelected } from '../../model/positionsData.ts'
import type { Maybe, RepairPosition, SelectablePart } from '../../model/records.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { confirmDraft, draftOf } from '../drafts.ts'

const prefix = 'parkingDent'
const storedFields = ['lacquerLevel', 'lacquerTime', 'length', 'width']
const fields = [...storedFields, 'measuresSelection']
const usualLevel = 2
/** What the user had entered for the paint would be paid for whatever the level. */
const unpainted = {
  lacquerLevel: 0,
  time: null,
  manualWorkTime: 0,
  lacquerMaterial: null,
  price: null,
  flatRate: false,
}

export class LacquerForm {
  readonly #part: Maybe<SelectablePart>
  readonly #given: Maybe<RepairPosition>
  readonly #draft: RepairPosition
  #isWanted: boolean

  constructor(part: Maybe<SelectablePart>, repair: RepairPosition, given: Maybe<RepairPosition>) {
    this.#part = part
    this.#given = given
    this.#draft = draftOf(given, part, repair.processNumber, 'L')
    // Lines without a part belong together by their description.
    if (!repair.processNumber) this.#draft.processName ||= repair.processName
    this.#isWanted = isSelected(given) && !isNoPaint(given)
    // Other methods show no level here, and paint the part as after any repair.
    if (!this.#isWanted)
      this.#draft.lacquerLevel = hasLevels(activityRelatedData.getLacquerMethod()) ? usualLevel : null
  }

  #field(name: string) {
    return [name, prefix, this.#draft, { part: this.#part, mandatory: name === 'lacquerLevel' }] as const
  }

  draw(): Markup {
    const box = inputHelper.createCheckbox('parkingDentLacquer', 'vehicleRepair.lbl.parkingDentsLacquer', {
      checked: this.#isWanted,
    })
    const rows = fields.map((name) => inputHelper.createFieldHtml(...this.#field(name)))
    return markup`${box}<div id="parkingDentLacquerData">${rows}</div>`
  }

  /** Once it is on the page. */
  start(content: HTMLElement): void {
    for (const name of fields) inputHelper.initField(...this.#field(name))
    const box = content.querySelector<HTMLInputElement>('#parkingDentLacquer')!
    const block = content.querySelector<HTMLElement>('#parkingDentLacquerData')!
    block.hidden = !this.#isWanted
    box.addEventListener('change', () => {
      this.#isWanted = box.checked
      block.hidden = !box.checked
    })
  }

  /** Answers what is wrong. */
  check(): string[] {
    if (!this.#isWanted) return []
    inputHelper.startBatchValidation()
    for (const name of storedFields) inputHelper.submitField(name, prefix, this.#draft, { part: this.#part })
    return inputHelper.endBatchValidation()
  }

  /** The lacquer position with what was checked. It keeps its state; choosing it is up to the caller. */
  confirm(): RepairPosition {
    if (!this.#isWanted) Object.assign(this.#draft, unpainted)
    return confirmDraft(this.#draft, this.#given)
  }
}
