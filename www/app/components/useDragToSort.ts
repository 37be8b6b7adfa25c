import Sortable from 'sortablejs'
import { onBeforeUnmount, onMounted, watch, type Ref } from 'vue'

interface DragToSort {
  /** Selects the part of an entry by which it is taken; without it, an entry is taken anywhere. */
  handle?: string
  isDisabled(): boolean
  /** Is set while an entry is held. */
  isDragging: Ref<boolean>
  move(from: number, to: number): void
  /** Entries can be dragged between the lists of one name; `handOver` then stands in for `move`, with the place in the other list. */
  group?: string
  handOver?(from: number, to: number): void
}

/** Lets the user drag the children of an element. The element stays as Vue drew it; `move` changes the list behind it. */
export function useDragToSort(list: Readonly<Ref<HTMLElement | null>>, options: DragToSort): void {
  const { group, handle, handOver, isDisabled, isDragging, move } = options
  let sortable: Sortable | undefined
  let takenBefore: ChildNode | null = null

  onMounted(async () => {
    sortable = new Sortable(list.value!, {
      handle,
      group,
      disabled: isDisabled(),
      animation: 150,
      // A finger that moves at once scrolls the page.
      delay: handle ? 0 : 250,
      delayOnTouchOnly: true,
      touchStartThreshold: 8,
      // The browser's own dragging would offer a photo to the page as a dropped file.
      forceFallback: true,
      fallbackOnBody: true,
      fallbackTolerance: 4,
      forceAutoScrollFallback: true,
      scrollSensitivity: 64,
      scrollSpeed: 20,
      onStart: ({ item }) => {
        takenBefore = item.nextSibling
        isDragging.value = true
      },
      onEnd: ({ item, from, to, oldIndex = 0, newIndex = 0 }) => {
        from.insertBefore(item, takenBefore)
        if (to === from) move(oldIndex, newIndex)
        else handOver?.(oldIndex, newIndex)
        isDragging.value = false
      },
    })
    // The page scrolls inside Ionic's shadow tree, where Sortable doesn't look.
    const scroller = await list.value!.closest('ion-content')?.getScrollElement()
    if (scroller) sortable?.option('scroll', scroller)
  })
  watch(isDisabled, (disabled) => sortable?.option('disabled', disabled))
  onBeforeUnmount(() => {
    sortable?.destroy()
    sortable = undefined
  })
}
