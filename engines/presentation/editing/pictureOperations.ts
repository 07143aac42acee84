/*
 * Puts pictures on slides and changes those that are there: their bytes, their description and
 * their crop. New bytes first become a relationship of the part through `linkPicture`, and the XML
 * change then builds on the graph that this returned, so the id it writes exists. All three
 * operations reach the fill through `pictureFillOf`, which refuses drawings that are no pictures,
 * and each returns a new source model.
 */
import {
  changePartXml,
  type EditableElement,
  escapeAttribute,
  type PartPath
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import { SVG_BLIP_EXTENSION_URI } from "../reading/paint/parseFill.ts"
import { insertDrawing } from "../writing/insertDrawing.ts"
import { locateDrawing } from "../writing/locate.ts"
import { setLink } from "../writing/setLink.ts"
import { type PictureInsets, writeCrop } from "../writing/writeCrop.ts"
import { changeDrawing, nextDrawingShapeId, withPackage } from "./changeDeck.ts"
import { linkPicture } from "./linkPicture.ts"
import type { NewShapeFrame } from "./newShapes.ts"

export interface NewPicture extends NewShapeFrame {
  readonly bytes: Uint8Array
  /** Read out to people who can't see it. */
  readonly description: string
  readonly crop?: PictureInsets
}

export function addPicture(
  source: PptxSourceModel,
  partPath: PartPath,
  { bytes, description, crop = {}, offsetX, offsetY, width, height }: NewPicture
): PptxSourceModel {
  // The part's XML has to be changed in this graph and not in the source's, which lacks the new
  // relationship.
  const { graph, relationshipId } = linkPicture(source.packageGraph, partPath, bytes)
  const id = nextDrawingShapeId(source.packageGraph, partPath)
  const xml = [
    `<p:pic><p:nvPicPr><p:cNvPr id="${id}" name="Picture ${Number(id) - 1}" descr="${escapeAttribute(description)}"/>`,
    `<p:cNvPicPr><a:picLocks noChangeAspect="1"/></p:cNvPicPr><p:nvPr/></p:nvPicPr>`,
    `<p:blipFill><a:blip/><a:stretch><a:fillRect/></a:stretch></p:blipFill>`,
    `<p:spPr><a:xfrm><a:off x="${offsetX}" y="${offsetY}"/><a:ext cx="${width}" cy="${height}"/></a:xfrm>`,
    `<a:prstGeom prst="rect"><a:avLst/></a:prstGeom></p:spPr></p:pic>`
  ]
  return withPackage(
    source,
    changePartXml(graph, partPath, (root) => {
      // The blip is written without a link and gets it here, once the picture stands in the part.
      const fill = pictureFillOf(insertDrawing(root, xml.join("")))
      setLink(fill.child("blip")!, "embed", relationshipId)
      writeCrop(fill, crop)
    })
  )
}

/** Others that show the old picture go on doing so. Place, crop and effects stay. */
export function replaceImageBytes(
  source: PptxSourceModel,
  handle: SourceHandle,
  bytes: Uint8Array,
  description?: string
): PptxSourceModel {
  const { partPath } = handle
  const { graph, relationshipId } = linkPicture(source.packageGraph, partPath, bytes)
  return withPackage(
    source,
    changePartXml(graph, partPath, (root) => {
      const drawing = locateDrawing(root, handle)
      const blip = pictureFillOf(drawing).child("blip")
      // A `blipFill` may lack a blip, and then there is no element to carry the new link.
      if (!blip) throw new Error(`picture '${handle.nodeId}' shows nothing that could be replaced`)
      setLink(blip, "embed", relationshipId)
      showOnlyEmbedded(blip)
      // Without a description the old one stays, whereas an empty string replaces it.
      if (description !== undefined) {
        drawing.child("nvPicPr")!.child("cNvPr")!.set("descr", description)
      }
    })
  )
}

/** Programs prefer a linked file, and a drawing to its picture. */
function showOnlyEmbedded(blip: EditableElement): void {
  // The attribute is found by its ending, since a file may bind another prefix to the
  // relationships namespace.
  const link = blip.attributeNames.find((name) => name.endsWith(":link"))
  if (link) blip.set(link, undefined)
  const extensions = blip.child("extLst")
  for (const extension of extensions?.elements ?? []) {
    // The SVG would otherwise go on showing the old drawing in programs that can read it. Other
    // extensions stay.
    if (extension.get("uri") === SVG_BLIP_EXTENSION_URI) extension.remove()
  }
  // An extension list that has become empty goes too. Where there was none, the comparison is with
  // undefined and nothing happens.
  if (extensions?.elements.length === 0) extensions.remove()
}

/** Without insets the whole picture shows. */
export const updatePictureCrop = (
  source: PptxSourceModel,
  handle: SourceHandle,
  crop: PictureInsets
): PptxSourceModel =>
  changeDrawing(source, handle, (drawing) => {
    const fill = pictureFillOf(drawing)
    // A tiled fill has no stretch and is refused before anything is written.
    if (fill.childrenNamed("stretch").length !== 1) {
      throw new Error("only picture blipFill with exactly one stretch is supported")
    }
    writeCrop(fill, crop)
  })

/**
 * A shape that is merely filled with a picture is refused as well, because only a `pic` element
 * passes.
 */
function pictureFillOf(drawing: EditableElement): EditableElement {
  const fill = drawing.local === "pic" ? drawing.child("blipFill") : undefined
  if (!fill) throw new Error("shape handle does not reference a pic image shape")
  return fill
}
