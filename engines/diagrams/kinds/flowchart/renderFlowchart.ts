/*
 * Turns a parsed flowchart into what `drawGraph` needs: nodes with sizes and render functions,
 * clusters from subgraphs, and edges with signs and labels. Styles are merged here from common
 * declarations, classes and own ones. Text is measured before the layout, and each node keeps its
 * measured label for drawing once its box is known.
 */
import type { Box } from "../../graph/Graph.ts"
import { drawGraph, type DrawnNode } from "../../layered/drawGraph.ts"
import { edgeSign } from "../../layered/renderEdges.ts"
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { renderShape } from "../../shapes/renderShape.ts"
import { findShape } from "../../shapes/shapes.ts"
import { readShapeStyle } from "../../source/readShapeStyle.ts"
import { escapeXml } from "../../svg/escapeXml.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { hasIcon } from "../../svg/icons.ts"
import { sanitizeDiagramUrl } from "../../svg/sanitizeDiagramUrl.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import type { Flowchart } from "./Flowchart.ts"

const labelLimit = 220
const edgeLabelLimit = 180

export function renderFlowchart(chart: Flowchart, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  // An undefined size, as from a style without a font size, falls back to the default.
  const measure = (text: string, limit = labelLimit, size = fontSize * 0.875) =>
    measureLabel(text, { measurer, size, limit })

  /** That of all such things, then that of its classes, then its own. */
  const styleOf = (
    { classes, style }: { readonly classes: readonly string[]; readonly style: string },
    common = ""
  ) => {
    // The order matters, as it runs from the general to the particular. Names without a definition
    // give undefined and are filtered out below.
    const declarations = [common, ...classes.map((name) => chart.classes.get(name)), style]
    return readShapeStyle(declarations.filter(Boolean).join(";"))
  }

  const nodes = [...chart.nodes.values()]
  return drawGraph(
    {
      kind: "flowchart",
      ...chart,
      nodes: nodes.map((node): DrawnNode => {
        const { id, subgraph, lane = 0 } = node
        // Drops everything up to the last colon and a `fa-` behind it, so `fa:fa-user` becomes
        // `user`.
        const icon = node.icon?.replace(/^.*:(?:fa-)?/, "") ?? ""
        const shape = findShape(node.shape)
        const style = styleOf(node, chart.classes.get("default"))
        // A known icon is written in front of the text, so it is measured as part of the label; an
        // unknown one is left out.
        const text = hasIcon(icon) ? `fa:fa-${icon} ${node.label}` : node.label
        const label = measure(text, labelLimit, style.fontSize)
        const render = (box: Box) => {
          // Pictures and links are drawn only when the options allow them.
          const picture = options.images && node.image ? renderImage(node.image, box) : ""
          const drawn = picture + renderShape(shape, box, [label], style, id)
          if (!options.links || !node.link) return drawn
          // The link wraps picture and shape together, so both can be clicked.
          return `<a href="${escapeXml(sanitizeDiagramUrl(node.link))}">${drawn}</a>`
        }
        return {
          id,
          cluster: subgraph,
          lane,
          size: shape.fit(label),
          shape,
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
      edges: chart.edges.map((edge) => {
        const style = styleOf(edge, chart.edgeStyle)
        // Edge text is a little smaller than node text, unless the style names a size.
        const size = style.fontSize ?? fontSize * 0.8125
        return {
          ...edge,
          start: edgeSign(edge.startMarker),
          end: edgeSign(edge.endMarker),
          label: edge.label ? measure(edge.label, edgeLabelLimit, size) : undefined,
          style
        }
      }),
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
  // The picture is centred over the node and ends at its top edge: with y 100 and height 40 it
  // reaches from 32 to 80.
  const place = `x="${n(x - imageSize / 2)}" y="${n(y - height / 2 - imageSize)}"`
  const href = escapeXml(sanitizeDiagramUrl(address))
  return `<image ${place} width="${imageSize}" height="${imageSize}" href="${href}"/>`
}
