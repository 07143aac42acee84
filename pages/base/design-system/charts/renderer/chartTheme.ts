import { normalizeResolvedChartColor } from "./normalizeResolvedChartColor.ts"

/** So many series can be told apart: from the ninth on they have the same colours, paler. */
export const SERIES_COLORS = 16

/** The page's colours as a canvas reads them. */
export interface ChartTheme {
  readonly series: readonly string[]
  readonly text: string
  readonly muted: string
  readonly border: string
  readonly ground: string
  readonly fontFamily: string
}

/** The colour of a series by its place. After the last one they begin anew. */
export const seriesColorAt = ({ series }: ChartTheme, place: number): string =>
  series[place % series.length]!

const styleProperties = new Set(["color", "color-scheme", "font-family"])

export function readChartTheme(element: Element): ChartTheme {
  const style = getComputedStyle(element)
  const color = (name: string) => normalizeResolvedChartColor(style.getPropertyValue(name).trim())
  return {
    series: Array.from({ length: SERIES_COLORS }, (_, index) => color(`--chart-${index + 1}`)),
    text: color("--text-default"),
    muted: color("--text-muted"),
    border: color("--border-default"),
    ground: color("--bg-card"),
    fontFamily: style.getPropertyValue("--font-sans").trim() || "system-ui, sans-serif"
  }
}

/** Changes whenever something does that the colours may depend on. */
export function getChartThemeStyleSignature(element: HTMLElement): string {
  const parts = [
    `class:${element.getAttribute("class") ?? ""}`,
    `theme:${element.getAttribute("data-sivo-private-theme") ?? ""}`
  ]
  for (const name of Array.from(element.style)) {
    if (!name.startsWith("--") && !styleProperties.has(name)) continue
    const { style } = element
    parts.push([name, style.getPropertyValue(name), style.getPropertyPriority(name)].join(":"))
  }
  return parts.join(";")
}

/** Tells of each change of the page's theme: the user's choice, the system's, or a style. */
export function watchChartTheme(onChange: () => void): () => void {
  const root = document.documentElement
  let signature = readSignature()
  const check = () => {
    const current = readSignature()
    if (current === signature) return
    signature = current
    onChange()
  }
  const observer = new MutationObserver(check)
  observer.observe(root, { attributes: true })
  const darkness = matchMedia("(prefers-color-scheme: dark)")
  darkness.addEventListener("change", onChange)
  return () => {
    observer.disconnect()
    darkness.removeEventListener("change", onChange)
  }

  function readSignature(): string {
    return `${root.dataset["theme"] ?? ""};${getChartThemeStyleSignature(root)}`
  }
}
