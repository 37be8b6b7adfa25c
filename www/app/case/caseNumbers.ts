import { reactive } from 'vue'

/** By the ids of the cases that were read so far: their numbers, which stand in the titles of their pages. */
export const caseNumbers: Record<string, string | undefined> = reactive({})
