import type { GraphEdge, GraphNode } from "../../layered/Graph.ts"
import { layoutGraph } from "../../layered/layoutGraph.ts"
import { edgeSign, renderEdges, type EdgeDrawing } from "../../layered/renderEdges.ts"
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { findShape } from "../../shapes/shapes.ts"
import { renderShape } from "../../shapes/renderShape.ts"
import { buildSvgDocument } from "../../svg/buildSvgDocument.ts"
import { hasIcon } from "../../svg/icons.ts"
import { readShapeStyle } from "../../svg/readShapeStyle.ts"
import { renderCluster } from "../../svg/renderCluster.ts"
import { renderHeading } from "../../svg/renderHeading.ts"
import type { MeasuredLabel } from "../../text/Label.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import type { Flowchart } from "./Flowchart.ts"

const labelLimit = 220
const edgeLabelLimit = 180
const headPadding = 6

export function renderFlowchart(chart: Flowchart, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  const size = fontSize * 0.875
  const nodes = [...chart.nodes.values()]
  const indices = new Map(nodes.map(({ id }, index) => [id, index]))
  for (const [index, { id }] of chart.subgraphs.entries()) indices.set(id, nodes.length + index)

  /** Those of its classes, then its own; "default" is the class of what has none. */
  const styleOf = ({
    classes,
    style
  }: {
    readonly classes: readonly string[]
    readonly style: string
  }) =>
    readShapeStyle(
      [
        ...(classes.length > 0 ? classes : ["default"]).map((name) => chart.classes.get(name)),
        style
      ]
        .filter(Boolean)
        .join(";")
    )

  const labels = nodes.map(({ label, icon }) => {
    const name = icon?.replace(/^.*:(?:fa-)?/, "") ?? ""
    const text = hasIcon(name) ? `fa:fa-${name} ${label}` : label
    return measureLabel(text, { measurer, size, limit: labelLimit })
  })
  const shapes = nodes.map(({ shape }) => findShape(shape))
  const titles = chart.subgraphs.map(({ title }) =>
    measureLabel(title, { measurer, size, limit: 2 * labelLimit })
  )
  const edgeLabels = chart.edges.map(({ label }): MeasuredLabel | undefined =>
    label ? measureLabel(label, { measurer, size: size * 0.93, limit: edgeLabelLimit }) : undefined
  )
  const heads = titles.map(({ height }) => (height > 0 ? height + headPadding : 0))
  const layout = layoutGraph({
    nodes: nodes.map(({ subgraph }, index): GraphNode => {
      return { cluster: subgraph, ...shapes[index]!.fit(labels[index]!) }
    }),
    clusters: chart.subgraphs.map(({ parent, direction }, index) => ({
      cluster: parent,
      direction,
      head: heads[index]!,
      headLength: titles[index]!.width
    })),
    edges: chart.edges.map(({ from, to, length }, index): GraphEdge => {
      const label = edgeLabels[index]
      return {
        from: indices.get(from)!,
        to: indices.get(to)!,
        length,
        label: label && { width: label.width + 12, height: label.height }
      }
    }),
    direction: chart.direction,
    nodeGap: 40,
    layerGap: 44
  })

  const drawings = chart.edges.map((edge, index): EdgeDrawing => ({
    line: edge.line,
    start: edgeSign(edge.startMarker),
    end: edgeSign(edge.endMarker),
    label: edgeLabels[index],
    style: styleOf(edge)
  }))
  const edges = renderEdges(layout.edges, drawings)
  const clusters = layout.clusters.map((box, index) => {
    const { id } = chart.subgraphs[index]!
    const style = styleOf(chart.subgraphs[index]!)
    return renderCluster(
      { ...box, padTop: heads[index]! },
      titles[index]!,
      style,
      index,
      id,
      box.direction
    )
  })
  const drawnNodes = layout.nodes.map((box, index) =>
    renderShape(shapes[index]!, box, labels[index]!, styleOf(nodes[index]!), nodes[index]!.id)
  )
  const content = edges.lines + clusters.join("") + drawnNodes.join("") + edges.labels
  const { title, description, heading } = chart
  const framed = renderHeading(content, layout, heading, options)
  const svg = buildSvgDocument({ kind: "flowchart", ...framed, title, description })
  const links = nodes.flatMap(({ link }) => link ?? [])
  return { svg, width: framed.width, height: framed.height, links }
}
