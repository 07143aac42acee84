/** Marks the document as dark before its first paint when the system is, and goes on with the system. */
export function applyInitialTheme(): void {
  const systemTheme = matchMedia("(prefers-color-scheme: dark)")
  const apply = (): void => {
    document.documentElement.classList.toggle("dark", systemTheme.matches)
  }
  // This script can run before the document has its first element.
  if (document.documentElement) apply()
  else document.addEventListener("readystatechange", apply, { once: true })
  systemTheme.addEventListener("change", apply)
}
