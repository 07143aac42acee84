/*
 * Turns a parsed class diagram into nodes, edges, clusters and notes for `drawGraph`. Texts are
 * measured first, since the size of a class depends on them, and each node keeps its measured
 * texts to draw them once its place is known. A note without a target becomes a node of its own,
 * while one with a target is handed over separately, to be placed beside its class.
 */
import { drawGraph, type DrawnEdge, type DrawnNode } from "../../layered/drawGraph.ts"
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { renderShape } from "../../shapes/renderShape.ts"
import { fitSections, renderSections, type Section } from "../../shapes/SectionBox.ts"
import { findShape } from "../../shapes/shapes.ts"
import { plainStyle } from "../../source/readShapeStyle.ts"
import type { MeasuredLabel } from "../../text/Label.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import { TextStyle } from "../../text/TextStyle.ts"
import type { ClassBox, ClassDiagram } from "./parseClassDiagram.ts"
import { relationSign } from "./relationSign.ts"

const limit = 360

export function renderClassDiagram(diagram: ClassDiagram, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  // A font size of 16 gives 13 for the texts measured here.
  const size = fontSize * 0.8125
  const measure = (text: string, style = 0) => measureLabel(text, { measurer, size, limit, style })
  const nodes = [...diagram.classes.values()].map((box): DrawnNode => {
    const sections = readSections(box, measure)
    const style = diagram.styles.styleOf(box.id)
    return {
      id: box.id,
      size: fitSections(sections),
      cluster: box.namespace,
      render: (place) => renderSections(sections, place, style, box.id)
    }
  })
  // These notes belong to no class, so they take part in the layout as nodes outside the
  // namespaces, with the cluster -1.
  const loose = diagram.notes.filter(({ target }) => !target)
  for (const [index, { text }] of loose.entries()) {
    const label = measure(text)
    const shape = findShape("notch-rect")
    const id = `note ${index}`
    const render: DrawnNode["render"] = (box) => renderShape(shape, box, [label], plainStyle, id)
    nodes.push({ id, size: shape.fit(label), cluster: -1, render })
  }
  const edges = diagram.relations.map((relation): DrawnEdge => {
    // Empty texts are passed on as undefined, so that no label is measured for them. The sign for
    // "none" is undefined too.
    const { from, to, label, start, end, isDotted, startText, endText } = relation
    return {
      from,
      to,
      line: isDotted ? "dotted" : "normal",
      label: label ? measure(label) : undefined,
      start: relationSign(start),
      end: relationSign(end),
      startText: startText ? measure(startText) : undefined,
      endText: endText ? measure(endText) : undefined
    }
  })
  // The diagram is spread before the other fields because it has `notes` of its own, which the
  // measured ones have to replace. The clusters keep the order of the namespaces, since each node
  // refers to its cluster by index.
  return drawGraph(
    {
      kind: "class",
      ...diagram,
      nodes,
      edges,
      clusters: diagram.namespaces.map((id) => ({ id, title: measure(id), cluster: -1 })),
      notes: diagram.notes.flatMap(({ target, text }) =>
        target ? [{ target, side: "right", label: measure(text) }] : []
      ),
      // Texts at their ends need room on the edges.
      layerGap: diagram.relations.some(({ startText, endText }) => startText || endText) ? 88 : 56,
      endGap: 28
    },
    options
  )
}

function readSections(
  box: ClassBox,
  measure: (text: string, style?: number) => MeasuredLabel
): readonly Section[] {
  // Annotations stand above the name, each on a line of its own and between guillemets.
  const annotations = box.annotations.map((text) => measure(`«${text}»`))
  const head = { labels: [...annotations, measure(box.label, TextStyle.bold)], isCentred: true }
  const list = (texts: readonly string[]) => ({
    labels: texts.map((text) => measure(text)),
    isCentred: false
  })
  // A class with members gets three sections even if one list is empty: two methods and no
  // attributes leave an empty section in the middle. Without members, only the head is drawn.
  const hasMembers = box.attributes.length + box.methods.length > 0
  return hasMembers ? [head, list(box.attributes), list(box.methods)] : [head]
}
