import type { ITheme } from "@xterm/xterm"

/** The sixteen colours of a shell, in their order. */
const ANSI_COLOR_KEYS = [
  "black",
  "red",
  "green",
  "yellow",
  "blue",
  "magenta",
  "cyan",
  "white",
  "brightBlack",
  "brightRed",
  "brightGreen",
  "brightYellow",
  "brightBlue",
  "brightMagenta",
  "brightCyan",
  "brightWhite"
] as const

/** The emulator's colours: the page's, and over them what the settings say. */
export function terminalTheme(
  element: HTMLElement,
  { palette = "", ...settings }: Readonly<Record<string, string>>
): ITheme {
  const overrides = Object.entries(settings).flatMap(([name, value]) =>
    typeof value === "string" && value.trim() !== "" ? [[name, value.trim()] as const] : []
  )
  const slots = palette.split(",").flatMap((entry, place) => {
    const name = ANSI_COLOR_KEYS[place]
    const colour = entry.trim()
    return name && colour !== "" ? [[name, colour] as const] : []
  })
  return {
    background: resolveCssColor("var(--bg-default)", element),
    foreground: resolveCssColor("var(--text-default)", element),
    cursor: resolveCssColor("var(--text-default)", element),
    ...Object.fromEntries(overrides),
    ...Object.fromEntries(slots)
  }
}

/** The colour that the page's variables give at an element. The emulator knows only plain colours. */
export function resolveCssColor(value: string, element: HTMLElement): string {
  if (!value.includes("var(")) return value
  const probe = document.createElement("span")
  probe.hidden = true
  probe.style.color = value
  element.append(probe)
  const { color } = getComputedStyle(probe)
  probe.remove()
  return color || value
}
