import type { PatchOperation } from '../shell/types.ts'
import type { DataRecord } from './paths.ts'

/** The server takes a dotted path with only its first dot turned into a slash. */
const toServerPath = (path: string): string => path.replace('.', '/')

/** Sends the value as it is, null and the empty text included. */
export const replaceOperation = (path: string, value: unknown): PatchOperation => ({
  op: 'replace',
  path: toServerPath(path),
  value,
})

/** The operations that store the values by their dotted paths, in the order given. Null removes. */
export const storeOperations = (properties: DataRecord): PatchOperation[] =>
  Object.entries(properties).map(([path, value]) =>
    value === null ? { op: 'remove', path: toServerPath(path) } : replaceOperation(path, value),
  )
