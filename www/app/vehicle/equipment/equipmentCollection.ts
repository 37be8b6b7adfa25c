/*
 * Sorts equipment records into reactive lists by kind and wraps each record in an `Equipment`.
 * Owners pass the update, create and delete requests or set them later; they are looked up at the
 * moment of use, so a replaced request also holds for items built before. Creating and deleting
 * wait for the server's answer and change a list only when it reports success. The remaining
 * methods answer questions across kinds, such as how many items pass a test, or which selected
 * packages and parts overlap with an item.
 */
import { reactive } from 'vue'
import { isOk, isSuccess, type PatchOperation } from '../../shell/types.ts'
import type { EquipmentByKind, EquipmentRecord } from '../caseEditService.ts'
import { Equipment } from './equipment.ts'
import { showPackageDialog, type PackageInfoNeeds } from './packageInfo.ts'

export type Kinds = string | readonly string[]
/**
 * A kind without a list is absent, which differs from a kind whose list is empty.
 */
type ItemsByKind = Partial<Record<string, Equipment[]>>
export type EquipmentTest = (item: Equipment) => boolean

/**
 * The server answers in one of two formats: `status` goes with `data`, `resultCode` with
 * `content`.
 */
interface CreationAnswer {
  status?: string
  data?: EquipmentRecord
  resultCode?: string
  content?: EquipmentRecord
}

/** How the owner of a collection reaches the server; false where it has no such request. */
export interface EquipmentOptions {
  updateFn: ((operations: PatchOperation[], item: Equipment) => Promise<unknown>) | false
  createFn: ((kind: string, record: EquipmentRecord) => Promise<CreationAnswer>) | false
  deleteFn: ((item: Equipment) => Promise<object>) | false
  [other: string]: unknown
}

/**
 * Packages and parts are matched within one of these pairs. An "optional" package can find an
 * "optionalPossible" part, but no "serial" one; "additional" is in neither pair, so such items
 * have no relatives.
 */
export const serialKinds = ['serial', 'serialPossible'] as const
export const optionalKinds = ['optional', 'optionalPossible'] as const

/** The kinds among which the packages and parts of an item of this kind are found. */
export const getEquipmentPackageLinkedKinds = (kind: string): readonly string[] =>
  [serialKinds, optionalKinds].find((kinds: readonly string[]) => kinds.includes(kind)) ?? []

/**
 * The ids are compared strictly: a parent id 1 does not match a package whose id is "1".
 */
const contains = (whole: Equipment, part: Equipment): boolean =>
  whole.isEquipmentPackage() && part.getEquipmentPackages().some((id) => id === whole.getZAVId())

/**
 * Turns a missing request into an error that names it. In the async methods below this becomes a
 * rejected promise.
 */
function given<Request>(request: Request | false, name: string): Request {
  if (!request) throw new Error(`This equipment has no ${name} request`)
  return request
}

/** The equipment of a vehicle or a body by kind. Lists and items are reactive by themselves. It is never read again: owners build a new one. */
export class EquipmentCollection {
  readonly options: EquipmentOptions
  readonly $state = reactive<object>({ equipment: {} }) as { equipment: ItemsByKind }

  constructor(records?: EquipmentByKind | null, options: Partial<EquipmentOptions> = {}) {
    const { updateFn = false, createFn = false, deleteFn = false } = options
    // The copy keeps the setters below from changing the owner's object, and a request left out
    // becomes false. It has to be complete before `init`, which asks for the create request.
    this.options = { ...options, updateFn, createFn, deleteFn }
    this.init(records)
  }

  get equipment(): ItemsByKind {
    return this.$state.equipment
  }

  init(records?: EquipmentByKind | null): this {
    // Starts from nothing, so a repeated call leaves no old kinds behind.
    this.setEquipment({})
    for (const [kind, list] of Object.entries(records ?? {}))
      this.equipment[kind] = (list ?? []).map((record) => this._getNewEquipment(record))
    // Only a collection that can create offers an empty row. Setting the create request later adds
    // none by itself.
    if (this.getCreateFn()) this._prependUserEquipment()
    return this
  }

