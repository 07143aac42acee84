import { escapeAttribute, type PartPath } from "../../office-files/index.ts"
import type { PptxSourceModel, Slide } from "../reading/deck/PptxSourceModel.ts"
import { findByPartPath } from "../reading/inherited/findByPartPath.ts"
import { ORPHANED_PLACEHOLDER_INDEX } from "../reading/inherited/placeholders/findPlaceholderMatch.ts"
import {
  effectiveIndex,
  placeholderOf
} from "../reading/inherited/placeholders/placeholderFamily.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import type { Placeholder } from "../reading/shapes/ShapeNode.ts"
import { insertDrawing } from "../writing/insertDrawing.ts"
import { changePart, nextDrawingShapeId } from "./changeDeck.ts"
import { findDrawingPart } from "./model/findShape.ts"
import type { NewShapeFrame } from "./newShapes.ts"
import { slideNumberFieldId } from "./slideNumberFieldId.ts"

export interface NewPlaceholder extends Placeholder {
  readonly id: string
  /** Begins its name, which ends with a number. */
  readonly label: string
  /** Its place is that of the layout's placeholder when there is none. */
  readonly frame?: NewShapeFrame | undefined
}

/** What holds no text itself. */
const PICTURES: ReadonlySet<string | undefined> = new Set([
  "pic",
  "chart",
  "tbl",
  "dgm",
  "media",
  "clipArt"
])

/** An empty one for that part, or one with the slide's number. */
export function placeholderXml(partPath: PartPath, placeholder: NewPlaceholder): string {
  const { id, label, type, index, orientation, size, frame } = placeholder
  const attributes = Object.entries({ type, orient: orientation, sz: size, idx: index })
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => ` ${name}="${escapeAttribute(`${value}`)}"`)
  const place = frame
    ? `<p:spPr><a:xfrm><a:off x="${frame.offsetX}" y="${frame.offsetY}"/><a:ext cx="${frame.width}" cy="${frame.height}"/></a:xfrm></p:spPr>`
    : "<p:spPr/>"
  // A file's own ids are in capitals.
  const fieldId = slideNumberFieldId(partPath, id).toUpperCase()
  const text =
    type === "sldNum" ? `<a:fld id="${fieldId}" type="slidenum"><a:t>‹#›</a:t></a:fld>` : ""
  return [
    `<p:sp><p:nvSpPr><p:cNvPr id="${id}" name="${escapeAttribute(label)} ${Number(id) - 1}"/>`,
    `<p:cNvSpPr><a:spLocks noGrp="1"/></p:cNvSpPr><p:nvPr><p:ph${attributes.join("")}/></p:nvPr></p:nvSpPr>`,
    place,
    PICTURES.has(type) ? "" : `<p:txBody><a:bodyPr/><a:lstStyle/><a:p>${text}</a:p></p:txBody>`,
    "</p:sp>"
  ].join("")
}

const LABELS: Readonly<Record<string, string>> = {
  title: "Title",
  ctrTitle: "Title",
  subTitle: "Subtitle",
  sldNum: "Slide Number Placeholder",
  dt: "Date Placeholder",
  ftr: "Footer Placeholder"
}

/** For a slide, a layout or a master. */
export function addPlaceholder(
  source: PptxSourceModel,
  { partPath }: SourceHandle,
  placeholder: Placeholder & Pick<NewPlaceholder, "frame">
): PptxSourceModel {
  if (!findDrawingPart(source, partPath)) {
    throw new Error(`'${partPath}' is no slide, layout or master`)
  }
  const id = nextDrawingShapeId(source.packageGraph, partPath)
  const label = LABELS[placeholder.type ?? ""] ?? "Placeholder"
  const xml = placeholderXml(partPath, { ...placeholder, id, label })
  return changePart(source, partPath, (root) => {
    insertDrawing(root, xml)
  })
}

/** One of the layout that nothing else on the slide has; else one that has the master's look alone. */
export function freePlaceholder(
  { slideLayouts }: PptxSourceModel,
  { layoutPartPath }: Slide,
  others: readonly Placeholder[],
  type: string,
  isAlike: (placeholder: Placeholder) => boolean
): Placeholder {
  const used = new Set(others.map(effectiveIndex))
  const free = findByPartPath(slideLayouts, layoutPartPath)
    ?.shapes.flatMap((one) => placeholderOf(one) ?? [])
    .find((one) => isAlike(one) && !used.has(effectiveIndex(one)))
  return free ?? { type, index: ORPHANED_PLACEHOLDER_INDEX }
}
