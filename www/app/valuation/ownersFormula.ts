/** The previous owners of the vehicle page and the present one. Nothing where they are no plain number, such as "2+". */
export function ownersAfter(previous: unknown): number | undefined {
  const text = String(previous ?? '')
  return /^\d+$/.test(text) ? Number(text) + 1 : undefined
}
