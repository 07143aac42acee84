import { drawGraph, type DrawnNode } from "../../layered/drawGraph.ts"
import type { Box } from "../../layered/Graph.ts"
import { edgeSign } from "../../layered/renderEdges.ts"
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { renderShape } from "../../shapes/renderShape.ts"
import { findShape } from "../../shapes/shapes.ts"
import { escapeXml } from "../../svg/escapeXml.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { hasIcon } from "../../svg/icons.ts"
import { readShapeStyle } from "../../svg/readShapeStyle.ts"
import { sanitizeDiagramUrl } from "../../svg/sanitizeDiagramUrl.ts"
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
        const render = (box: Box) => {
          const picture = options.images && node.image ? renderImage(node.image, box) : ""
          const drawn = picture + renderShape(shape, box, label, style, id)
          if (!options.links || !node.link) return drawn
          return `<a href="${escapeXml(sanitizeDiagramUrl(node.link))}">${drawn}</a>`
        }
        return {
          id,
          cluster: subgraph,
          lane,
          size: shape.fit(label),
          render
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

const imageSize = 48

/** Above its node. */
function renderImage(address: string, { x, y, height }: Box): string {
  const place = `x="${n(x - imageSize / 2)}" y="${n(y - height / 2 - imageSize)}"`
  const href = escapeXml(sanitizeDiagramUrl(address))
  return `<image ${place} width="${imageSize}" height="${imageSize}" href="${href}"/>`
}
