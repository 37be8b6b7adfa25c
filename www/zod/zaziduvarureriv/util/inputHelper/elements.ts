/** What the files of the input helper share about markup and page elements; none of it is for others. */
import { use, type Modules } from '../../../modules.ts'

export * from '../../../global/inputFields/elements.ts'

export const formatting = (): Modules['zod.util.formattingHelper'] => use('zod.util.formattingHelper')
