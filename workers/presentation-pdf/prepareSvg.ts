import { normalizeTextElement } from "./normalizeTextElement.ts"

/** A slide as the rasteriser understands it. */
export function prepareSvg(svg: string): string {
  return (
    svg
      .replace(/<style>@font-face[^<]*<\/style>/, "")
      .replaceAll(/<text[ >][^]*?<\/text>/g, normalizeTextElement)
      // It finds no quoted name behind a blank.
      .replaceAll(/ font-family="[^"]*"/g, (families) => families.replaceAll("', '", "','"))
  )
}
