import type { ReactNode } from "react"
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { onTestFinished } from "vitest"
import { EnglishTexts } from "../../i18n/index.ts"
import { SivoProvider } from "../provider/SivoProvider.tsx"
import type { SivoThemeSource } from "../provider/theme.ts"
import "./gallery.css"

/**
 * For page tests: draws `children` as a page of the app would and waits for what they open at once.
 * They go when the test ends, or with the returned function.
 */
export async function mount(
  children: ReactNode,
  theme: SivoThemeSource = "light"
): Promise<() => void> {
  const container = document.body.appendChild(document.createElement("main"))
  container.className = "bg-default"
  const errors: unknown[] = []
  const root = createRoot(container, { onUncaughtError: (error) => errors.push(error) })
  const unmount = () => {
    root.unmount()
    container.remove()
  }
  onTestFinished(() => {
    unmount()
    // What came late may have failed as well.
    if (errors.length > 0) throw errors[0]
  })
  const themeStore = { subscribe: () => () => {}, get: () => theme, set: () => {} }
  flushSync(() =>
    root.render(
      <EnglishTexts>
        <SivoProvider themeStore={themeStore}>{children}</SivoProvider>
      </EnglishTexts>
    )
  )
  if (errors.length > 0) throw errors.shift()
  await nextFrame()
  await nextFrame()
  return unmount
}

function nextFrame(): Promise<unknown> {
  return new Promise(requestAnimationFrame)
}
