import { DiagramError } from "./DiagramError.ts"
import { kinds } from "./kinds/kinds.ts"
import type { DrawingOptions, RenderOptions, RenderResult } from "./RenderOptions.ts"
import { prepareDiagramSource } from "./source/prepareDiagramSource.ts"
import { createTextMeasurer } from "./text/TextMeasurer.ts"

/** Draws a source, whichever kind of diagram it begins. */
export function renderDiagram(source: string, options: RenderOptions = {}): RenderResult {
  const prepared = prepareDiagramSource(source)
  const start = prepared.text.trimStart()
  const kind = kinds.find(({ keyword }) => keyword.test(start))
  if (!kind) throw unknownKind(prepared.text)
  return kind.render(prepared, complete(options))
}

function complete(options: RenderOptions): DrawingOptions {
  const { links = true, images = true, fontSize = 16, padding = 8 } = options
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
