interface Ordered {
  sort_order?: number | null
}

/** Numbers by value, then null, then records without a place. */
const placeOf = ({ sort_order }: Ordered): [kind: number, place: number] =>
  sort_order === undefined ? [2, 0] : sort_order === null ? [1, 0] : [0, Number(sort_order)]

/** A new list in ascending `sort_order`; equal places keep their order. */
export const inOrder = <Item extends Ordered>(items: readonly Item[]): Item[] =>
  items.toSorted((a, b) => {
    const [one, other] = [placeOf(a), placeOf(b)]
    return one[0] - other[0] || one[1] - other[1]
  })
