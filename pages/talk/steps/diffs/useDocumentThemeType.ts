/*
 * Reads the theme from the class of the root element and renders again when it changes.
 */
import { useSyncExternalStore } from "react"

/** How the page looks now. */
export function useDocumentThemeType(): "dark" | "light" {
  return useSyncExternalStore(watchRoot, readThemeType)
}

const readThemeType = () => (document.documentElement.classList.contains("dark") ? "dark" : "light")

/**
 * Other classes also trigger `onChange`, but an equal theme string causes no new render.
 */
function watchRoot(onChange: () => void): () => void {
  const observer = new MutationObserver(onChange)
  observer.observe(document.documentElement, { attributeFilter: ["class"] })
  return () => observer.disconnect()
}
