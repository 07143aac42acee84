/*
 * Reads the source of a pie line by line into slices, a heading and two display settings. The
 * first line may carry "showData" and a title, and later lines can add either or replace the
 * title. Slices keep the order of the source, and a line of any other shape ends the parse with an
 * error at that line.
 */
import { readSettings } from "../../source/DiagramConfig.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { readValue } from "../../source/readValue.ts"
import { errorAt, readSourceLines } from "../../source/SourceLines.ts"

export interface PieSlice {
  readonly label: string
  readonly value: number
}

export interface PieDiagram extends DiagramTexts {
  readonly slices: readonly PieSlice[]
  /** Whether the legend tells the values. */
  readonly showsData: boolean
  /** Where a slice's share stands: 0 at the centre, 1 at the rim. */
  readonly textPosition: number
}

const header = /^pie(?:\s+(showData)\b)?(?:\s+title\s+(.*))?$/
const slice = /^(?:"([^"]*)"|'([^']*)')\s*:\s*(.+)$/

export function parsePie(source: PreparedSource): PieDiagram {
  const { rest, texts } = readTexts(source)
  const [first, ...lines] = readSourceLines(rest)
  const start = header.exec(first!.text)
  if (!start) throw errorAt(first!, 'After "pie" only "showData" and a title can stand.')
  let heading = start[2] ?? source.title
  let showsData = Boolean(start[1])
  const slices: PieSlice[] = []
  for (const line of lines) {
    const found = slice.exec(line.text)
    if (found) {
      const value = readValue(found[3]!, line)
      if (value < 0) throw errorAt(line, "A slice cannot be smaller than nothing.")
      // One of the two quote groups is set, and `??` keeps a label that is empty.
      slices.push({ label: found[1] ?? found[2]!, value })
    } else if (/^title\s/.test(line.text)) {
      heading = line.text.slice(5).trim()
    } else if (line.text === "showData") {
      showsData = true
    } else {
      throw errorAt(line, 'A slice is written as "name" : value.')
    }
  }
  // A pie without slices passes, but one whose slices are all 0 would leave no slice to draw.
  if (slices.length > 0 && slices.every(({ value }) => value === 0)) {
    throw errorAt(first!, "One of the slices needs a value above 0.")
  }
  const { textPosition } = readSettings(source.config, "pie")
  // NaN fails both comparisons too, so 1.2, NaN and a missing setting all end as 0.75.
  const isShare = typeof textPosition === "number" && textPosition >= 0 && textPosition <= 1
  return {
    ...texts(heading),
    slices,
    showsData,
    textPosition: isShare ? textPosition : 0.75
  }
}
