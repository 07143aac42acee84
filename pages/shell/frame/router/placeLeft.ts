/** Where the window was when its session ended. `identity` is null when it never got to know whose. */
let left: { readonly identity: string | null; readonly href: string } | null = null

export function rememberPlace(identity: string | null): void {
  // Whichever ends first, the pages know more than what holds them.
  if (left && identity === null) return
  left = { identity, href: location.pathname + location.search + location.hash }
}

/** Leads back there, unless somebody else signed in, who never hears of it. */
export function returnToPlace(identity: string): void {
  const place = left
  left = null
  if (!place || (place.identity !== null && place.identity !== identity)) return
  history.replaceState(history.state, "", place.href)
}
