import { onValues, type ipc } from "../../../base/rpc/index.ts"

/** Keeps a small page, which has no theme of its own, in the look of all windows. */
export function showThemeChanges(runtime: Pick<typeof ipc, "subscription">): () => void {
  return onValues(runtime.subscription("theme.changes"), (theme) => {
    document.documentElement.classList.toggle("dark", theme === "dark")
  })
}
