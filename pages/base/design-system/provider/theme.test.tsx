/*
 * Checks both directions between a theme store and the page, with a small store in memory that
 * calls its listeners on each `set`. The result is read from the `html` element, so the React root
 * can stay outside the document.
 */
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { expect, it } from "vitest"
import { SivoProvider } from "./SivoProvider.tsx"
import { useSivoTheme, type SivoTheme, type SivoThemeSource, type SivoThemeStore } from "./theme.ts"

it("follows the stored theme, and stores the one that the page chooses", async () => {
  let stored: SivoThemeSource = "dark"
  const listeners = new Set<() => void>()
  const store: SivoThemeStore = {
    subscribe: (listener) => {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    get: () => stored,
    set: (theme) => {
      stored = theme
      for (const listener of listeners) listener()
    }
  }
  let page: SivoTheme | undefined
  function Page() {
    page = useSivoTheme()
    return null
  }
  const root = createRoot(document.createElement("div"))
  // Renders at once, so that the next line can check the theme without waiting.
  flushSync(() =>
    root.render(
      <SivoProvider themeStore={store} disableTransitionOnChange>
        <Page />
      </SivoProvider>
    )
  )
  expect(shown()).toBe("dark")
  store.set("light")
  await expect.poll(shown).toBe("light")
  // The system's choice is shown by having no `data-theme`, hence the `undefined` expected beside
  // the stored "system".
  page?.setTheme("system")
  await expect.poll(() => [shown(), stored]).toEqual([undefined, "system"])
  root.unmount()
})

function shown(): string | undefined {
  return document.documentElement.dataset["theme"]
}
