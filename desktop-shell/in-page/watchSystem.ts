import type { SystemReport } from "./messages.ts"

/** Missing from the compiler's own types, and from pages of other browsers. */
interface KeyboardNavigator {
  readonly keyboard?: { getLayoutMap(): Promise<ReadonlyMap<string, string>> }
}

/** Tells the main process how the user's system looks, speaks and types. */
export function watchSystem(report: (report: SystemReport) => void): void {
  const darkScheme = matchMedia("(prefers-color-scheme: dark)")
  const tell = async () => {
    const layout = await (navigator as KeyboardNavigator).keyboard?.getLayoutMap()
    report({
      type: "system",
      theme: darkScheme.matches ? "dark" : "light",
      locale: navigator.language,
      keyboardLayout: [...(layout ?? [])]
    })
  }
  void tell()
  darkScheme.addEventListener("change", tell)
  window.addEventListener("languagechange", tell)
  // Nothing tells of another keyboard layout.
  window.addEventListener("focus", tell)
}
