import { getFontEmbedCSS } from "html-to-image"
import { logFailure } from "../../../base/telemetry/index.ts"

let embedded: { readonly key: string; readonly css: Promise<string | null> } | null = null

/** The fonts that the page has loaded, as CSS that holds them. A picture has no way to load any. */
export function embedFonts(): Promise<string | null> {
  const loaded = [...document.fonts].filter(({ status }) => status === "loaded")
  const faces = loaded.map(({ family, weight, style }) => `${family}:${weight}:${style}`)
  const key = faces.toSorted().join("|")
  if (embedded?.key === key) return embedded.css
  // Given the page itself, the library would ask each of its elements for its font.
  const sample = document.createElement("span")
  sample.style.fontFamily = [...new Set(loaded.map(({ family }) => family))].join()
  const css = getFontEmbedCSS(sample).catch((error: unknown) => {
    logFailure("The fonts for a report's picture could not be read", error)
    if (embedded?.key === key) embedded = null
    return null
  })
  embedded = { key, css }
  return css
}
