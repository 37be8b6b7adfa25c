import { computed, toRaw, type ComputedRef } from 'vue'
import type { TranslatablePropertiesService } from '../dialogs/translatablePropertiesService.ts'
import type { EntitySkeleton } from '../entities/entitySkeleton.ts'
import type { RemoteEntity } from '../entities/remoteEntity.ts'
import type { TranslatableEntity } from '../entities/translatableEntity.ts'
import { useServices } from '../useServices.ts'
import { isRefusal, nothingToSave } from './useSaving.ts'

/** Edited when neither the field nor the entity names a language. */
const DEFAULT_DISPLAY_LANGUAGE_KEY = 'de_DE'

/** Every entity has these, and so has a case. */
interface FieldEntity {
  getId(): string | undefined
  getProperty(path: string): unknown
  setProperty(path: string, value: unknown): unknown
}

export interface EntityFieldProps {
  entity: FieldEntity
  /** Levels joined by ".". */
  path: string
  /** The language to edit of an entity in several languages: "de_DE". */
  displayLanguage?: string
  /** Stores in place of the entity's own update. */
  storeFn?: (path: string, value: unknown) => Promise<unknown>
  /** Puts the last stored value back when a store fails. */
  revertModelOnError?: boolean
  /** Runs before every store, which waits for it, and which it can stop by rejecting. */
  preStore?: (entity: FieldEntity, value: unknown) => Promise<unknown>
  /** Runs after a store, with the value as it is then. */
  postStore?: (entity: FieldEntity, value: unknown) => void
}

export interface EntityField {
  /** Differs for each entity, path and language. As the `key` of the input, it keeps an edit with what it began on. */
  key: symbol
  /** The path with the language. */
  name: string
  entity: FieldEntity
  isTranslatable(): boolean
  /** Whether all languages of the entity have a text. */
  isComplete(): boolean
  read(): unknown
  write(value: unknown): void
  /**
   * Sends the value, unless it is the one that was stored last and nothing forces it. `revert` gets the value that the field has to
   * show again.
   */
  store(revert: (value: unknown) => void, force?: boolean): Promise<unknown>
  /** Lets the user edit all languages. True when they are to be stored. */
  translate(isMultiLine: boolean): Promise<boolean>
}

type Props = EntityFieldProps & { transForceTranslatable?: boolean }

/** How the edit of one property of one entity stands. */
interface Edits {
  key: symbol
  /** The value before the first edit that is not stored yet. */
  lastStored?: { value: unknown }
  newest?: unknown
}
const editsByEntity = new WeakMap<object, Map<string, Edits>>()

function editsOf(entity: object, property: string): Edits {
  const all = editsByEntity.get(toRaw(entity)) ?? new Map<string, Edits>()
  const edits = all.get(property) ?? { key: Symbol(property) }
  editsByEntity.set(toRaw(entity), all.set(property, edits))
  return edits
}

/** Reads, writes and stores the property that is bound now. A store that has begun keeps its entity, path and language. */
export function useEntityField(props: Props): ComputedRef<EntityField> {
  const { translatablePropertiesService } = useServices()
  return computed(() => bindProperty({ ...props }, translatablePropertiesService))
}

function bindProperty(props: Props, translatablePropertiesService: TranslatablePropertiesService): EntityField {
  const translatable = (): TranslatableEntity | undefined => {
    const entity = props.entity as TranslatableEntity
    const isIt = entity.$isTranslatable && (props.transForceTranslatable || entity.isPropertyTranslatable(props.path))
    return isIt ? entity : undefined
  }
  const language = props.displayLanguage || translatable()?.getDefaultLanguage() || DEFAULT_DISPLAY_LANGUAGE_KEY
  const property = `${props.path}/${language}`
  const edits = editsOf(props.entity, property)

  function read(): unknown {
    const entity = translatable()
    return entity ? entity.getPropertyTranslation(props.path, language) : props.entity.getProperty(props.path)
  }
  function put(value: unknown): void {
    const entity = translatable()
    if (entity) entity.setPropertyTranslation(props.path, value, language)
    else props.entity.setProperty(props.path, value)
  }
  function write(value: unknown): void {
    // What was not typed here has come from the server.
    if (!edits.lastStored || read() !== edits.newest) edits.lastStored = { value: read() }
    edits.newest = value
    put(value)
  }

  async function send(value: unknown): Promise<unknown> {
    const { entity, path, storeFn, preStore, postStore } = props
    const translations = translatable()?.getPatchValueForProperty(path)
    await preStore?.(entity, value)
    const answer = storeFn
      ? await storeFn(path, translations ?? value)
      : await (entity as RemoteEntity<object>).storeProperty(path, translations ?? (value || null))
    if (!isRefusal(answer)) postStore?.(entity, entity.getProperty(path))
    return answer
  }

  async function store(revert: (value: unknown) => void, force = false): Promise<unknown> {
    const value = read()
    const isStorable = props.storeFn ?? (props.entity as Partial<RemoteEntity>).storeProperty
    if (!isStorable || (!force && (!edits.lastStored || edits.lastStored.value === value))) return nothingToSave
    edits.newest = value
    // Who stores also tells the user why it failed; the field only shows that it did.
    const answer = await send(value).catch(() => false)
    const { lastStored, newest } = edits
    const isNewer = newest !== value
    if (!isRefusal(answer)) {
      edits.lastStored = isNewer ? { value } : undefined
      // The answer was merged over what has been typed since.
      if (isNewer) put(newest)
    } else if (props.revertModelOnError && !isNewer && lastStored) {
      put(lastStored.value)
      revert(lastStored.value)
      edits.lastStored = undefined
    }
    return answer
  }

  return {
    key: edits.key,
    name: property,
    entity: props.entity,
    isTranslatable: () => translatable() !== undefined,
    isComplete: () => translatable()?.isPropertyComplete(props.path) ?? true,
    read,
    write,
    store,
    async translate(isMultiLine) {
      const [entity, path] = [props.entity as EntitySkeleton<object>, props.path]
      const edited = isMultiLine
        ? await translatablePropertiesService.translateEntityTextarea(entity, path)
        : await translatablePropertiesService.translateEntityInput(entity, path)
      return edited !== false
    },
  }
}
