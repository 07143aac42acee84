/*
 * Measures and draws a box of stacked sections. fitSections gives the size that the texts need,
 * and renderSections later fills a box with the same sections. Both take the height of a section
 * from heightOf, so the dividing lines and the lower border fit together only while they share it.
 */
import type { Box, Size } from "../graph/Graph.ts"
import type { ShapeStyle } from "../source/readShapeStyle.ts"
import { escapeXml } from "../svg/escapeXml.ts"
import { formatNumber as n } from "../svg/formatNumber.ts"
import { renderLabel, renderLeftAlignedLabel } from "../svg/renderLabel.ts"
import type { MeasuredLabel } from "../text/Label.ts"

/** Texts below each other, parted from the next section by a line. */
export interface Section {
  readonly labels: readonly MeasuredLabel[]
  readonly isCentred: boolean
}

const sideRoom = 12
const sectionRoom = 6
const emptySection = 8

/**
 * Two labels of height 20 give 52, with 6 above and 6 below them; a section without labels still
 * takes 8.
 */
const heightOf = ({ labels }: Section): number =>
  labels.length === 0
    ? emptySection
    : labels.reduce((sum, { height }) => sum + height, 2 * sectionRoom)

/** A box such as those of classes and requirements. */
export function fitSections(sections: readonly Section[]): Size {
  // The texts count as at least 60 wide, so even a box without labels is 84 wide.
  const widths = sections.flatMap(({ labels }) => labels.map(({ width }) => width))
  return {
    width: widths.reduce((most, width) => Math.max(most, width), 60) + 2 * sideRoom,
    height: sections.reduce((sum, section) => sum + heightOf(section), 0)
  }
}

export function renderSections(
  sections: readonly Section[],
  { x, y, width, height }: Box,
  style: ShapeStyle,
  id: string
): string {
  // A box is placed by its middle.
  const [left, top] = [x - width / 2, y - height / 2]
  const fill = style.color ? ` fill="${style.color}"` : ""
  const look = `${fill}${style.text}`
  let drawn =
    `<rect x="${n(left)}" y="${n(top)}" width="${n(width)}" height="${n(height)}" rx="3"` +
    ` fill="var(--_n)" stroke="var(--_l)"${style.shape}/>`
  let at = top
  for (const [index, section] of sections.entries()) {
    if (index > 0) drawn += `<path d="M${n(left)} ${n(at)}h${n(width)}" stroke="var(--_b)"/>`
    let textTop = at + sectionRoom
    for (const label of section.labels) {
      drawn += section.isCentred
        ? renderLabel(label, x, textTop + label.height / 2, look)
        : renderLeftAlignedLabel(label, left + sideRoom, textTop, look)
      textTop += label.height
    }
    // Not taken from textTop, which lacks the room below the texts and the height of an empty
    // section.
    at += heightOf(section)
  }
  return `<g class="tavrin-node" data-id="${escapeXml(id)}">${drawn}</g>`
}
