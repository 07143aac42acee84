/**
 * Keeps the open state in a cookie and the width in `localStorage`, with cookies as fallback, for
 * a year in seconds.
 */
const SIDEBAR_COOKIE_MAX_AGE = 60 * 60 * 24 * 365

export function writeSidebarCookie(name: string, value: boolean | number): void {
  document.cookie = `${name}=${value}; path=/; max-age=${SIDEBAR_COOKIE_MAX_AGE}`
}

export function readStoredSidebarOpen(cookieName: string | undefined): boolean | null {
  const value = cookieName && readCookie(cookieName)
  // Null means that nothing usable is stored, unlike a stored false.
  return value === "true" || (value === "false" ? false : null)
}

/** The width goes into the page's storage too, which keeps it when the cookie has run out. */
export function writeStoredSidebarWidth(name: string, width: number): void {
  localStorage.setItem(name, String(width))
}

export function readStoredSidebarWidth(name: string | undefined): number | null {
  const text = name && (localStorage.getItem(name) ?? readCookie(name))
  // Text without a leading number gives NaN, which becomes null, as 0 does.
  return (text && Number.parseInt(text, 10)) || null
}

/**
 * The "=" keeps `test-sidebar` from matching `test-sidebar-width`.
 */
function readCookie(name: string): string | undefined {
  return document.cookie
    .split("; ")
    .find((cookie) => cookie.startsWith(`${name}=`))
    ?.slice(name.length + 1)
}
