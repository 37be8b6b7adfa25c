import { computed, type ComputedRef } from 'vue'
import { useEntityField, type EntityFieldProps } from './useEntityField.ts'

export interface EntityTextProps extends EntityFieldProps {
  /** The input's id is this, "_" and the last name of the path. */
  idPrefix?: string
  transHideButton?: boolean
  /** Treats a property without translations as one that can have them. */
  transForceTranslatable?: boolean
  /** Marks missing translations; true unless said otherwise. */
  transForceCompleteness?: boolean
}

interface TextFieldApi {
  reset(text: string): void
  commit(force: boolean): void
}

export interface EntityText {
  inputId: string | undefined
  text: ComputedRef<string>
  isTranslatable: ComputedRef<boolean>
  isComplete: ComputedRef<boolean>
  write(text: string): void
  save(): Promise<unknown>
  translate(isMultiLine: boolean): Promise<void>
}

/** What a text field needs to show and store a property of an entity. */
export function useEntityText(props: EntityTextProps & { id?: string }, field: () => TextFieldApi | null): EntityText {
  const property = useEntityField(props)
  let isTranslated = false

  return {
    inputId: props.id ?? (props.idPrefix && `${props.idPrefix}_${props.path.split('.').at(-1)}`),
    text: computed(() => String(property.read() ?? '')),
    isTranslatable: computed(() => property.isTranslatable()),
    isComplete: computed(() => props.transForceCompleteness === false || property.isComplete()),
    write: (text) => property.write(text),
    save() {
      const force = isTranslated
      isTranslated = false
      return property.store((text) => field()?.reset(String(text ?? '')), force)
    },
    async translate(isMultiLine) {
      if (!(await property.translate(isMultiLine))) return
      isTranslated = true
      field()?.reset(String(property.read() ?? ''))
      field()?.commit(true)
    },
  }
}
