/*
 * Reads the bit fields of a packet and draws them in rows of a fixed number of bits. Parsing
 * demands that the fields follow one another from bit 0 without gap or overlap, and the drawing
 * builds on this: fields are cut at the row ends, each row takes the height of its tallest label,
 * and no row between the first and the last stays empty.
 */
import { limits } from "../../limits.ts"
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { readSettings } from "../../source/DiagramConfig.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { errorAt, readSourceLines } from "../../source/SourceLines.ts"
import { finishDrawing } from "../../svg/finishDrawing.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderLabel } from "../../svg/renderLabel.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import type { DiagramKind } from "../kinds.ts"

interface PacketField {
  readonly start: number
  /** The last bit. */
  readonly end: number
  readonly label: string
}

interface Packet extends DiagramTexts {
  readonly fields: readonly PacketField[]
  readonly bitsPerRow: number
}

export const packetKind: DiagramKind = {
  keyword: /^packet(?:-beta)?(?![\w-])/,
  render: (source, options) => renderPacket(parsePacket(source), options)
}

const bitWidth = 24
const rowGap = 22
/**
 * Three forms are read: +8 for a length, 0-15 for a range and 5 for a single bit.
 */
const fieldPattern = /^(?:\+(\d+)|(\d+)(?:\s*-\s*(\d+))?)\s*:\s*"([^"]*)"$/

function parsePacket(source: PreparedSource): Packet {
  const { rest, texts } = readTexts(source)
  const settings = readSettings(source.config, "packet")
  const wanted = Number(settings["bitsPerRow"])
  // A missing setting becomes NaN, which fails both comparisons and so gives 32.
  const bitsPerRow = wanted >= 1 && wanted <= 128 ? Math.floor(wanted) : 32
  const mostBits = bitsPerRow * limits.packetRows
  let heading = source.title
  const fields: PacketField[] = []
  // The keyword is cut out instead of its line being dropped, so what follows it on that line is
  // still read.
  for (const line of readSourceLines(rest.replace(/packet(?:-beta)?/, "")).values()) {
    const [, name] = /^title\s+(.*)$/.exec(line.text) ?? []
    if (name) {
      heading = name
      continue
    }
    const [, length, from, to, label] = fieldPattern.exec(line.text) ?? []
    if (label === undefined) throw errorAt(line, 'A field is written as 0-15: "name".')
    // The first field has none before it, so -1 + 1 starts it at bit 0.
    const next = (fields.at(-1)?.end ?? -1) + 1
    const start = length === undefined ? Number(from) : next
    // Both ends are included: after 0-15, a field of +8 covers 16 to 23. A length of 0 ends before
    // it starts and is refused below.
    const end = length === undefined ? Number(to ?? from) : next + Number(length) - 1
    if (end < start) throw errorAt(line, "This field ends before it starts.")
    if (start !== next) throw errorAt(line, `This field has to start at bit ${next}.`)
    // Bits count from 0, so the last one allowed is mostBits - 1.
    if (end >= mostBits) throw errorAt(line, `A packet has ${mostBits} bits at most.`)
    fields.push({ start, end, label })
  }
  return { ...texts(heading), fields, bitsPerRow }
}

function renderPacket(packet: Packet, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  const { bitsPerRow } = packet
  const measure = (text: string, size: number, limit = Number.POSITIVE_INFINITY) =>
    measureLabel(text, { measurer, size, limit })
  const pieces = packet.fields.flatMap((field) => splitField(field, bitsPerRow))
  const labels = pieces.map(({ label, start, end }) =>
    measure(label, fontSize * 0.75, (end - start + 1) * bitWidth - 6)
  )
  const heights: number[] = []
  for (const [index, { start }] of pieces.entries()) {
    const row = Math.floor(start / bitsPerRow)
    heights[row] = Math.max(heights[row] ?? 32, labels[index]!.height + 12)
  }
  // The gap above each row holds its bit numbers. Two rows of 32 start at 22 and 76 and make a
  // height of 108.
  const tops: number[] = []
  let height = 0
  for (const size of heights) {
    tops.push(height + rowGap)
    height += rowGap + size
  }
  let body = ""
  for (const [index, { start, end }] of pieces.entries()) {
    const row = Math.floor(start / bitsPerRow)
    // The 1 is added after the remainder: with 32 bits per row, bit 31 ends at 32 * 24 = 768,
    // while (31 + 1) % 32 would put it at 0.
    const [x1, x2] = [(start % bitsPerRow) * bitWidth, ((end % bitsPerRow) + 1) * bitWidth]
    const y = tops[row]!
    const box = `x="${n(x1)}" y="${n(y)}" width="${n(x2 - x1)}" height="${n(heights[row]!)}"`
    body +=
      `<rect ${box} fill="var(--_n)" stroke="var(--_l)"/>` +
      renderLabel(labels[index]!, (x1 + x2) / 2, y + heights[row]! / 2)
    const bit = (value: number, x: number) =>
      renderLabel(measure(String(value), fontSize * 0.6875), x, y - 9, ' fill="var(--_m)"')
    // A single bit gets one number in the middle; a wider piece gets one near each end.
    body += start === end ? bit(start, (x1 + x2) / 2) : bit(start, x1 + 10) + bit(end, x2 - 10)
  }
  // A packet shorter than a row is only as wide as its bits: 16 of them give 384.
  const width = Math.min(bitsPerRow, (packet.fields.at(-1)?.end ?? 0) + 1) * bitWidth
  return finishDrawing({ kind: "packet", content: body, width, height }, packet, options)
}

/** A field that goes over the end of a row goes on in the next. */
function splitField(field: PacketField, bitsPerRow: number): readonly PacketField[] {
  const pieces: PacketField[] = []
  for (let start = field.start; start <= field.end;) {
    // The last bit of the row in which start lies. With 32 bits per row a field 28-35 becomes
    // 28-31 and 32-35, both with the same label.
    const rowEnd = Math.floor(start / bitsPerRow) * bitsPerRow + bitsPerRow - 1
    const end = Math.min(field.end, rowEnd)
    pieces.push({ ...field, start, end })
    start = end + 1
  }
  return pieces
}
