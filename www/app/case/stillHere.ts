import type { Services } from '../services.ts'

/** Tells later whether the user is still on the page of now. An answer for which he has not waited must not lead him on. */
export function stillHere(navigation: Pick<Services['navigation'], 'caseId' | 'current'>): () => boolean {
  const { caseId, current } = navigation
  return () => navigation.caseId === caseId && navigation.current === current
}
