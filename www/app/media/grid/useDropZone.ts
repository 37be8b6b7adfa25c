import { computed, ref } from 'vue'
import { recogniseAll } from '../store/pictureKinds.ts'

/** Whether a file fits a mask as file inputs have it: "image/*,.pdf". */
export const fitsMask = ({ name, type }: Pick<File, 'name' | 'type'>, mask: string): boolean =>
  mask.split(',').some((part) => {
    const pattern = part.trim().toLowerCase()
    if (pattern.startsWith('.')) return name.toLowerCase().endsWith(pattern)
    return pattern.endsWith('/*') ? type.startsWith(pattern.slice(0, -1)) : type === pattern
  })

/** Takes dropped files: `<form v-on="listeners" :class="{ dragover: isOver }">`. */
export function useDropZone(isOpen: () => boolean, take: (files: File[]) => void) {
  /** Every element inside tells of its own entering and leaving. */
  const depth = ref(0)
  const withFiles = (handle: (transfer: DataTransfer) => unknown) => (event: DragEvent) => {
    if (!event.dataTransfer?.types.includes('Files')) return
    // Also while it is closed: the browser would leave the app to show the file.
    event.preventDefault()
    handle(event.dataTransfer)
  }
  return {
    isOver: computed(() => depth.value > 0 && isOpen()),
    listeners: {
      dragenter: withFiles(() => depth.value++),
      dragleave: withFiles(() => (depth.value = Math.max(0, depth.value - 1))),
      dragover: withFiles((transfer) => (transfer.dropEffect = isOpen() ? 'copy' : 'none')),
      drop: withFiles(({ files }) => {
        depth.value = 0
        if (isOpen()) void recogniseAll(files).then(take)
      }),
    },
  }
}
