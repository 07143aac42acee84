import { parseColorBrightness } from "./parseColorBrightness.ts"

/** How a source wants a shape drawn: attributes for its outline, for its text, and the text's colour. */
export interface ShapeStyle {
  readonly shape: string
  readonly text: string
  readonly color: string | undefined
}

export const plainStyle: ShapeStyle = { shape: "", text: "", color: undefined }

const shapeProperties = new Set([
  "fill",
  "fill-opacity",
  "opacity",
  "stroke",
  "stroke-dasharray",
  "stroke-opacity",
  "stroke-width"
])
const textProperties = new Set(["font-size", "font-style", "font-weight", "text-decoration"])

/**
 * Colours, numbers and words. An address is none: Chromium fetches `url(…)` from a shape's style, and with
 * it whatever a source was made to say.
 */
const plainValue =
  /^(?:#[\da-f]{3,8}|[a-z]+(?:-[a-z]+)*|(?:rgb|hsl)a?\([\d\s.,%/-]+\)|[\d.]+(?:px|em|pt|%)?(?:[\s,]+[\d.]+(?:px|em|pt|%)?)*)$/i

/** Reads declarations such as "fill:#f9f,stroke-width:4px", separated by commas or semicolons. */
export function readShapeStyle(declarations: string): ShapeStyle {
  if (!declarations) return plainStyle
  let shape = ""
  let text = ""
  let color: string | undefined
  let fill = ""
  for (const [name, value] of readDeclarations(declarations)) {
    if (name === "color") color = value
    else if (name === "fill") fill = value
    if (shapeProperties.has(name)) shape += `${name}:${value};`
    else if (textProperties.has(name)) text += `${name}:${value};`
  }
  return {
    // As style, since a style sheet wins over attributes.
    shape: shape && ` style="${shape}"`,
    text: text && ` style="${text}"`,
    color: color ?? chooseTextColor(fill)
  }
}

/** On a ground of the source's own, the theme's letters may be hard to read. */
function chooseTextColor(fill: string): string | undefined {
  const [brightness = 0, alpha = 0] = parseColorBrightness(fill) ?? []
  if (alpha < 0.5) return undefined
  return brightness > 0.55 ? "#211e1b" : "#fff"
}

function* readDeclarations(declarations: string): Generator<readonly [string, string]> {
  // A comma ends a declaration only where the next one begins: values hold commas too.
  for (const declaration of declarations.split(/;|,(?=\s*[a-z-]+\s*:)/i)) {
    const colon = declaration.indexOf(":")
    const name = declaration.slice(0, colon).trim().toLowerCase()
    const value = declaration
      .slice(colon + 1)
      .replace(/!important/i, "")
      .trim()
    if (colon > 0 && plainValue.test(value)) yield [name, value]
  }
}
