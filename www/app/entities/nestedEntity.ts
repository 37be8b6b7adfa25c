import { EntitySkeleton } from './entitySkeleton.ts'
import type { Constructor } from './mixin.ts'
import { readPath, type DataRecord } from './paths.ts'

type ParentEntity = Pick<EntitySkeleton<object>, 'data'>

/**
 * Makes an entity's document a member of another entity's document. It is looked up at every access, so the entity follows its
 * parent to a new document. A kind sets parent and member and then calls `bindDataProps`.
 */
export function NestedEntity<Base extends Constructor<EntitySkeleton<object>>>(base: Base) {
  return class extends base {
    $parentEntity: ParentEntity | undefined
    $parentProperty = ''

    setParentEntity(parent: ParentEntity): this {
      this.$parentEntity = parent
      return this
    }

    getParentEntity(): ParentEntity | undefined {
      return this.$parentEntity
    }

    setParentProperty(name: string): this {
      this.$parentProperty = name
      return this
    }

    getParentProperty(): string {
      return this.$parentProperty
    }

    getParentEntityProperty<T = unknown>(): T | undefined {
      return readPath(this.$parentEntity?.data, this.$parentProperty)
    }

    bindDataProps(): this {
      Object.defineProperty(this, 'data', {
        configurable: true,
        enumerable: true,
        get(this: NestedEntitySkeleton): unknown {
          return (this.$parentEntity?.data as DataRecord | undefined)?.[this.$parentProperty]
        },
        set(this: NestedEntitySkeleton, data: unknown): void {
          const parentData = this.$parentEntity?.data as DataRecord | undefined
          if (parentData) parentData[this.$parentProperty] = data
        },
      })
      return this
    }
  }
}

export class NestedEntitySkeleton extends NestedEntity(EntitySkeleton) {
  constructor(parent: ParentEntity, property: string) {
    super()
    this.setParentEntity(parent).setParentProperty(property).bindDataProps()
  }
}