  /** Takes over what the server says of them by now. An item can be open in a dialog, so all of them stay. */
  renewItems(records: EquipmentByKind): this {
    const latest = Object.values(records).flatMap((list) => list ?? [])
    for (const item of this.getEquipmentMerged(Object.keys(this.equipment))) {
      // Both kind and id have to match. Items without a match keep their data, and records that
      // match no item are not added.
      const now = latest.find(({ kind, zav_id }) => kind === item.getKind() && zav_id === item.getZAVId())
      if (now) item.setProperties(now)
    }
    return this
  }

  setUpdateFn(updateFn: EquipmentOptions['updateFn']): this {
    this.options.updateFn = updateFn
    return this
  }

  setCreateFn(createFn: EquipmentOptions['createFn']): this {
    this.options.createFn = createFn
    return this
  }

  setDeleteFn(deleteFn: EquipmentOptions['deleteFn']): this {
    this.options.deleteFn = deleteFn
    return this
  }

  getUpdateFn(): EquipmentOptions['updateFn'] {
    return this.options.updateFn
  }

  getCreateFn(): EquipmentOptions['createFn'] {
    return this.options.createFn
  }

  getDeleteFn(): EquipmentOptions['deleteFn'] {
    return this.options.deleteFn
  }

  setEquipment(equipment: ItemsByKind): this {
    // Replacing the object inside the reactive state, rather than the state itself, lets views
    // notice the new lists.
    this.$state.equipment = equipment
    return this
  }

  getEquipment(): ItemsByKind {
    return this.equipment
  }

  /**
   * Replaces a list that is already there; `createOrGetEquipmentKind` keeps it.
   */
  createEquipmentKind(kind: string): this {
    this.equipment[kind] = []
    return this
  }

  getEquipmentKind(kind: string): Equipment[] | undefined {
    return this.equipment[kind]
  }

  hasEquipmentKind(kind: string): boolean {
    return this.getEquipmentKind(kind) !== undefined
  }

  createOrGetEquipmentKind(kind: string): Equipment[] {
    if (!this.hasEquipmentKind(kind)) this.createEquipmentKind(kind)
    return this.getEquipmentKind(kind)!
  }

  /**
   * Each kind asked for becomes a key, with undefined as its value where there is no list.
   */
  getEquipmentKinds(kinds: readonly string[]): ItemsByKind {
    return Object.fromEntries(kinds.map((kind) => [kind, this.getEquipmentKind(kind)]))
  }

  /** One kind gives its own list, several a new one. */
  getEquipmentMerged(kinds: readonly string[]): Equipment[]
  getEquipmentMerged(kinds: Kinds): Equipment[] | undefined
  getEquipmentMerged(kinds: Kinds): Equipment[] | undefined {
    if (typeof kinds === 'string') return this.getEquipmentKind(kinds)
    // Absent kinds are skipped. Changing the new list does not change the collection, but its
    // items are the same objects.
    return kinds.flatMap((kind) => this.getEquipmentKind(kind) ?? [])
  }

  getEquipmentCount(kinds: Kinds, test: EquipmentTest = () => true): number {
    return this.getEquipmentMerged(kinds)?.filter((item) => test(item)).length ?? 0
  }

  /** Gives the record as the server has made it, or false when it refuses. Appends nothing. */
  async createEquipment(kind: string, record: EquipmentRecord): Promise<EquipmentRecord | false> {
    const answer = await given(this.getCreateFn(), 'create')(kind, record)
    // A success without data also ends up as false, so callers need to check for one value only.
    return (isSuccess(answer) ? answer.data : isOk(answer) && answer.content) ?? false
  }

  appendEquipment(kind: string, item: Equipment): this {
    this.createOrGetEquipmentKind(kind).push(item)
    return this
  }

