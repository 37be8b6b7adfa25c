/** A page that is loaded anew to show what it has saved goes on where its user was. */
const key = 'placeOnPage'

export function notePlace(): void {
  sessionStorage.setItem(key, JSON.stringify([scrollY, document.activeElement?.id]))
}

export function returnToPlace(): void {
  const place = sessionStorage.getItem(key)
  if (!place) return
  sessionStorage.removeItem(key)
  const [top, id] = JSON.parse(place) as [number, string]
  document.getElementById(id)?.focus({ preventScroll: true })
  scrollTo(0, top)
}
