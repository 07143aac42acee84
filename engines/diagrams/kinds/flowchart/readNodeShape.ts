/*
 * Reads the shape and text that may follow a node's id, in brackets or as data between `@{` and
 * `}`. The opening bracket narrows the choice and the closing one settles the shape, as `[/` can
 * end in two ways. Data goes through the YAML parser, and a node with neither form gets an
 * undefined label and shape, so that the caller can tell a bare mention.
 */
import { isRecord, type DiagramConfig } from "../../source/DiagramConfig.ts"
import { parseYaml } from "../../source/parseYaml.ts"
import type { SourceScanner } from "../../source/SourceScanner.ts"

export interface NodeShape {
  readonly label: string | undefined
  readonly shape: string | undefined
  readonly icon?: string | undefined
  readonly image?: string | undefined
}

/** How the brackets around a text name its shape. Longer ones come first. */
const brackets: readonly (readonly [
  opening: string,
  closings: Readonly<Record<string, string>>
])[] = [
  ["(((", { ")))": "dbl-circ" }],
  ["((", { "))": "circle" }],
  ["([", { "])": "stadium" }],
  ["(-", { "-)": "ellipse" }],
  ["(", { ")": "rounded" }],
  ["[[", { "]]": "fr-rect" }],
  ["[(", { ")]": "cyl" }],
  ["[/", { "/]": "lean-r", "\\]": "trap-b" }],
  ["[\\", { "\\]": "lean-l", "/]": "trap-t" }],
  ["[", { "]": "rect" }],
  ["{{", { "}}": "hex" }],
  ["{", { "}": "diam" }],
  [">", { "]": "odd" }]
]

/** Reads what follows a node's id: a text in brackets, or `@{ shape: …, label: … }`. */
export function readNodeShape(scanner: SourceScanner): NodeShape {
  const start = scanner.at
  if (scanner.skip("@{")) return readShapeData(scanner, start)
  // The search also moves the scanner past the opening that fits, and thus depends on longer ones
  // coming first.
  const bracket = brackets.find(([opening]) => scanner.skip(opening))
  if (!bracket) return { label: undefined, shape: undefined }
  const closings = Object.entries(bracket[1])
  const quoted = scanner.take(/\s*"([^"]*)"\s*/y)
  if (quoted) {
    const closing = closings.find(([sign]) => scanner.skip(sign))
    if (!closing) throw scanner.error(`After the text "${closings[0]![0]}" is missing.`)
    return { label: quoted[1]!, shape: closing[1] }
  }
  // The nearest closing wins. For `[/one/] --> B[/two\]` the `/]` comes before the `\]`, so the
  // first text is `one` and its shape is `lean-r`.
  const ends = closings
    .map(([sign, shape]) => ({ sign, shape, at: scanner.text.indexOf(sign, scanner.at) }))
    .filter(({ at }) => at >= 0)
    .toSorted((a, b) => a.at - b.at)
  const [end] = ends
  if (!end) throw scanner.error(`This text has no closing "${closings[0]![0]}".`, start)
  const label = scanner.text.slice(scanner.at, end.at).trim()
  scanner.at = end.at + end.sign.length
  return { label, shape: end.shape }
}

function readShapeData(scanner: SourceScanner, start: number): NodeShape {
  // A brace in quotes does not end it.
  const found = scanner.take(/((?:"[^"]*"|'[^']*'|[^"'}])*)\}/y)
  if (!found) throw scanner.error('This "@{" has no closing "}".', start)
  const data = readData(found[1]!)
  if (!data) throw scanner.error("Between the braces stands no list of names and values.", start)
  // Numbers become text, so `label: 5` works. Values of other kinds count as not given.
  const text = (key: string) =>
    typeof data[key] === "string" || typeof data[key] === "number" ? String(data[key]) : undefined
  return { label: text("label"), shape: text("shape"), icon: text("icon"), image: text("img") }
}

function readData(body: string): DiagramConfig | null {
  try {
    // Names on lines of their own, with no comma anywhere, are read as block YAML. Else the braces
    // are put back, and `shape: circle, label: Hi` is read as a map in one line.
    const isBlock = /\n\s*\w+\s*:/.test(body) && !body.includes(",")
    const data: unknown = parseYaml(isBlock ? body : `{${body}}`)
    // A value that is no record counts as empty data; only a text that cannot be parsed leads to
    // the caller's error.
    return isRecord(data) ? data : {}
  } catch {
    return null
  }
}
