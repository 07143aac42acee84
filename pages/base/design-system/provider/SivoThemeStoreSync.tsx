/*
 * Couples the provider's theme with an outside store and renders nothing. Its effect compares both
 * values with those of its previous run to tell which side has changed.
 */
import { useEffect, useRef, useSyncExternalStore } from "react"
import { isSivoThemeSource, useSivoTheme, type SivoThemeStore } from "./theme.ts"

/** Keeps the page's theme and the stored one equal. Where both changed, the store wins. */
export function SivoThemeStoreSync({ store }: { readonly store: SivoThemeStore }): null {
  const source = useSyncExternalStore(store.subscribe, store.get)
  const { theme, setTheme } = useSivoTheme()
  const last = useRef<{ readonly source: unknown; readonly theme: unknown } | null>(null)
  useEffect(() => {
    const before = last.current
    last.current = { source, theme }
    // On the first run the store wins too. After `setTheme` the effect runs again with both equal,
    // so nothing is written back.
    if (!before || before.source !== source) {
      if (theme !== source) setTheme(source)
    } else if (theme !== before.theme && theme !== source && isSivoThemeSource(theme)) {
      store.set(theme)
    }
  }, [source, theme, setTheme, store])
  return null
}
