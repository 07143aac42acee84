/*
 * Builds new table cells modelled on existing ones, without their text. The neighbour gives its
 * borders, fill and text formatting; a cell inside a merge also takes over the merge attributes.
 * The results have no parent yet, so the caller must insert them.
 */
import { EditableElement, siblingName } from "../../../office-files/index.ts"
import { copyElement } from "../copyElement.ts"
import { isRunElement } from "../locate.ts"
import { FILL_NAMES } from "../writeFill.ts"

/** What a new cell has in common with its neighbour. Signs that cross one out are about its content. */
const LOOK: ReadonlySet<string> = new Set(["lnL", "lnR", "lnT", "lnB", ...FILL_NAMES])
const LINKS: ReadonlySet<string> = new Set(["hlinkClick", "hlinkMouseOver"])

/** Looks like its neighbour, and what is typed there does, too. */
export function emptyCell(neighbour: EditableElement): EditableElement {
  const cell = EditableElement.create(neighbour.name)
  const text = neighbour.child("txBody")
  const properties = neighbour.child("tcPr")
  // The text body goes in before `tcPr`, the order that the schema demands.
  cell.insert(
    text ? emptyTextBody(text) : writeTextBody(EditableElement.create(siblingName(cell, "txBody")))
  )
  if (properties) {
    cell.insert(copyElement(properties, properties.name, ({ local }) => LOOK.has(local)))
  }
  return cell
}

function emptyTextBody(text: EditableElement): EditableElement {
  const frame = new Set(["bodyPr", "lstStyle"])
  const body = copyElement(text, text.name, ({ local }) => frame.has(local))
  // Only the first paragraph serves as the template, however many the neighbour has.
  return writeTextBody(body, text.child("p"))
}

function writeTextBody(body: EditableElement, template?: EditableElement): EditableElement {
  if (!body.child("bodyPr")) {
    // `bodyPr` has to be the first child, ahead of a copied `lstStyle`.
    body.insert(EditableElement.create(siblingName(body, "bodyPr")), body.elements[0])
  }
  const paragraph = EditableElement.create(siblingName(body, "p"))
  const properties = template?.child("pPr")
  if (properties) paragraph.insert(properties.clone())
  // The last run's formatting wins over `endParaRPr`. With no run in the new paragraph, it is
  // stored under that name, and without links, so that new text does not inherit one.
  const look = template?.elements.findLast(isRunElement)?.child("rPr")
  const end = look ?? template?.child("endParaRPr")
  if (end) {
    const name = siblingName(paragraph, "endParaRPr")
    paragraph.insert(copyElement(end, name, ({ local }) => !LINKS.has(local)))
  }
  body.insert(paragraph)
  return body
}

/** One more place that a merged cell covers. */
export function continuationCell(covered: EditableElement): EditableElement {
  const cell = emptyCell(covered)
  for (const name of ["rowSpan", "gridSpan", "hMerge", "vMerge"]) cell.set(name, covered.get(name))
  return cell
}
