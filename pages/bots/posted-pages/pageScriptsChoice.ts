import { useCallback, useEffect, useState, useSyncExternalStore } from "react"
import { getLocalStorage, subscribeToStoredItem } from "../../base/stored/index.ts"
import { useAccountId } from "../../service/account/index.ts"

const item = { key: "posted-page-scripts", event: "posted-page-scripts" }
/** The oldest go first. */
const MOST_REMEMBERED = 500

/** Whose choice it was is part of it: another person of this machine has allowed nothing. */
export const pageVersionKey = (accountId: string, path: string, version: string): string =>
  JSON.stringify([accountId, path, version])

export const rememberedWith = (keys: readonly string[], key: string): readonly string[] =>
  [...keys.filter((known) => known !== key), key].slice(-MOST_REMEMBERED)

function readRemembered(): readonly string[] {
  try {
    const keys: unknown = JSON.parse(getLocalStorage()?.getItem(item.key) ?? "[]")
    return Array.isArray(keys) ? keys.filter((key) => typeof key === "string") : []
  } catch {
    return []
  }
}

function writeRemembered(keys: readonly string[]): void {
  getLocalStorage()?.setItem(item.key, JSON.stringify(keys))
  window.dispatchEvent(new Event(item.event))
}

/**
 * Whether the user lets this version of a page run its scripts. `path` also says whose page it is, and `version`
 * is made of its text (`usePageVersion`): null while that isn't known, and then nothing runs.
 */
export function usePageScriptsChoice(path: string, version: string | null) {
  const accountId = useAccountId()
  const key = version === null ? null : pageVersionKey(accountId, path, version)
  const isOn = useSyncExternalStore(
    useCallback((onChange) => subscribeToStoredItem(item, onChange), []),
    () => key !== null && readRemembered().includes(key)
  )
  const turnOn = (): void => {
    if (key !== null) writeRemembered(rememberedWith(readRemembered(), key))
  }
  return { isOn, turnOn }
}

/** Names a text so that no other one can pass for it. Null while it is worked out. */
export function usePageVersion(html: string): string | null {
  const [known, setKnown] = useState<{ readonly html: string; readonly version: string } | null>(
    null
  )
  useEffect(() => {
    let isCurrent = true
    const read = async (): Promise<void> => {
      const digest = await crypto.subtle.digest("SHA-256", new TextEncoder().encode(html))
      const version = Array.from(new Uint8Array(digest), (byte) =>
        byte.toString(16).padStart(2, "0")
      ).join("")
      if (isCurrent) setKnown({ html, version })
    }
    void read()
    return () => {
      isCurrent = false
    }
  }, [html])
  return known?.html === html ? known.version : null
}
