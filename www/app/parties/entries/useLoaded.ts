import { ref, type Ref } from 'vue'

/** Reads the entry of a page at once; `load` tries again. */
export function useLoaded<Entry>(read: () => Promise<Entry>) {
  const entry = ref() as Ref<Entry | undefined>
  const hasFailed = ref(false)

  async function load(): Promise<void> {
    hasFailed.value = false
    try {
      entry.value = await read()
    } catch (failure) {
      console.warn('The entry could not be read', failure)
      hasFailed.value = true
    }
  }
  void load()
  return { entry, hasFailed, load }
}
