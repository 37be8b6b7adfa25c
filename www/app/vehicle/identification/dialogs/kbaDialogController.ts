/*
 * Lets one vehicle be picked out of several candidates by model, submodel, market and
 * classification groups. Entries carry lists of what they can't be combined with, and these
 * exclusions decide what is disabled or dropped. The selection fields hold the current picks,
 * while `chosen` records which of them came from the user and in what order. Once a pick is
 * written to its field, `checkSubCount` has to run: it drops conflicting picks through `keepOnly`
 * and then fills in lists with one candidate left. The result leaves through the `close` callback.
 */
import dayjs from 'dayjs'
import type { CaseLocale } from '../../../entities/case.ts'
import type { NoticeWith } from '../../../shell/events.ts'
import { fieldLabel } from '../constants.ts'
import type { Code, KbaData, KbaEntry, KbaMarketIndex, KbaSubmodel, KbaVehicleChoice } from '../types.ts'

export interface KbaDialogParameters {
  /** Message key. */
  title?: string
  kbaData: KbaData
  locale?: CaseLocale
  events?: { cancel?: NoticeWith<unknown> }
}

/**
 * What the controller calls on its surroundings. `close` without a choice tells the opener that
 * the dialog was cancelled.
 */
interface KbaDialogNeeds {
  translate(key: string, parameters?: Record<string, unknown>): string
  broadcast(event: NoticeWith<unknown>, data: unknown): void
  close(choice?: KbaVehicleChoice): void
}

/**
 * Group numbers to the case members that store them. A group that is absent here, such as 7, gets
 * a general header and is left out of the result.
 */
export const classificationGroupMap: Partial<Record<Code, string>> = {
  1: 'vehicle_engine',
  2: 'vehicle_body',
  3: 'vehicle_wheelbase',
  4: 'vehicle_type_of_drive',
  5: 'vehicle_drivers_cab',
  6: 'vehicle_tonnage',
  8: 'vehicle_suspension',
  9: 'vehicle_number_of_axles',
  10: 'vehicle_equipment_line',
  11: 'vehicle_gear',
}

/**
 * Both key and value must match, so entries that share a key but differ in value count as
 * different. Entries without a key are compared by value alone.
 */
const isSameEntry = (a: KbaEntry, b: KbaEntry | undefined): boolean => a.key === b?.key && a.value === b.value
const isAmong = (entry: KbaEntry | undefined, list: KbaEntry[] = []): boolean =>
  list.some((listed) => isSameEntry(listed, entry))

/** "model", "submodel", "market", or the number of a classification group. */
type List = string

/**
 * The entries of `list` that `entry` rules out. Group numbers aren't members of the literal, so
 * "3" falls through to `notAllowedEquipments["3"]`. An undefined entry rules out nothing.
 */
const notAllowedIn = (list: List, entry: KbaEntry | undefined): KbaEntry[] | undefined =>
  ({
    model: entry?.notAllowedModels,
    submodel: entry?.notAllowedSubModels,
    market: entry?.notAllowedMarketIndexConstructionTimes,
  })[list] ?? entry?.notAllowedEquipments?.[list]

/**
 * Gives an entry only when exactly one is left: of three entries with two excluded the third is
 * returned, but with one excluded the result is undefined, as it is for an empty list.
 */
function onlyAllowed<Entry extends KbaEntry>(list: Entry[], notAllowed: KbaEntry[] = []): Entry | undefined {
  const allowed = list.filter((entry) => !isAmong(entry, notAllowed))
  return allowed.length === 1 ? allowed[0] : undefined
}

/** Candidates never differ in type and manufacturer. */
export const choiceOf = (
  { vehicleTypes: [type], manufacturers: [manufacturer] }: KbaData,
  model?: KbaEntry,
  submodel?: KbaEntry,
): KbaVehicleChoice => ({
  vehicle_type: type?.value,
  vehicle_type_code: type?.key,
  vehicle_manufacturer: manufacturer?.value,
  vehicle_manufacturer_code: manufacturer?.key,
  vehicle_model: model?.value,
  vehicle_model_code: model?.key,
  vehicle_submodel: submodel?.value,
  vehicle_submodel_code: submodel?.key,
})

