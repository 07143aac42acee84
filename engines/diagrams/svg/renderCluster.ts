/*
 * Draws the frame of a cluster, its title band and the title as one SVG group. The box is given by
 * its centre, and the direction decides which side the band takes, which in turn places the title.
 */
import type { Box, Direction } from "../graph/Graph.ts"
import type { ShapeStyle } from "../source/readShapeStyle.ts"
import type { MeasuredLabel } from "../text/Label.ts"
import { escapeXml } from "./escapeXml.ts"
import { formatNumber as n } from "./formatNumber.ts"
import { renderLabel } from "./renderLabel.ts"

export interface ClusterBox extends Box {
  /** The depth of its band. */
  readonly padTop: number
}

/** A box around nodes, with a band for its title: across the top, or down the left side. */
export function renderCluster(
  { x, y, width, height, padTop }: ClusterBox,
  label: MeasuredLabel,
  style: ShapeStyle,
  lane: number,
  id: string,
  direction: Direction
): string {
  const isSideways = direction === "LR" || direction === "RL"
  const [left, top] = [x - width / 2, y - height / 2]
  // With a padTop of 30 and a height of 200, a sideways band is 30 wide and 200 high.
  const [bandWidth, bandHeight] = isSideways ? [padTop, height] : [width, padTop]
  const corner = `x="${n(left)}" y="${n(top)}"`
  const outline = `<rect ${corner} width="${n(width)}" height="${n(height)}" fill="none" stroke="var(--_b)"/>`
  // The source's style reaches the band alone; the outline keeps the theme's colours.
  const band =
    `<rect ${corner} width="${n(bandWidth)}" height="${n(bandHeight)}" fill="var(--_a)"` +
    ` stroke="var(--_b)"${style.shape}/>`
  const [labelX, labelY] = [left + bandWidth / 2, top + bandHeight / 2]
  const attributes = ` class="tavrin-cluster-label" fill="${style.color ?? "var(--_m)"}"${style.text}`
  const text = renderLabel(label, labelX, labelY, attributes)
  // Turned about its own centre, the title stays in the middle of the band and reads upwards.
  const turned = isSideways
    ? `<g transform="rotate(-90 ${n(labelX)} ${n(labelY)})">${text}</g>`
    : text
  // Without text the turned group would be an empty element, so it is left out.
  return (
    `<g class="tavrin-cluster tavrin-lane${lane}" data-id="${escapeXml(id)}">` +
    `${outline}${band}${text && turned}</g>`
  )
}
