import { computed, ref, watch, type ComputedRef } from 'vue'
import type { Axle } from './types.ts'

const bare = (size: unknown): string =>
  String(size ?? '')
    .toUpperCase()
    .replaceAll(/\W/g, '')

/** One that is only being completed, or written with its load, is the same. */
const isSameSize = (one: string, other: string): boolean => one.startsWith(other) || other.startsWith(one)

/** The size for which the price was typed since the page was opened, if the axle has another by now. */
export function useSizeOfPrice(axle: () => Axle): ComputedRef<string | undefined> {
  const size = ref(axle().dimension)
  watch(
    () => axle().price,
    () => (size.value = axle().dimension),
  )
  return computed(() => {
    const { price, price_calculated, dimension } = axle()
    const isTyped = Boolean(price) && !price_calculated
    return isTyped && !isSameSize(bare(size.value), bare(dimension)) ? (size.value ?? undefined) : undefined
  })
}