/** The choice among the vehicles that fit a number. Nothing is stored here. */
export class KbaDialogController {
  readonly modalData: Omit<KbaDialogParameters, 'events'>
  readonly kbaData: KbaData
  readonly cancelEvent: NoticeWith<unknown>
  readonly $needs: KbaDialogNeeds
  selModel: KbaEntry | undefined = undefined
  selSubmodel: KbaSubmodel | undefined = undefined
  selMarketIndex: KbaMarketIndex | undefined = undefined
  /** By the number of the classification group. */
  selEquipment: Record<Code, KbaEntry | undefined> = {}
  /**
   * True when there is a single candidate model. `keepOnly` then selects it again whenever the
   * user has not chosen a model himself.
   */
  modelLengthOne = false
  /** Where the user has chosen himself, the first one first. All else that is selected was filled in. */
  chosen: List[] = []

  constructor({ events, ...modalData }: KbaDialogParameters, needs: KbaDialogNeeds) {
    this.modalData = modalData
    this.kbaData = modalData.kbaData
    this.cancelEvent = events?.cancel ?? 'kba-dialog:cancel'
    this.$needs = needs
    this.reset()
  }

  /**
   * Clears every pick, the user's own included, except that a sole model is selected again.
   */
  reset(): void {
    this.modelLengthOne = this.kbaData.models.length === 1
    this.keepOnly([])
  }

  /**
   * Builds a new object on each read, so a caller that keeps the result holds a snapshot that
   * later changes to the fields don't reach.
   */
  get selections(): Partial<Record<List, KbaEntry>> {
    return { ...this.selEquipment, model: this.selModel, submodel: this.selSubmodel, market: this.selMarketIndex }
  }

  /**
   * Clears the lists that are not in `chosen`, which removes filled-in values as well as dropped
   * choices. `selEquipment` is replaced by a new object rather than changed in place.
   */
  keepOnly(chosen: List[]): void {
    const [model] = this.modelLengthOne ? this.kbaData.models : []
    this.chosen = chosen
    this.selModel = chosen.includes('model') ? this.selModel : model
    this.selSubmodel = chosen.includes('submodel') ? this.selSubmodel : undefined
    this.selMarketIndex = chosen.includes('market') ? this.selMarketIndex : undefined
    const equipment = Object.entries(this.selEquipment).filter(([group]) => chosen.includes(group))
    this.selEquipment = Object.fromEntries(equipment)
  }

  /**
   * After each choice of the user, in the list that is named. Earlier choices stay if they go with it, and what is left without a
   * choice is filled in anew.
   */
  checkSubCount(list: List = 'model'): void {
    // The snapshot must be taken before `keepOnly` empties the fields. Exclusions are tested in
    // both directions, because either of two entries may be the one that lists the other.
    const { selections } = this
    const goesAlong = (other: List): boolean =>
      !isAmong(selections[other], notAllowedIn(other, selections[list])) &&
      !isAmong(selections[list], notAllowedIn(list, selections[other]))
    // The Set keeps the first position of a list that is chosen again: with ["model", "submodel"]
    // and a new model, the model stays first. The list just changed is kept whatever it conflicts
    // with, so it is the other picks that give way.
    this.keepOnly([...new Set([...this.chosen, list])].filter((other) => other === list || goesAlong(other)))

    const { models } = this.kbaData
    // Works backwards from a submodel to its model: if two of three models exclude the selected
    // submodel, the third is selected.
    const excluding = models.filter(({ notAllowedSubModels }) => isAmong(this.selSubmodel, notAllowedSubModels))
    this.selModel ??= this.selSubmodel && onlyAllowed(models, excluding)
    const model = this.selModel
    if (!model) return
    // `isDisabled` looks only at lists in `chosen`. A model or submodel that was filled in is not
    // among them, so its exclusions are passed to `onlyAllowed` separately.
    const free = <Entry extends KbaEntry>(of: List, entries: Entry[]): Entry[] =>
      entries.filter((entry) => !this.isDisabled(entry, of))
    this.selSubmodel ??= onlyAllowed(free('submodel', this.kbaData.submodels), model.notAllowedSubModels)
    for (const [group, entries] of Object.entries(this.kbaData.equipments ?? {})) {
      const notAllowed = [model, this.selSubmodel].flatMap((entry) => entry?.notAllowedEquipments?.[group] ?? [])
      // `??=` leaves the user's own pick alone. With several candidates left the group stays
      // undefined and the user has to decide.
      this.selEquipment[group] ??= onlyAllowed(free(group, entries), notAllowed)
    }
  }

