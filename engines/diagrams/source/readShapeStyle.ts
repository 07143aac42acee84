import { parseColor, parseColorBrightness } from "./parseColorBrightness.ts"

/** How a source wants a shape drawn: attributes for its outline and for its text, and what texts need to know. */
export interface ShapeStyle {
  readonly shape: string
  readonly text: string
  readonly stroke: string | undefined
  /** Of the text. */
  readonly color: string | undefined
  /** Of the text, in pixels: it has to be measured like that. */
  readonly fontSize: number | undefined
}

export const plainStyle: ShapeStyle = {
  shape: "",
  text: "",
  stroke: undefined,
  color: undefined,
  fontSize: undefined
}

const shapeProperties = new Set([
  "fill",
  "fill-opacity",
  "opacity",
  "stroke",
  "stroke-dasharray",
  "stroke-opacity",
  "stroke-width"
])
const textProperties = new Set(["font-style", "font-weight", "text-decoration"])
const [smallestFont, largestFont] = [6, 72]

/**
 * Colours, numbers and words. An address is none: Chromium fetches `url(…)` from a shape's style, and with
 * it whatever a source was made to say.
 */
const plainValue =
  /^(?:#[\da-f]{3,8}|[a-z]+(?:-[a-z]+)*|(?:rgb|hsl)a?\([\d\s.,%/-]+\)|[\d.]+(?:px|em|pt|%)?(?:[\s,]+[\d.]+(?:px|em|pt|%)?)*)$/i

/** Reads declarations such as "fill:#f9f,stroke-width:4px", separated by commas or semicolons. Later ones win. */
export function readShapeStyle(declarations: string): ShapeStyle {
  const values = new Map(readDeclarations(declarations))
  if (values.size === 0) return plainStyle
  const fill = values.get("fill") ?? ""
  const [brightness = 0, alpha = 0] = parseColorBrightness(fill) ?? []
  const hasGround = alpha >= 0.5
  for (const name of ["stroke", "color"]) {
    if (!hasGround && isBlackOrWhite(values.get(name) ?? "")) values.delete(name)
  }
  const write = (properties: ReadonlySet<string>): string => {
    const written = Array.from(values, ([name, value]) =>
      properties.has(name) ? `${name}:${value};` : ""
    ).join("")
    // As style, since a style sheet wins over attributes.
    return written && ` style="${written}"`
  }
  const size = Number.parseFloat(/^[\d.]+(?:px)?$/.exec(values.get("font-size") ?? "")?.[0] ?? "")
  // On a ground of the source's own, the theme's letters may be hard to read.
  const ownColor = hasGround ? (brightness > 0.5 ? "#211e1b" : "#fff") : undefined
  return {
    shape: write(shapeProperties),
    text: write(textProperties),
    stroke: values.get("stroke"),
    color: values.get("color") ?? ownColor,
    fontSize: size > 0 ? Math.max(smallestFont, Math.min(largestFont, size)) : undefined
  }
}

/** On the page's own ground such lines and letters would vanish in one of its themes, and mean nothing more. */
function isBlackOrWhite(text: string): boolean {
  const color = parseColor(text)
  if (!color) return false
  const { red, green, blue } = color
  const [darkest, lightest] = [Math.min(red, green, blue), Math.max(red, green, blue)]
  return lightest - darkest < 0.1 && (lightest < 0.35 || darkest > 0.75)
}

function readDeclarations(declarations: string): readonly (readonly [string, string])[] {
  // A comma ends a declaration only where the next one begins: values hold commas too.
  return declarations.split(/;|,(?=\s*[a-z-]+\s*:)/i).flatMap((declaration) => {
    const colon = declaration.indexOf(":")
    const name = declaration.slice(0, colon).trim().toLowerCase()
    const value = declaration
      .slice(colon + 1)
      .replace(/!important/i, "")
      .trim()
    return colon > 0 && value.length < 100 && plainValue.test(value) ? [[name, value] as const] : []
  })
}
