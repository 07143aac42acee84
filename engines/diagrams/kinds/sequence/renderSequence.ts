/*
 * Lays out a sequence diagram and wraps the painted result into a finished drawing. All labels are
 * measured first, since the widths of heads and of texts between the lines decide how far apart
 * the columns stand. The painter then gets these measures, and its bounds give the size of the
 * drawing. Lists made from participants share the column index, and `texts` runs parallel to the
 * events.
 */
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { finishDrawing } from "../../svg/finishDrawing.ts"
import type { MeasuredLabel } from "../../text/Label.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import { placeParticipants, type Distance } from "./placeParticipants.ts"
import { fitHead } from "./renderHead.ts"
import type { SequenceDiagram, SequenceEvent } from "./SequenceDiagram.ts"
import { SequencePainter } from "./SequencePainter.ts"

const textLimit = 280
const columnGap = 36

export function renderSequence(diagram: SequenceDiagram, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  // With a font size of 16, texts are measured at 13 and names, below, at 14.
  const measure = (text: string, size = fontSize * 0.8125) =>
    measureLabel(text, { measurer, size, limit: textLimit })
  const participants = [...diagram.participants.values()]
  const columns = new Map(participants.map(({ id }, index) => [id, index]))
  const names = participants.map(({ label }) => measure(label, fontSize * 0.875))
  const heads = participants.map((participant, index) => fitHead(participant, names[index]!))
  const texts = diagram.events.map((event) => ("text" in event ? measure(event.text) : undefined))
  const middles = placeParticipants(
    heads.map(({ width }) => width / 2),
    columnGap,
    diagram.events.flatMap((event, index) => findDistance(event, texts[index], columns))
  )
  const painter = new SequencePainter({
    diagram,
    participants,
    columns,
    names,
    heads,
    texts,
    middles,
    measure
  })
  const { body, left, top, right, bottom } = painter.paint()
  const size = { width: right - left, height: bottom - top }
  // Moves the painted area to the origin: with `left` at -20 and `top` at -10 the content shifts
  // by 20 and 10.
  const content = `<g transform="translate(${-left} ${-top})">${body}</g>`
  return finishDrawing({ kind: "sequence", content, ...size }, diagram, options)
}

/** What a text between two lines wants them to keep free. */
function findDistance(
  event: SequenceEvent,
  text: MeasuredLabel | undefined,
  columns: ReadonlyMap<string, number>
): readonly Distance[] {
  if (!text) return []
  if (event.type === "message") {
    const [from, to] = [columns.get(event.from)!, columns.get(event.to)!]
    // A message to oneself hangs over to the next line.
    if (from === to)
      return from + 1 < columns.size
        ? [{ left: from, right: from + 1, width: text.width + 64 }]
        : []
    // A distance has to run from left to right, as the steps between its columns are summed and
    // divided by their count. A text 100 wide asks for 132, or 156 when the message has a number.
    const [left, right] = from < to ? [from, to] : [to, from]
    return [{ left, right, width: text.width + (event.number === undefined ? 32 : 56) }]
  }
  if (event.type !== "note") return []
  const places = event.participants.map((id) => columns.get(id)!).toSorted((a, b) => a - b)
  const [first, last] = [places[0]!, places.at(-1)!]
  const width = text.width + 44
  // At the outer edge there is no neighbor to push away, so nothing is asked for.
  if (event.side === "left") return first > 0 ? [{ left: first - 1, right: first, width }] : []
  if (event.side === "right") {
    return last + 1 < columns.size ? [{ left: last, right: last + 1, width }] : []
  }
  // Over two lines the note may be wider than their distance, so a text 100 wide asks for only 80.
  if (first !== last) return [{ left: first, right: last, width: text.width - 20 }]
  // Over one line, half of the note hangs to each side: a text 100 wide asks both neighbors for
  // 144 / 2 + 16 = 88.
  const beside: Distance[] = []
  if (first > 0) beside.push({ left: first - 1, right: first, width: width / 2 + 16 })
  if (first + 1 < columns.size)
    beside.push({ left: first, right: first + 1, width: width / 2 + 16 })
  return beside
}
