/*
 * Ties the generic search tree to a truck body and to its aggregate. A choice is stored at the
 * body's address, the answer's data is written into the target, and the target is locked when the
 * tree ends. The two trees differ only in their target and in the fields and requests they take
 * from the body's service.
 */
import { isSuccess, type StatusEnvelope } from '../../shell/types.ts'
import type { IdentificationOption } from '../identification/types.ts'
import { GenericIdentificationField as Field, type FieldFns } from '../searchTree/genericIdentificationField.ts'
import { GenericIdentificationFields } from '../searchTree/genericIdentificationFields.ts'
import { GenericSearchTree } from '../searchTree/genericSearchTree.ts'
import type { TreeTarget } from '../searchTree/searchTreeFields.ts'
import type { BodyAggregate } from './bodyAggregate.ts'
import { orFail } from './refusals.ts'
import type { VehicleBody } from './vehicleBody.ts'

type Target = TreeTarget & { isLocked(): boolean; lock(): Promise<void> }
/**
 * The first two arguments are what `getAddress` of the body returns, spread into the call.
 */
type Request<Argument, Data = unknown> = (
  caseId: string,
  bodyId: string,
  argument: Argument,
) => Promise<StatusEnvelope<Data>>

interface TreeKind {
  availableFields: Readonly<Record<string, string>>
  fieldToPathMap: Readonly<Record<string, string>>
  list: Request<string, IdentificationOption[]>
  store: Request<Field>
  remove: Request<Field[]>
}

/** A tree that stores at the addresses of a body, and locks its target when it ends. */
class LockingSearchTree extends GenericSearchTree {
  readonly target: Target

  /**
   * For an aggregate the target and the body differ: values go into the aggregate, while requests
   * are still addressed by the body.
   */
  constructor(target: Target, body: VehicleBody, { availableFields, fieldToPathMap, list, store, remove }: TreeKind) {
    const fns: FieldFns = {
      async retrieveFn(key) {
        const answer = await list(...body.getAddress(), key)
        // A refused list counts as an empty one; a request that rejects still rejects.
        return (isSuccess(answer) && answer.data) || []
      },
      // `orFail` throws before the target is touched, so a refused choice leaves its values as
      // they were.
      storeFn: async (field) => void target.setProperties(orFail(await store(...body.getAddress(), field)).data),
    }
    super(new GenericIdentificationFields(), {
      getTargetEntityFn: () => target,
      availableFields,
      initialFields: Object.values(availableFields),
      newFieldFn(key) {
        // For example "basemodels" gives "model", "model_code" and "model_zav". A key without an
        // entry is its own path.
        const path = fieldToPathMap[key] ?? key
        return new Field(key, fns).setValuePath(path).setCodePath(`${path}_code`).setDefaultValuePath(`${path}_zav`)
      },
      deleteFieldsFn: (fields) => remove(...body.getAddress(), fields).then(orFail),
      onTreeEndFn: () => target.lock(),
      editFieldsFn: body.$service.editFields,
    })
    // Can only be set after `super`, so the functions above use the parameter instead.
    this.target = target
  }

  /** Nobody waits for the options; the tree's screen says so when they don't come. */
  populate(): void {
    if (this.target.isLocked()) this.populateFieldsFromEntityData()
    else this.populateSearchTreeFullData(true).catch(console.warn)
  }

  /**
   * Works on copies of the fields, and hands over the catalogue's texts by key as the defaults.
   */
  editLabels(): Promise<void> {
    const copies = this.fields.getFields().map((field) => field.copy())
    const defaults = copies.map(({ key, defaultValuePath }) => [key, this.target.getProperty<string>(defaultValuePath)])
    return this.editSearchTreeFields(copies, Object.fromEntries(defaults))
  }
}

export class BodySearchTree extends LockingSearchTree {
  constructor(body: VehicleBody) {
    // The tree calls these functions detached from the service, so they must not rely on `this`.
    const service = body.$service
    super(body, body, {
      availableFields: service.IDENTIFICATION_FIELD,
      fieldToPathMap: service.IDENTIFICATION_FIELD_PROPERTY_MAP,
      list: service.getIdentificationFieldOptions,
      store: service.storeIdentificationField,
      remove: service.removeIdentificationFields,
    })
  }
}

export class BodyAggregateSearchTree extends LockingSearchTree {
  constructor(aggregate: BodyAggregate) {
    const service = aggregate.getBody().$service
    super(aggregate, aggregate.getBody(), {
      availableFields: service.AGGREGATE_IDENTIFICATION_FIELD,
      fieldToPathMap: service.AGGREGATE_IDENTIFICATION_FIELD_PROPERTY_MAP,
      list: service.getAggregateIdentificationFieldOptions,
      store: service.storeAggregateIdentificationField,
      remove: service.removeAggregateIdentificationFields,
    })
  }
}
