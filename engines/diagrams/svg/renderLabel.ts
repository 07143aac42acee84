import type { MeasuredLabel, TextLine } from "../text/Label.ts"
import { writeTextStyle } from "../text/TextStyle.ts"
import { escapeXml } from "./escapeXml.ts"
import { formatNumber } from "./formatNumber.ts"
import { renderIcon } from "./icons.ts"

/** From the middle of a line to the foot of its letters, in parts of the font size. */
const baseline = 0.35

/** A label around its centre, every line centred. `attributes` begins with a blank. */
export function renderLabel(
  label: MeasuredLabel,
  centreX: number,
  centreY: number,
  attributes = ""
): string {
  const top = centreY - label.height / 2
  return label.lines
    .map((line, index) => renderCentredLine(label, index, centreX, top, attributes, line))
    .join("")
}

/** A label whose lines begin at the same x. */
export function renderLeftAlignedLabel(
  label: MeasuredLabel,
  left: number,
  top: number,
  attributes = ""
): string {
  return label.lines
    .map((line, index) =>
      line.some(({ icon }) => icon)
        ? renderCentredLine(label, index, left + label.widths[index]! / 2, top, attributes, line)
        : renderLine(label, line, left, lineCentre(label, index, top), "start", attributes)
    )
    .join("")
}

const lineCentre = ({ lineHeight }: MeasuredLabel, index: number, top: number): number =>
  top + (index + 0.5) * lineHeight

function renderCentredLine(
  label: MeasuredLabel,
  index: number,
  centreX: number,
  top: number,
  attributes: string,
  line: TextLine
): string {
  const y = lineCentre(label, index, top)
  const icons = line.filter(({ icon }) => icon)
  if (icons.length === 0) return renderLine(label, line, centreX, y, "middle", attributes)
  // Icons stand before the text, each in a square of 1.25 times the font's size.
  const { size } = label
  const left = centreX - label.widths[index]! / 2
  const drawn = icons.map(({ icon }, at) =>
    renderIcon(icon!, left + at * size * 1.25, y - size / 2, size)
  )
  const text = line.filter(({ text }) => text)
  const start = left + icons.length * size * 1.25
  return drawn.join("") + renderLine(label, text, start, y, "start", attributes)
}

function renderLine(
  label: MeasuredLabel,
  line: TextLine,
  x: number,
  centreY: number,
  anchor: "start" | "middle",
  attributes: string
): string {
  if (!line.some(({ text }) => text)) return ""
  const common = line.reduce((bits, { style }) => bits & style, -1)
  const runs = line.map(({ text, style }) => {
    const more = writeTextStyle(style & ~common)
    return more ? `<tspan${more}>${escapeXml(text)}</tspan>` : escapeXml(text)
  })
  const y = formatNumber(centreY + baseline * label.size)
  return (
    `<text x="${formatNumber(x)}" y="${y}" font-size="${formatNumber(label.size)}"` +
    ` text-anchor="${anchor}" xml:space="preserve"${writeTextStyle(common)}${attributes}>` +
    `${runs.join("")}</text>`
  )
}