  /**
   * A missing day and '9999' both give an empty side. Without a locale pattern, 2015-03-01 to
   * '9999' becomes "(2015-03-01-)", and two empty sides give no brackets at all.
   */
  formatSubConstructionTime({ construction_time_from, construction_time_to }: KbaSubmodel): string {
    const pattern = this.modalData.locale?.date_format as string | undefined
    const [from, to] = [construction_time_from, construction_time_to].map((day) =>
      day && day !== '9999' ? dayjs(day).format(pattern ?? 'YYYY-MM-DD') : '',
    )
    return from || to ? `(${from}-${to})` : ''
  }

  formatSubValuatableCalculatable(entry: KbaSubmodel): string {
    const { translate } = this.$needs
    const marks = [
      entry.restriction_available_appraisal && translate('case.sub_model.valuatable_short'),
      entry.restriction_available_repair && translate('case.sub_model.calculatable_short'),
    ]
    return marks.filter(Boolean).join('/')
  }

  /** A choice narrows those that follow, but never what was chosen before it: there the user can change his mind. */
  isDisabled(entry: KbaEntry, list = String(entry.classificationGroup)): boolean {
    // With chosen ["model", "submodel", "3"], entries of "submodel" are tested against the model
    // only, those of "3" against model and submodel, and those of a list not yet chosen (-1)
    // against all three.
    const place = this.chosen.indexOf(list)
    const earlier = place < 0 ? this.chosen : this.chosen.slice(0, place)
    return earlier.some((other) => isAmong(this.selections[other], notAllowedIn(other, entry)))
  }

  getClassGroupHeader(group: Code): string {
    const field = classificationGroupMap[group]
    return this.$needs.translate(fieldLabel(field ?? 'vehicle_classification_group'), { id: group })
  }

  /**
   * Model and submodel are required and must go together. Market and classification groups may
   * stay open.
   */
  isOkDisabled(): boolean {
    return !this.selModel || !this.selSubmodel || isAmong(this.selSubmodel, this.selModel.notAllowedSubModels)
  }

  /**
   * The market code is taken from `market_index`, not from `key` as for the other lists. A mapped
   * group without a pick still yields a record with undefined members, so the receiver has to
   * filter.
   */
  okButton(): void {
    this.$needs.close({
      ...choiceOf(this.kbaData, this.selModel, this.selSubmodel),
      vehicle_market: this.selMarketIndex?.value,
      vehicle_market_code: this.selMarketIndex?.market_index,
      vehicle_equipments: Object.entries(this.selEquipment).flatMap(([group, entry]) => {
        const field = classificationGroupMap[group]
        return field ? [{ [field]: entry?.value, [`${field}_code`]: entry?.key }] : []
      }),
    })
  }

  /**
   * The cancel event goes out before the dialog is closed, and `close` gets no choice.
   */
  cancelButton(data?: unknown): void {
    this.$needs.broadcast(this.cancelEvent, data)
    this.$needs.close()
  }
}
