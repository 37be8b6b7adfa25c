import { computed, type ComputedRef } from 'vue'
import { savedUnder, type Save } from './useEdit.ts'
import { useEntityField, type EntityField, type EntityFieldProps } from './useEntityField.ts'

export interface EntityTextProps extends EntityFieldProps {
  /** The input's id is this, "_" and the last name of the path. */
  idPrefix?: string
  transHideButton?: boolean
  /** Treats a property without translations as one that can have them. */
  transForceTranslatable?: boolean
  /** Marks missing translations; true unless said otherwise. */
  transForceCompleteness?: boolean
}

interface FieldApi {
  reset(text: string): void
}

/** What a field binds to edit the property as a text. */
interface TextBinding {
  key: symbol
  modelValue: string
  'onUpdate:modelValue': (text: string) => void
  save: Save<string>
}

interface EntityText {
  inputId: string | undefined
  binding: ComputedRef<TextBinding>
  isTranslatable: ComputedRef<boolean>
  isComplete: ComputedRef<boolean>
  translate(isMultiLine: boolean): Promise<void>
}

/** What a field needs to show and store a property of an entity. */
export function useEntityText(
  props: EntityTextProps & { id?: string },
  field: () => (FieldApi & { commit?(force: boolean): void }) | null,
): EntityText {
  const bound = useEntityField(props)
  /** The field shows another property by now when the page has bound one. */
  const fieldOf = ({ key }: EntityField) => (key === bound.value.key ? field() : null)
  const translated = new Set<symbol>()

  /** Entities without an id are told apart by the order in which they were bound. */
  const nameless: object[] = []
  function nameOf(entity: EntityField['entity']): string {
    const id = entity.getId()
    if (id) return id
    if (!nameless.includes(entity)) nameless.push(entity)
    return `#${nameless.indexOf(entity)}`
  }

  function store(property: EntityField): Promise<unknown> {
    return property.store((text) => fieldOf(property)?.reset(String(text ?? '')), translated.delete(property.key))
  }

  return {
    inputId: props.id ?? (props.idPrefix && `${props.idPrefix}_${props.path.split('.').at(-1)}`),
    binding: computed(() => {
      const property = bound.value
      return {
        key: property.key,
        modelValue: String(property.read() ?? ''),
        'onUpdate:modelValue': (text) => property.write(text),
        save: savedUnder(`${nameOf(property.entity)}/${property.name}`, () => store(property)),
      }
    }),
    isTranslatable: computed(() => bound.value.isTranslatable()),
    isComplete: computed(() => props.transForceCompleteness === false || bound.value.isComplete()),
    async translate(isMultiLine) {
      const property = bound.value
      if (!(await property.translate(isMultiLine))) return
      translated.add(property.key)
      const shown = fieldOf(property)
      if (!shown) return void (await store(property))
      shown.reset(String(property.read() ?? ''))
      shown.commit?.(true)
    },
  }
}
