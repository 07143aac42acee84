/*
 * Finds the kind of diagram that a source begins and lets it draw, with limits checked along the
 * way. The length is checked before any other work, the lines before drawing, and the size of the
 * SVG once it exists. A source beyond a limit or of no known kind ends in a DiagramError.
 */
import { DiagramError } from "./DiagramError.ts"
import { kinds } from "./kinds/kinds.ts"
import { limits } from "./limits.ts"
import type { DrawingOptions, RenderOptions, RenderResult } from "./RenderOptions.ts"
import { prepareDiagramSource } from "./source/prepareDiagramSource.ts"
import { createTextMeasurer } from "./text/TextMeasurer.ts"

/** Draws a source, whichever kind of diagram it begins. */
export function renderDiagram(source: string, options: RenderOptions = {}): RenderResult {
  if (source.length > limits.characters) {
    throw tooLarge(`A diagram has ${limits.characters} characters at most.`)
  }
  const prepared = prepareDiagramSource(source)
  // Trimmed only for the keywords; unknownKind gets the untrimmed text, so that its line numbers
  // count leading empty lines.
  const start = prepared.text.trimStart()
  // The first match wins, so the order of kinds matters where two keywords fit.
  const kind = kinds.find(({ keyword }) => keyword.test(start))
  if (!kind) throw unknownKind(prepared.text)
  const lineCount = prepared.text.match(/^.*\S/gm)?.length ?? 0
  if (lineCount > limits.lines) throw tooLarge(`A diagram has ${limits.lines} lines at most.`)
  const result = kind.render(prepared, complete(options))
  if (result.svg.length > limits.drawing) throw tooLarge("This drawing would be too large to show.")
  return result
}

const tooLarge = (sentence: string) => new DiagramError(sentence, "too_large")

function complete(options: RenderOptions): DrawingOptions {
  const { links = true, images = true, fontSize = 16, padding = 8 } = options
  // The font families serve only to create a measurer; one that the caller passes makes them
  // irrelevant.
  const { fontFamily = "system-ui, sans-serif", fontFamilyMono = "ui-monospace, monospace" } =
    options
  const measurer = options.measurer ?? createTextMeasurer({ fontFamily, fontFamilyMono })
  return { links, images, fontSize, padding, measurer }
}

function unknownKind(text: string): DiagramError {
  const lines = text.split("\n")
  const index = lines.findIndex((line) => line.trim())
  if (index < 0) return new DiagramError("The diagram is empty.")
  const snippet = lines[index]!
  const message = `Line ${index + 1} names no kind of diagram.\n${snippet}`
  return new DiagramError(message, "unknown_kind", { line: index + 1, column: 1, snippet })
}