  async createAndAppendEquipment(kind: string, record: EquipmentRecord): Promise<void> {
    const created = await this.createEquipment(kind, record)
    // The item is built from the server's record rather than from the one sent, so it has the id
    // that later updates and deletions need.
    if (created) this.appendEquipment(kind, this._getNewEquipment(created))
  }

  /** The item stays in its list unless the server says that it is gone. */
  async deleteEquipment(item: Equipment): Promise<void> {
    // An item that was never stored returns before the request is looked up, so it causes no error
    // even where there is no delete request.
    if (!item.isPersisted() || !isSuccess(await given(this.getDeleteFn(), 'delete')(item))) return
    // The list is fetched after the answer, since it may have been replaced in the meantime.
    const list = this.createOrGetEquipmentKind(item.getKind())
    // Without this check an item that is gone already would give the index -1, and `splice` would
    // remove the last item instead.
    if (list.includes(item)) list.splice(list.indexOf(item), 1)
  }

  /**
   * Counts listed items, whether they are selected or not.
   */
  hasValuationEquipments(): boolean {
    return this.getEquipmentCount(['additional', ...optionalKinds]) > 0
  }

  getValuationOptionalEquipments(): Equipment[] {
    return this.getEquipmentMerged(optionalKinds)
  }

  /** The valuation would count the item twice: by itself, and in a package. */
  showIsAlreadyIncludedIcon(item: Equipment): boolean {
    // An item that is not selected, or does not count for the value, can't be counted twice.
    if (!item.isSelected() || !item.isValuationEquipment()) return false
    const { packages, parts } = this._getSelectedRelatives(item)
    return [...packages, ...parts].some((other) => other.isValuationEquipment())
  }

  showAlreadyIncludedInPackageInfo(item: Equipment, needs: PackageInfoNeeds): void {
    // Unlike the icon, the dialog does not ask whether the items count for the value, so it can
    // list relatives of an item that has no icon.
    if (!item.isSelected() || !(item.isEquipmentPackage() || item.partOfEquipmentPackage())) return
    const { packages, parts } = this._getSelectedRelatives(item)
    const rowOf = (other: Equipment): string => other.getPackageInfoRowFormatted(false, false)
    showPackageDialog(needs, item.getDescription(), [
      { title: 'case.edit.vehicleData.info.equipment_contained_in_package', rows: packages.map(rowOf) },
      { title: 'case.edit.vehicleData.info.packaged_equipment_already_selected', rows: parts.map(rowOf) },
    ])
  }

  /**
   * Looks both ways: for selected packages that contain the item, and for selected items that it
   * contains itself. Whether the item is selected is left to the callers.
   */
  _getSelectedRelatives(item: Equipment): { packages: Equipment[]; parts: Equipment[] } {
    const linked = this.getEquipmentMerged(getEquipmentPackageLinkedKinds(item.getKind()))
    const selected = linked.filter((other) => other.isSelected())
    return {
      packages: selected.filter((other) => contains(other, item)),
      parts: selected.filter((other) => contains(item, other)),
    }
  }

  _getNewEquipment(record: EquipmentRecord): Equipment {
    // The reactive wrapper comes first, so that the lists and the update request get the same
    // object that views watch. Changes made through the bare item would go unnoticed.
    const item = reactive<object>(new Equipment(record)) as Equipment
    // Asks for the request at each update instead of capturing it, so `setUpdateFn` also reaches
    // existing items.
    return item.setUpdateFn((operations) => given(this.getUpdateFn(), 'update')(operations, item))
  }

  _getNewUserEquipment(kind: string): Equipment {
    // Without an id the item counts as not stored until a creation has given it one.
    return this._getNewEquipment({ kind, description: '', selected: false, user_input: true })
  }

  /**
   * Adds the row at the end of the additional items, and creates their list if there is none.
   */
  _prependUserEquipment(): void {
    this.appendEquipment('additional', this._getNewUserEquipment('additional'))
  }
}
