import { defaultTheme } from "@univerjs/presets"

const PRIMARY_STEPS = [50, 100, 200, 300, 400, 500, 600, 700, 800, 900] as const

/** The grid's buttons and selections in the app's own colours. They are the same in light and dark. */
export function readGridTheme(): typeof defaultTheme {
  const style = getComputedStyle(document.documentElement)
  const read = (token: string, fallback: string): string =>
    style.getPropertyValue(token).trim() || fallback
  const primary = PRIMARY_STEPS.map((step) => [
    step,
    read(`--brand-${step}`, defaultTheme.primary[step])
  ])
  const gray = Object.entries(defaultTheme.gray).map(([step, color]) => [
    step,
    read(`--neutral-${step}`, color)
  ])
  return {
    ...defaultTheme,
    primary: Object.fromEntries(primary) as typeof defaultTheme.primary,
    gray: Object.fromEntries(gray) as typeof defaultTheme.gray
  }
}
