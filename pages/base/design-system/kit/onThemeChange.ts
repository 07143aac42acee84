/** Hears when the page or the system turns to light or dark. Gives the function that ends it. */
export function onThemeChange(listener: () => void): () => void {
  const system = matchMedia("(prefers-color-scheme: dark)")
  const page = new MutationObserver(listener)
  system.addEventListener("change", listener)
  page.observe(document.documentElement, { attributeFilter: ["data-theme"] })
  return () => {
    system.removeEventListener("change", listener)
    page.disconnect()
  }
}
