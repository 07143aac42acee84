import {
  decodeXml,
  type EditableElement,
  parseXmlForEditing,
  partBytesAt,
  type PartPath,
  RELATIONSHIP_TYPES,
  resolveSingleRel
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import { isRunElement } from "../writing/locate.ts"

/** What a speaker reads beside the slide, a line for each paragraph. */
export function slideNotes({ packageGraph }: PptxSourceModel, slidePartPath: PartPath): string {
  const { relationships } = packageGraph
  const partPath = resolveSingleRel(relationships, slidePartPath, RELATIONSHIP_TYPES.notesSlide)
  const bytes = partPath === undefined ? undefined : partBytesAt(packageGraph, partPath)
  if (!bytes) return ""
  const { root } = parseXmlForEditing(decodeXml(bytes))
  const body = root.find("cSld", "spTree")?.childrenNamed("sp").find(isNotesBody)
  const paragraphs = body?.child("txBody")?.childrenNamed("p") ?? []
  return paragraphs.map(textOf).join("\n")
}

const isNotesBody = (shape: EditableElement): boolean =>
  shape.find("nvSpPr", "nvPr", "ph")?.get("type") === "body"

const textOf = (paragraph: EditableElement): string =>
  paragraph.elements
    .filter(isRunElement)
    .map((run) => (run.local === "br" ? "\v" : (run.child("t")?.text ?? "")))
    .join("")
