/*
 * Turns a parsed state diagram into nodes, clusters, edges and notes for the shared graph drawing.
 * Sizes are worked out here up front, while each node carries a `render` function that is called
 * with its box once that is known. Plain states become a rounded shape or a box with sections, and
 * the other kinds become small marks whose size and look are set by `fitMark` and `renderMark`,
 * which have to agree.
 */
import { isUpright, type Box, type Size } from "../../graph/Graph.ts"
import { drawGraph, type DrawnNode } from "../../layered/drawGraph.ts"
import { edgeSign } from "../../layered/renderEdges.ts"
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { renderShape } from "../../shapes/renderShape.ts"
import { fitSections, renderSections } from "../../shapes/SectionBox.ts"
import { findShape } from "../../shapes/shapes.ts"
import type { ShapeStyle } from "../../source/readShapeStyle.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderLabel } from "../../svg/renderLabel.ts"
import type { MeasuredLabel } from "../../text/Label.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import type { State, StateDiagram } from "./parseState.ts"

const limit = 220

export function renderStateDiagram(diagram: StateDiagram, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  const measure = (text: string, size = fontSize * 0.8125) =>
    measureLabel(text, { measurer, size, limit })
  const stands = isUpright(diagram.direction)
  const arrow = edgeSign("arrow_point")
  // Nodes and clusters name their parent by its index in `composites`, so that list has to be
  // passed on whole and in order.
  return drawGraph(
    {
      kind: "state",
      ...diagram,
      nodes: [...diagram.states.values()].map((state): DrawnNode => {
        const style = diagram.styles.styleOf(state.id)
        const { id, parent } = state
        if (state.kind !== "state") {
          // The id of a history mark starts with its sign: "[H*]start-1" gives "H*". The other
          // marks have an empty label.
          const label = measure(state.kind === "history" ? id.slice(1, id.indexOf("]")) : "")
          const render = (box: Box) => renderMark(state, box, label, style)
          const shape = state.kind === "choice" ? findShape("diam") : undefined
          return { id, cluster: parent, size: fitMark(state, stands), shape, render }
        }
        // Without descriptions the id is the title. With "Idle" and "waits", "Idle" is the title
        // and "waits" goes into a second section.
        const [first = id, ...more] = state.descriptions
        const title = measure(first, style.fontSize ?? fontSize * 0.875)
        if (more.length > 0) {
          const sections = [
            { labels: [title], isCentred: true },
            { labels: more.map((text) => measure(text)), isCentred: true }
          ]
          const render = (box: Box) => renderSections(sections, box, style, id)
          return { id, cluster: parent, size: fitSections(sections), render }
        }
        const shape = findShape("rounded")
        const render = (box: Box) => renderShape(shape, box, [title], style, id)
        return { id, cluster: parent, size: shape.fit(title), shape, render }
      }),
      clusters: diagram.composites.map(({ id, title, parent, direction, isRegion }) => ({
        id,
        title: measure(title),
        cluster: parent,
        direction,
        style: diagram.styles.styleOfGroup(id),
        render: isRegion ? renderRegion : undefined
      })),
      edges: diagram.transitions.map(({ from, to, label }) => ({
        from,
        to,
        line: "normal",
        end: arrow,
        label: label ? measure(label) : undefined
      })),
      notes: diagram.notes.map(({ text, ...note }) => ({ ...note, label: measure(text) }))
    },
    options
  )
}

function fitMark({ kind }: State, stands: boolean): Size {
  switch (kind) {
    case "fork":
    case "join":
      // The bar lies across the flow, so its long side changes with the direction.
      return stands ? { width: 80, height: 6 } : { width: 6, height: 80 }
    case "start":
    case "end":
      return { width: 18, height: 18 }
    default:
      return { width: 28, height: 28 }
  }
}

function renderMark(
  { id, kind }: State,
  box: Box,
  label: MeasuredLabel,
  style: ShapeStyle
): string {
  // `x` and `y` are the middle of the box: circles use them as they are, while the bar has to step
  // back by half its size.
  const { x, y, width, height } = box
  const circle = (radius: number, look: string) =>
    `<circle cx="${n(x)}" cy="${n(y)}" r="${radius}" ${look}/>`
  switch (kind) {
    case "start":
      return circle(8, `fill="var(--_l)"${style.shape}`)
    case "end":
      // An end is a ring with a dot in it, and the state's own style goes on the dot alone.
      return (
        circle(8, 'fill="none" stroke="var(--_l)" stroke-width="1.5"') +
        circle(4.5, `fill="var(--_l)"${style.shape}`)
      )
    case "history":
      return circle(13, 'fill="var(--_n)" stroke="var(--_l)"') + renderLabel(label, x, y)
    case "choice":
      return renderShape(findShape("diam"), box, [label], style, id)
    // Fork and join end up here; plain states are drawn elsewhere and do not reach this function.
    default: {
      const corner = `x="${n(x - width / 2)}" y="${n(y - height / 2)}"`
      const size = `width="${n(width)}" height="${n(height)}"`
      return `<rect ${corner} ${size} rx="2" fill="var(--_l)"${style.shape}/>`
    }
  }
}

function renderRegion({ x, y, width, height }: Box): string {
  // The frame stands 6 inside the box on each side, so a box of 100 by 60 gets one of 88 by 48.
  const corner = `x="${n(x - width / 2 + 6)}" y="${n(y - height / 2 + 6)}"`
  const size = `width="${n(width - 12)}" height="${n(height - 12)}"`
  return `<rect ${corner} ${size} rx="4" fill="none" stroke="var(--_b)" stroke-dasharray="4 4"/>`
}
