const fiveYears = 5 * 365 * 24 * 60 * 60

/** Stores a text for the pages beside the current one. */
export function createCookie(name: string, value: string): void {
  // The page may stand in a foreign frame. On a plain http page browsers refuse the cookie with these attributes.
  const attributes = location.protocol === 'https:' ? ';SameSite=None;Secure' : ''
  const key = encodeURIComponent(name)
  const directory = location.pathname.slice(0, location.pathname.lastIndexOf('/'))
  // An older one without the last "/" would be read first.
  document.cookie = `${key}=;path=${directory};max-age=0${attributes}`
  document.cookie = `${key}=${encodeURIComponent(value)};path=${directory}/;max-age=${fiveYears}${attributes}`
}

export function readCookie(name: string): string | null {
  const start = `${encodeURIComponent(name)}=`
  const cookies = document.cookie.split(';').map((cookie) => cookie.trim())
  const cookie = cookies.find((candidate) => candidate.startsWith(start))
  return cookie === undefined ? null : decodeURIComponent(cookie.slice(start.length))
}
