/*
 * Turns an XML file of shape definitions into a TypeScript table. `readElements` builds a tree of
 * the whole document, each child of its outermost element is taken as one shape, and `writeShape`
 * packs that shape's lists into short texts. The table is composed in full before it is written,
 * so a definition that can't be converted stops the run and leaves the old table as it was.
 */
import { readFileSync, writeFileSync } from "node:fs"
import { SaxesParser } from "saxes"

// Writes the preset shapes of DrawingML as the table that the slides are drawn from:
//   node scripts/writePresetShapes.ts presetShapeDefinitions.xml
// The file with the definitions comes with Apache POI; Debian has it in libapache-poi-java.
const TABLE = "engines/presentation/drawing/shapes/presets/presetDefinitions.ts"

/**
 * Text between tags is not kept. `children` can still grow, since an element joins its parent
 * before its own children are read.
 */
interface Element {
  readonly name: string
  readonly attributes: Readonly<Record<string, string>>
  readonly children: Element[]
}

const [source] = process.argv.slice(2)
if (!source) {
  console.error("Usage: writePresetShapes FILE")
  process.exit(1)
}
const shapes = readElements(readFileSync(source, "utf8")).children.toSorted((a, b) =>
  a.name < b.name ? -1 : 1
)
writeFileSync(TABLE, writeTable(shapes))
console.log(`${shapes.length} shapes in ${TABLE}`)

function readElements(xml: string): Element {
  const root: Element = { name: "", attributes: {}, children: [] }
  // The elements not yet closed, innermost last. The nameless root gives the outermost element a
  // parent, too. For `<a><b/></a>` the stack grows to root, a, b and shrinks back to root.
  const open = [root]
  const parser = new SaxesParser()
  parser.on("opentag", ({ name, attributes }) => {
    const element: Element = { name, attributes, children: [] }
    open.at(-1)!.children.push(element)
    open.push(element)
  })
  parser.on("closetag", () => open.pop())
  parser.write(xml).close()
  return root.children[0]!
}

function writeTable(shapes: readonly Element[]): string {
  return `// Written by scripts/writePresetShapes.ts from the definitions that come with Apache POI, which are
// under the Apache License 2.0. The texts are explained in PresetDefinition.ts.
import type { PresetDefinition } from "./PresetDefinition.ts"

export const presetDefinitions: Readonly<Record<string, PresetDefinition>> = {
${shapes.map(writeShape).join(",\n")}
}
`
}

function writeShape(shape: Element): string {
  // The separators differ because the parts do: formulas and paths contain spaces themselves, so
  // `;` and `|` part them.
  const texts = {
    av: childrenOf(shape, "avLst").map(adjustValue).join(" "),
    gd: childrenOf(shape, "gdLst").map(guide).join(";"),
    path: childrenOf(shape, "pathLst").map(path).join("|"),
    rect: textRectangle(shape),
    sites: childrenOf(shape, "cxnLst").map(connectionSite).join(" ")
  }
  const lines = Object.entries(texts).flatMap(([name, text]) =>
    text === "" ? [] : [`    ${name}: ${JSON.stringify(text)}`]
  )
  return `  ${shape.name}: {\n${lines.join(",\n")}\n  }`
}

function childrenOf(shape: Element, list: string): readonly Element[] {
  return shape.children.find(({ name }) => name === list)?.children ?? []
}

function adjustValue({ attributes: { name, fmla } }: Element): string {
  // `val 50000` for `adj` becomes `adj 50000`. Any other formula is refused, since the short text
  // has room for a number only.
  const value = /^val (-?\d+)$/.exec(fmla!)?.[1]
  if (value === undefined) throw new Error(`${name} has no plain number as its default: ${fmla}`)
  return `${name} ${value}`
}

/** Some formulas have two spaces between their operands. */
function guide({ attributes: { name, fmla } }: Element): string {
  return `${name} ${fmla!.trim().replaceAll(/\s+/g, " ")}`
}

/** The whole box needs no mention. */
function textRectangle(shape: Element): string {
  const rect = shape.children.find(({ name }) => name === "rect")?.attributes
  const sides = rect ? `${rect["l"]} ${rect["t"]} ${rect["r"]} ${rect["b"]}` : ""
  // A shape without a `rect` gives the same empty text as one whose rectangle is the whole box.
  return sides === "l t r b" ? "" : sides
}

/**
 * Only the position, the first child, is kept; attributes of the site itself are not written.
 */
function connectionSite({ children: [position] }: Element): string {
  const { x, y } = position!.attributes
  return `${x} ${y}`
}

/**
 * The size, fill and stroke come before the commands, and each is written only if it differs from
 * the default: a path of 100 by 50 with fill `none` and stroke `false` that moves to 0, 0 becomes
 * `100x50 none unstroked M 0 0`.
 */
function path({ attributes: { w, h, fill, stroke }, children }: Element): string {
  return [
    ...(w && h ? [`${w}x${h}`] : []),
    ...(fill && fill !== "norm" ? [fill] : []),
    ...(stroke === "false" || stroke === "0" ? ["unstroked"] : []),
    ...children.map(command)
  ].join(" ")
}

function command({ name, attributes, children }: Element): string {
  // Points are child elements, in drawing order: a `quadBezTo` through 1, 2 and 3, 4 becomes `Q 1
  // 2 3 4`. An `arcTo` takes its numbers from its attributes instead.
  const points = children.map((point) => `${point.attributes["x"]} ${point.attributes["y"]}`)
  switch (name) {
    case "moveTo":
      return `M ${points[0]}`
    case "lnTo":
      return `L ${points[0]}`
    case "quadBezTo":
      return `Q ${points.join(" ")}`
    case "cubicBezTo":
      return `C ${points.join(" ")}`
    case "arcTo":
      return `A ${attributes["wR"]} ${attributes["hR"]} ${attributes["stAng"]} ${attributes["swAng"]}`
    case "close":
      return "Z"
    default:
      // Skipping a command would quietly distort the shape, so an unknown one ends the run.
      throw new Error(`A path has an unknown command: ${name}`)
  }
}
