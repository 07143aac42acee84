/*
 * Turns a text on a slide into a title, subtitle or body of its layout, or into a free text box.
 * The placeholder link decides what a shape inherits, so setTextRole first gathers the old
 * position and a placeholder to use from the model, and only then edits the XML. There it writes
 * down position and outline, swaps the link and strips the runs of their own look.
 */
import { EditableElement, siblingName } from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import { findByPartPath } from "../reading/inherited/findByPartPath.ts"
import { placeholderOf } from "../reading/inherited/placeholders/placeholderFamily.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import type { Placeholder } from "../reading/shapes/ShapeNode.ts"
import { createElement } from "../writing/createElement.ts"
import { isRunElement } from "../writing/locate.ts"
import { shapePropertiesOf } from "../writing/shapeProperties.ts"
import { FILL_NAMES } from "../writing/writeFill.ts"
import { presetGeometryXml, writeGeometry } from "../writing/writeGeometry.ts"
import { writeTransform } from "../writing/writeTransform.ts"
import { changeDrawing } from "./changeDeck.ts"
import { editableTransform } from "./model/editableTransform.ts"
import { freePlaceholder } from "./placeholders.ts"

/** Which text of the layout one takes its look from; "none" for a text box of its own. */
export type TextRole = keyof typeof TYPES | "none"

/**
 * The placeholder types that count as each role, matched by isOfRole. The undefined entry is
 * matched as a value, so a placeholder without a type counts as body.
 */
const TYPES = {
  title: ["title", "ctrTitle"],
  subTitle: ["subTitle"],
  // One for any content has no type.
  body: ["body", "obj", undefined]
} as const

/** The shape stays where it is. What its texts said themselves of font, size and colour goes. */
export function setTextRole(
  source: PptxSourceModel,
  handle: SourceHandle,
  role: TextRole
): PptxSourceModel {
  // Read before the edit, while the old placeholder still counts. It is written into the shape
  // itself, or the shape would jump to wherever its new role puts it.
  const transform = editableTransform(source, handle)
  const slide = findByPartPath(source.slides, handle.partPath)
  // Looks through the slide's top level only, which is why a text inside a group ends in the error
  // below.
  const shape = slide?.shapes.find(({ nodeId }) => nodeId === handle.nodeId)
  if (!slide || shape?.kind !== "shape") {
    throw new Error("only a text that stands in no group can have a role")
  }
  const before = shape.placeholder
  // Nothing to do returns the very same source. A ctrTitle asked to become a title is such a case,
  // and so is a plain text box asked for "none".
  if (role === "none" ? !before : before && isOfRole(before, role)) return source
  // Placeholders of the other shapes on the slide; shapes that have none drop out through the
  // empty array.
  const others = slide.shapes.flatMap((one) => (one === shape ? [] : (placeholderOf(one) ?? [])))
  const placeholder =
    role === "none"
      ? null
      : freePlaceholder(source, slide, others, role, (one) => isOfRole(one, role))
  return changeDrawing(source, handle, (drawing) => {
    if (transform) writeTransform(drawing, transform)
    const properties = shapePropertiesOf(drawing)
    // A placeholder may leave its outline to the layout. One that names none gets a rectangle
    // here, so that it still has an outline once the link changes.
    if (!properties.child("prstGeom") && !properties.child("custGeom")) {
      writeGeometry(drawing, presetGeometryXml({ preset: "rect" }))
    }
    writePlaceholder(drawing, placeholder)
    for (const paragraph of drawing.child("txBody")?.childrenNamed("p") ?? []) clearLook(paragraph)
  })
}

const isOfRole = ({ type }: Placeholder, role: keyof typeof TYPES): boolean =>
  (TYPES[role] as readonly (string | undefined)[]).includes(type)

function writePlaceholder(drawing: EditableElement, placeholder: Placeholder | null): void {
  const named = drawing.child("nvSpPr")
  const general = named?.child("nvPr")
  const own = named?.child("cNvSpPr")
  if (!general || !own) throw new Error(`${drawing.name} has no properties`)
  general.child("ph")?.remove()
  own.set("txBox", placeholder ? undefined : "1")
  // The old lock goes in either case: a text box needs none, and a new placeholder gets a fresh
  // one below.
  own.child("spLocks")?.remove()
  if (!placeholder) return
  const { type, index, size } = placeholder
  const element = EditableElement.create(siblingName(general, "ph"))
  element.set("type", type)
  element.set("sz", size)
  // Compared with undefined because 0 is an index as well and must be written as "0".
  element.set("idx", index === undefined ? undefined : `${index}`)
  // The schema wants ph ahead of its siblings in nvPr, and spLocks likewise in cNvSpPr.
  general.insert(element, general.elements[0])
  // Whoever is in the layout can't be in a group.
  own.insert(createElement(own, `<a:spLocks noGrp="1"/>`), own.elements[0])
}

/**
 * Bold, italics, language and links are not in here, so they outlive a change of role.
 */
const LOOK: ReadonlySet<string> = new Set([...FILL_NAMES, "latin", "ea", "cs"])

function clearLook(paragraph: EditableElement): void {
  // The mark at a paragraph's end has properties of its own, endParaRPr, and is cleared along with
  // the runs.
  const ofRuns = paragraph.elements.filter(isRunElement).map((run) => run.child("rPr"))
  for (const properties of [...ofRuns, paragraph.child("endParaRPr")]) {
    properties?.set("sz", undefined)
    for (const element of properties?.elements ?? []) if (LOOK.has(element.local)) element.remove()
  }
}
