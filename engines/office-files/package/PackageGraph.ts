import type { RawXmlNode } from "../xml/RawXmlNode.ts"

/**
 * A part's name in the archive, without a leading "/": "ppt/slides/slide1.xml". The package itself is "".
 * Paths are compared as they stand.
 */
export type PartPath = string

export interface PackageGraph {
  readonly parts: readonly PackagePart[]
  readonly contentTypes: ContentTypes
  readonly relationships: readonly RelationshipGroup[]
  /** All parts but relationships, which are written anew from the list above. */
  readonly rawParts?: readonly RawPart[]
  /** Pictures, sounds, films and fonts; they share their bytes with `rawParts`. */
  readonly media: readonly MediaPart[]
  /** Only where somebody wants to write the package again. */
  readonly packed?: PackedArchive
  /** What had to be mended to be read, with the bytes that it has in the file: nobody asked to have it changed. */
  readonly mended?: ReadonlyMap<Uint8Array, Uint8Array>
}

/** The archive that a package was read from or written to. What still is the same object here and there needs no writing. */
export interface PackedArchive<Buffer extends ArrayBufferLike = ArrayBufferLike> {
  readonly bytes: Uint8Array<Buffer>
  /** Unpacked, by their paths. */
  readonly parts: ReadonlyMap<PartPath, Uint8Array>
  readonly contentTypes: ContentTypes
  readonly relationships: readonly RelationshipGroup[]
}

export interface PackagePart {
  readonly partPath: PartPath
  readonly contentType: string
}

export interface ContentTypes {
  readonly defaults: readonly ContentTypeDefault[]
  readonly overrides: readonly ContentTypeOverride[]
}

export interface ContentTypeDefault {
  readonly extension: string
  readonly contentType: string
}

export interface ContentTypeOverride {
  readonly partName: PartPath
  readonly contentType: string
}

/** What one part links to. */
export interface RelationshipGroup {
  readonly sourcePartPath: PartPath
  readonly relationships: readonly Relationship[]
}

export interface Relationship {
  readonly id: string
  /** The whole address of the type; strict files have another one than usual files. */
  readonly type: string
  /** As written: relative to the folder of the source part, or outside the package. */
  readonly target: string
  readonly targetMode?: "External" | "Internal"
}

/** Every part is read as "binary"; only an editor makes others. */
export type RawPart = BinaryPart | XmlTreePart

export interface BinaryPart {
  readonly kind: "binary"
  readonly partPath: PartPath
  readonly contentType: string
  readonly bytes: Uint8Array
}

export interface XmlTreePart {
  readonly kind: "xml"
  readonly partPath: PartPath
  readonly contentType: string
  readonly root: RawXmlNode
}

export interface MediaPart {
  readonly partPath: PartPath
  readonly bytes: Uint8Array
  readonly contentType: string
}
