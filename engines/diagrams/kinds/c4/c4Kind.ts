/*
 * Recognises the C4 keywords and draws such a diagram as a layered graph. The parsed elements
 * become nodes with stacked labels, the boundaries become clusters and the relations become edges,
 * while `drawGraph` does the layout. Labels are measured up front because the node sizes depend on
 * them, and each node draws itself once its box is known. Nodes and clusters refer to their holder
 * by index, relations to their ends by id.
 */
import type { Box } from "../../graph/Graph.ts"
import { drawGraph, type DrawnNode } from "../../layered/drawGraph.ts"
import { edgeSign } from "../../layered/renderEdges.ts"
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { renderShape } from "../../shapes/renderShape.ts"
import { findShape } from "../../shapes/shapes.ts"
import { readShapeStyle } from "../../source/readShapeStyle.ts"
import type { MeasuredLabel } from "../../text/Label.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import { TextStyle } from "../../text/TextStyle.ts"
import type { DiagramKind } from "../kinds.ts"
import { parseC4, type C4Diagram, type C4Element } from "./parseC4.ts"

export const c4Kind: DiagramKind = {
  keyword: /^C4(?:Context|Container|Component|Dynamic|Deployment)(?![\w-])/,
  render: (source, options) => renderC4(parseC4(source), options)
}

const limit = 200
const shapes = { box: "rect", database: "cyl", queue: "h-cyl" }

function renderC4(diagram: C4Diagram, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  // The factor scales the diagram's font size: at 16, the default gives 13.
  const measure = (text: string, factor = 0.8125, style = 0) =>
    measureLabel(text, { measurer, size: fontSize * factor, limit, style })
  // Boundaries are included, so a relation may start or end at a whole boundary.
  const ids = new Set([...diagram.elements, ...diagram.boundaries].map(({ id }) => id))
  const arrow = edgeSign("arrow_point")
  return drawGraph(
    {
      kind: "c4",
      ...diagram,
      direction: "TB",
      nodes: diagram.elements.map((element): DrawnNode => {
        const { id, boundary, kind, form } = element
        const labels = describe(element, measure)
        // A style set in the source replaces the default look and is not added to it, so an
        // external element with its own colours has no dashes unless they are part of that style.
        const style = readShapeStyle(diagram.styles.get(id) ?? lookOf(element))
        // A person has a shape of its own, whatever its form.
        const shape = findShape(kind === "person" ? kind : shapes[form])
        // The box is as wide as its widest label but at least 110, and as high as its labels
        // together. Widths of 90 and 140 give 140, while 90 and 70 give 110.
        const size = shape.fit({
          width: labels.reduce((most, { width }) => Math.max(most, width), 110),
          height: labels.reduce((sum, { height }) => sum + height, 0)
        })
        const render = (box: Box) => renderShape(shape, box, labels, style, id)
        // The boundary is an index into `diagram.boundaries`, or -1. The clusters below are mapped
        // in that same order, so the index fits them as well.
        return { id, cluster: boundary, size, shape, render }
      }),
      clusters: diagram.boundaries.map(({ id, label, kind, boundary }) => ({
        id,
        title: measure(kind ? `<b>${label}</b> [${kind}]` : `<b>${label}</b>`),
        cluster: boundary
      })),
      edges: diagram.relations.flatMap(({ from, to, label, technology, isMutual }) => {
        // A relation that names an unknown id is left out without an error.
        if (!ids.has(from) || !ids.has(to)) return []
        // The technology goes in italics on a line of its own. If both parts are empty, the edge
        // gets no label at all.
        const text = technology ? `${label}<br/><i>${technology}</i>` : label
        return [
          {
            from,
            to,
            line: "normal" as const,
            end: arrow,
            start: isMutual ? arrow : undefined,
            label: text ? measure(text, 0.75) : undefined
          }
        ]
      }),
      nodeGap: 48,
      layerGap: 52,
      endGap: 28
    },
    options
  )
}

/**
 * Gives the labels from top to bottom: the name in bold, the type in brackets and, if there is
 * one, the description. The caller adds up their heights in this order.
 */
function describe(
  { kind, form, isExternal, label, technology, description }: C4Element,
  measure: (text: string, factor?: number, style?: number) => MeasuredLabel
): readonly MeasuredLabel[] {
  // An external container of form "database" with the technology "SQL" becomes "[External
  // Container Database: SQL]". The form "box" is not mentioned, and the technology keeps its own
  // capitals.
  const type = `${isExternal ? "external " : ""}${form === "box" ? kind : `${kind} ${form}`}`
  return [
    measure(label, 0.875, TextStyle.bold),
    measure(`[${capitalize(type)}${technology ? `: ${technology}` : ""}]`, 0.6875),
    ...(description ? [measure(description, 0.75)] : [])
  ]
}

const capitalize = (text: string): string =>
  text.replaceAll(/\b[a-z]/g, (letter) => letter.toUpperCase())

/** What others run stands back. */
const lookOf = ({ isExternal }: C4Element): string => (isExternal ? "stroke-dasharray:5 3" : "")
