import type { PatchOperation } from '../shell/types.ts'

/** The fast-track capture marks a calculation as its own while it has damage positions there. */
export function captureToolEdit(captureTool: string | undefined, count: number): PatchOperation | undefined {
  if (!captureTool && count > 0) return { op: 'replace', path: 'capture_tool', value: 'FAST_TRACK' }
  if (captureTool === 'FAST_TRACK' && count === 0) return { op: 'remove', path: 'capture_tool' }
  return undefined
}
