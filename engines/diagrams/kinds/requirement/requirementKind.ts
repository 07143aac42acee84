/*
 * Draws a requirement diagram by turning it into a graph of boxes and lines and handing that to
 * drawGraph, which takes over the layout. The render function parses the source, the graph builder
 * pairs up the ends, and every text is measured once, at a size derived from the options. The same
 * measured sections give a box its size and later fill it, so the two cannot disagree.
 */
import { drawGraph } from "../../layered/drawGraph.ts"
import { edgeSign, type EdgeSign } from "../../layered/renderEdges.ts"
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { fitSections, renderSections } from "../../shapes/SectionBox.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import { TextStyle } from "../../text/TextStyle.ts"
import type { DiagramKind } from "../kinds.ts"
import { parseRequirementDiagram, type RequirementDiagram } from "./parseRequirementDiagram.ts"
import { requirementDiagramToGraph, type RequirementNode } from "./requirementDiagramToGraph.ts"

export const requirementKind: DiagramKind = {
  keyword: /^requirement(?:Diagram)?(?![\w-])/,
  render: (source, options) => renderRequirementDiagram(parseRequirementDiagram(source), options)
}

/**
 * The limit that measureLabel gets for each text here, in boxes and on lines alike.
 */
const limit = 260

/** A ring with a plus: what this end stands at holds the other. */
const containsSign: EdgeSign = {
  room: 14,
  // The centre lies 7 back from the line's end and the radius is 7, so the ring touches the end
  // and fills the 14 of room. With the end at (100, 50) and direction (1, 0), the centre is (93,
  // 50) and the ring spans 86 to 100.
  render: ({ x, y, directionX, directionY }) => {
    const [cx, cy] = [x - 7 * directionX, y - 7 * directionY]
    const plus = `M${n(cx - 7)} ${n(cy)}h14M${n(cx)} ${n(cy - 7)}v14`
    return (
      `<circle class="tavrin-marker" cx="${n(cx)}" cy="${n(cy)}" r="7" fill="var(--_g)"/>` +
      `<path class="tavrin-marker" d="${plus}"/>`
    )
  }
}

function renderRequirementDiagram(
  diagram: RequirementDiagram,
  options: DrawingOptions
): RenderResult {
  const { fontSize, measurer } = options
  const size = fontSize * 0.8125
  const measure = (text: string, style = 0) => measureLabel(text, { measurer, size, limit, style })
  const graph = requirementDiagramToGraph(diagram)
  const arrow = edgeSign("arrow_point")
  return drawGraph(
    {
      kind: "requirement",
      ...diagram,
      nodes: graph.nodes.map((node) => {
        // Empty values are dropped, and where none is left the slice cuts the second section, so
        // the box has no empty compartment.
        const [kind, fields] = describe(node)
        const head = [measure(`«${kind}»`), measure(node.id, TextStyle.bold)]
        const body = fields.filter(([, value]) => value)
        const sections = [
          { labels: head, isCentred: true },
          { labels: body.map(([name, value]) => measure(`${name}: ${value}`)), isCentred: false }
        ].slice(0, body.length > 0 ? 2 : 1)
        const style = diagram.styles.styleOf(node.id)
        return {
          id: node.id,
          size: fitSections(sections),
          cluster: -1,
          render: (box) => renderSections(sections, box, style, node.id)
        }
      }),
      edges: graph.edges.flatMap(({ start, end, type, contains }) =>
        start === undefined || end === undefined
          ? []
          : [
              {
                from: start,
                to: end,
                line: contains ? "normal" : "dotted",
                start: contains ? containsSign : undefined,
                end: contains ? undefined : arrow,
                label: measure(`«${type}»`)
              }
            ]
      ),
      layerGap: 56,
      endGap: 32
    },
    options
  )
}

function describe({
  requirement,
  element
}: RequirementNode): readonly [kind: string, fields: readonly (readonly [string, string])[]] {
  if (!requirement) {
    return [
      "element",
      [
        ["Type", element?.type ?? ""],
        ["Document", element?.docRef ?? ""]
      ]
    ]
  }
  const { kind, id, text, risk, verifyMethod } = requirement
  // The lookahead matches the empty place before each capital, so "functionalRequirement" becomes
  // "functional requirement".
  const spaced = kind.replaceAll(/(?=[A-Z])/g, " ").toLowerCase()
  return [
    spaced,
    [
      ["Id", id],
      ["Text", text],
      ["Risk", risk],
      ["Verification", verifyMethod]
    ]
  ]
}
