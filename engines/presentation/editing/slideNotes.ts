/*
 * Reads and rewrites the text of a slide's notes page. Both ways lead from the slide over its
 * relationship to the page, and there to the body placeholder, and both make lines out of
 * paragraphs with the same helper. So the setter can compare new lines with what the reader gives,
 * and hands back the very same model when nothing differs. A slide without a page gets one first,
 * and the edit then works on the package that came with it.
 */
import {
  changePartXml,
  decodeXml,
  drawingName,
  EditableElement,
  parseXmlForEditing,
  partBytesAt,
  type PartPath,
  RELATIONSHIP_TYPES,
  resolveSingleRel,
  setChildText,
  siblingName,
  XmlError
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import { createElement } from "../writing/createElement.ts"
import { isRunElement, locateShapeTree } from "../writing/locate.ts"
import { nextDrawingShapeId, withPackage } from "./changeDeck.ts"
import { addNotesPage, notesBody } from "./notesPages.ts"
import { planParagraphs } from "./planParagraphs.ts"
import { createRun } from "./replaceParagraphs.ts"

/** What a speaker reads beside the slide, a line for each paragraph. Nothing of a page that can't be read. */
export function slideNotes({ packageGraph }: PptxSourceModel, slidePartPath: PartPath): string {
  const partPath = notesPartPath(packageGraph, slidePartPath)
  const bytes = partPath === undefined ? undefined : partBytesAt(packageGraph, partPath)
  if (!bytes) return ""
  try {
    const { root } = parseXmlForEditing(decodeXml(bytes))
    return notesParagraphs(findNotesBody(root)).map(textOf).join("\n")
  } catch (error) {
    // Only broken XML counts as an empty page. Other errors go on to the caller.
    if (error instanceof XmlError) return ""
    throw error
  }
}

/** Lines that stay keep all their formats. */
export function setSlideNotes(
  source: PptxSourceModel,
  slidePartPath: PartPath,
  text: string
): PptxSourceModel {
  if (!source.presentation.slidePartPaths.includes(slidePartPath)) {
    throw new Error(`'${slidePartPath}' is no slide of the presentation`)
  }
  // "\r\n" is one break and not two, and a vertical tab breaks as well: "a\r\nb\vc" gives a, b and
  // c.
  const lines = text.split(/\r\n?|[\n\v]/)
  // Empty text for a slide without a notes page ends here too, so no page is added just to hold
  // nothing.
  if (lines.join("\n") === slideNotes(source, slidePartPath)) return source
  const known = notesPartPath(source.packageGraph, slidePartPath)
  const { graph, partPath } =
    known === undefined
      ? addNotesPage(source, slidePartPath)
      : { graph: source.packageGraph, partPath: known }
  // Counted on the package that has the page already. It is used only if the body has to be made
  // anew.
  const freeId = Number(nextDrawingShapeId(graph, partPath))
  return withPackage(
    source,
    changePartXml(graph, partPath, (root) => writeNotes(root, lines, freeId))
  )
}

const notesPartPath = (
  { relationships }: PptxSourceModel["packageGraph"],
  slidePartPath: PartPath
): PartPath | undefined =>
  resolveSingleRel(relationships, slidePartPath, RELATIONSHIP_TYPES.notesSlide)

/**
 * Looks at direct children of the shape tree only, so a body inside a group is not found.
 */
const findNotesBody = (root: EditableElement): EditableElement | undefined =>
  root
    .find("cSld", "spTree")
    ?.childrenNamed("sp")
    .find((shape) => shape.find("nvSpPr", "nvPr", "ph")?.get("type") === "body")

const notesParagraphs = (body: EditableElement | undefined): readonly EditableElement[] =>
  body?.child("txBody")?.childrenNamed("p") ?? []

/**
 * A break inside a paragraph reads like the end of one, as "\n". A run without text adds nothing.
 */
const textOf = (paragraph: EditableElement): string =>
  paragraph.elements
    .filter(isRunElement)
    .map((run) => (run.local === "br" ? "\n" : (run.child("t")?.text ?? "")))
    .join("")

function writeNotes(root: EditableElement, lines: readonly string[], freeId: number): void {
  const tree = locateShapeTree(root)
  let body = findNotesBody(root)
  if (!body?.child("txBody")) {
    // Somebody has taken it off the page, or left nothing in it.
    body?.remove()
    body = createElement(tree, notesBody(freeId))
    // The extension list has to stay the last child of the tree.
    tree.insert(body, tree.child("extLst"))
  }
  const textBody = body.child("txBody")!
  // Read after the step above, so a fresh body gives its own paragraphs as templates.
  const paragraphs = notesParagraphs(body)
  // An entry without text stands for an old paragraph, which is used again as the same element.
  const written = planParagraphs(paragraphs.map(textOf), lines).map(({ source, text }) =>
    text === undefined ? paragraphs[source]! : createParagraph(textBody, paragraphs[source], text)
  )
  // All of them leave first, then kept and new ones go in together, so their order is that of the
  // lines.
  for (const paragraph of paragraphs) paragraph.remove()
  for (const paragraph of written) textBody.insert(paragraph)
}

/** Looks like the other one, but leads nowhere. */
function createParagraph(
  textBody: EditableElement,
  template: EditableElement | undefined,
  text: string
): EditableElement {
  const paragraph = EditableElement.create(drawingName(textBody, "p"))
  const properties = template?.child("pPr")
  const end = template?.child("endParaRPr")
  if (properties) paragraph.insert(properties.clone())
  // An empty line gets no run. Its look lives on in the end properties alone.
  if (text !== "") {
    const look = template?.elements.find(isRunElement)?.child("rPr") ?? end
    const run = createRun(siblingName(paragraph, "r"), look)
    for (const link of ["hlinkClick", "hlinkMouseOver"]) run.child("rPr")?.child(link)?.remove()
    setChildText(run, "t", text)
    paragraph.insert(run)
  }
  // The schema wants the end properties behind all runs.
  if (end) paragraph.insert(end.clone())
  return paragraph
}
