import { fileTags, orderFieldOf } from '../../media/store/types.ts'
import type { StoredFile } from '../store/types.ts'

const numbered = (photos: StoredFile[]): StoredFile[] => photos.map((photo, index) => ({ ...photo, order: index + 1 }))

/** Numbers the photos by their places in the list when two of them share a number. */
export const _fixOrder = (photos: StoredFile[]): StoredFile[] =>
  new Set(photos.map(({ order }) => order)).size < photos.length ? numbered(photos) : photos

/** Behind all, also when deletions have left gaps. */
export const nextOrder = (photos: StoredFile[]): number =>
  Math.max(photos.length, ...photos.map(({ order }) => order ?? 0)) + 1

/** A copy has the tags of its source, or others, and stands last in each. */
export function lastInItsTags(copy: StoredFile, photos: StoredFile[]): StoredFile {
  const places = fileTags.map((tag) => {
    const field = orderFieldOf(tag)
    return [field, copy[tag] ? Math.max(0, ...photos.map((photo) => photo[field] ?? 0)) + 1 : null]
  })
  return { ...copy, ...Object.fromEntries(places) }
}

/** The photos without gaps, one of them at this place, counted from 1. */
export function movedTo(photos: StoredFile[], moved: StoredFile, place: number): StoredFile[] {
  const others = photos.filter((photo) => photo !== moved).toSorted((a, b) => (a.order ?? 0) - (b.order ?? 0))
  return numbered(others.toSpliced(Math.max(0, place - 1), 0, moved))
}
