const idKey = "windowId"
const lockPrefix = "window "

let own: string | null = null

/** Names this window, also after a reload. */
export function getWindowId(): string {
  if (own !== null) return own
  own = sessionStorage.getItem(idKey) ?? crypto.randomUUID()
  sessionStorage.setItem(idKey, own)
  // Held until the window is gone, however that ends: so others can tell.
  void navigator.locks.request(lockPrefix + own, () => new Promise<never>(() => {}))
  return own
}

export async function isWindowOpen(): Promise<(id: string) => boolean> {
  const names = await listWindowLocks()
  return (id) => names.has(lockPrefix + id)
}

export async function hasOtherWindows(): Promise<boolean> {
  const names = await listWindowLocks()
  names.delete(lockPrefix + getWindowId())
  return names.size > 0
}

async function listWindowLocks(): Promise<Set<string>> {
  const { held = [], pending = [] } = await navigator.locks.query()
  const names = [...held, ...pending].map(({ name = "" }) => name)
  return new Set(names.filter((name) => name.startsWith(lockPrefix)))
}
