import {
  addPackagePart,
  isRelationshipOfType,
  nextNumberedPartPath,
  type PackageGraph,
  type PartPath,
  relationshipsOf,
  RELATIONSHIP_TYPES,
  resolveInternalRelationshipTarget
} from "../../office-files/index.ts"
import { type LinkedPackage, linkParts } from "./changeDeck.ts"

export type ImageType = "png" | "jpeg" | "gif" | "bmp" | "tiff" | "webp"

/** How the files of each type begin, a character a byte. */
const STARTS: Readonly<Record<ImageType, (start: string) => boolean>> = {
  png: (start) => start.startsWith("\u0089PNG\r\n\u001a\n"),
  jpeg: (start) => start.startsWith("\u00ff\u00d8\u00ff"),
  gif: (start) => start.startsWith("GIF87a") || start.startsWith("GIF89a"),
  bmp: (start) => start.startsWith("BM"),
  tiff: (start) => start.startsWith("II*\0") || start.startsWith("MM\0*"),
  webp: (start) => start.startsWith("RIFF") && start.startsWith("WEBP", 8)
}

/** What a picture is, whatever its name says. */
export function imageTypeOf(bytes: Uint8Array): ImageType | undefined {
  const start = String.fromCodePoint(...bytes.subarray(0, 12))
  return (Object.keys(STARTS) as ImageType[]).find((type) => STARTS[type](start))
}

/** Links a part to a picture, which the file holds once however often it is shown. */
export function linkPicture(graph: PackageGraph, from: PartPath, bytes: Uint8Array): LinkedPackage {
  const type = imageTypeOf(bytes)
  if (!type) throw new Error("only PNG, JPEG, GIF, BMP, TIFF and WebP pictures are supported")
  return linkPictureFile(graph, from, { bytes, contentType: `image/${type}`, extension: type })
}

export interface PictureFile {
  readonly bytes: Uint8Array
  readonly contentType: string
  /** Without its dot. */
  readonly extension: string
}

export function linkPictureFile(
  graph: PackageGraph,
  from: PartPath,
  { bytes, contentType, extension }: PictureFile
): LinkedPackage {
  const known = graph.media.find((media) => isEqual(media.bytes, bytes))
  if (known) return linkMedia(graph, from, known.partPath)
  const partPath = nextNumberedPartPath(graph, "ppt/media/image", `.${extension}`)
  return linkMedia(addPackagePart(graph, { partPath, contentType, bytes }), from, partPath)
}

/** With the link that the part has to this picture, or a new one. */
export function linkMedia(graph: PackageGraph, from: PartPath, picture: PartPath): LinkedPackage {
  const known = relationshipsOf(graph.relationships, from).find(
    (link) =>
      isRelationshipOfType(link, RELATIONSHIP_TYPES.image) &&
      resolveInternalRelationshipTarget(from, link) === picture
  )
  return known
    ? { graph, relationshipId: known.id }
    : linkParts(graph, from, RELATIONSHIP_TYPES.image, picture)
}

const isEqual = (left: Uint8Array, right: Uint8Array): boolean =>
  left.length === right.length && left.every((byte, place) => byte === right[place])
