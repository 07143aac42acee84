import { useEffect, useEffectEvent, useState } from "react"
import type { EditorId } from "#shared/desktop/links/index.ts"

const none: readonly EditorId[] = []

/** The editors that this machine has. None until that is known, and none when nobody can tell. */
export function useInstalledEditors(
  installedEditors: (() => Promise<readonly EditorId[]>) | undefined
): readonly EditorId[] {
  const [editors, setEditors] = useState(none)
  const ask = useEffectEvent(async () => (await installedEditors?.().catch(() => none)) ?? none)
  useEffect(() => {
    let isMounted = true
    const show = async () => {
      const found = await ask()
      if (isMounted) setEditors(found)
    }
    void show()
    return () => {
      isMounted = false
    }
  }, [])
  return editors
}
