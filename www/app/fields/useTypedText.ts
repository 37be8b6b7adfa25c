import { computed, ref, type ComputedRef } from 'vue'

interface TypedText {
  /** What the input shows: the user's own text while it stands for the value, else the value as text. */
  shown: ComputedRef<string>
  type(text: string): void
  forget(): void
}

/** Keeps the spelling of what was typed until the value changes from outside. */
export function useTypedText<Value>(value: () => Value, write: (value: Value) => string): TypedText {
  const typed = ref<{ text: string; value: unknown }>()
  return {
    shown: computed(() => (typed.value && Object.is(typed.value.value, value()) ? typed.value.text : write(value()))),
    type: (text) => (typed.value = { text, value: value() }),
    forget: () => (typed.value = undefined),
  }
}
