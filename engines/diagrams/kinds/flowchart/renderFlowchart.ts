import { drawGraph, type DrawnNode } from "../../layered/drawGraph.ts"
import { edgeSign } from "../../layered/renderEdges.ts"
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { renderShape } from "../../shapes/renderShape.ts"
import { findShape } from "../../shapes/shapes.ts"
import { hasIcon } from "../../svg/icons.ts"
import { readShapeStyle } from "../../svg/readShapeStyle.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import type { Flowchart } from "./Flowchart.ts"

const labelLimit = 220
const edgeLabelLimit = 180

export function renderFlowchart(chart: Flowchart, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  const measure = (text: string, limit = labelLimit, size = fontSize * 0.875) =>
    measureLabel(text, { measurer, size, limit })

  /** That of its classes, then its own; "default" is the class of what has none. */
  const styleOf = (item: { readonly classes: readonly string[]; readonly style: string }) => {
    const names = item.classes.length > 0 ? item.classes : ["default"]
    const declarations = [...names.map((name) => chart.classes.get(name)), item.style]
    return readShapeStyle(declarations.filter(Boolean).join(";"))
  }

  const nodes = [...chart.nodes.values()]
  return drawGraph(
    {
      kind: "flowchart",
      ...chart,
      nodes: nodes.map((node): DrawnNode => {
        const { id, subgraph, lane = 0 } = node
        const icon = node.icon?.replace(/^.*:(?:fa-)?/, "") ?? ""
        const label = measure(hasIcon(icon) ? `fa:fa-${icon} ${node.label}` : node.label)
        const shape = findShape(node.shape)
        const style = styleOf(node)
        return {
          id,
          cluster: subgraph,
          lane,
          size: shape.fit(label),
          render: (box) => renderShape(shape, box, label, style, id)
        }
      }),
      clusters: chart.subgraphs.map((subgraph) => ({
        id: subgraph.id,
        title: measure(subgraph.title, 2 * labelLimit),
        cluster: subgraph.parent,
        direction: subgraph.direction,
        style: styleOf(subgraph)
      })),
      edges: chart.edges.map((edge) => ({
        ...edge,
        start: edgeSign(edge.startMarker),
        end: edgeSign(edge.endMarker),
        label: edge.label ? measure(edge.label, edgeLabelLimit, fontSize * 0.8125) : undefined,
        style: styleOf(edge)
      })),
      lanes: chart.lanes?.map((lane) => ({
        id: lane.id,
        title: measure(lane.title, 2 * labelLimit),
        style: styleOf(lane)
      })),
      links: nodes.flatMap(({ link }) => link ?? [])
    },
    options
  )
}
