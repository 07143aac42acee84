import {
  createFinder,
  decodeXml,
  type RawPart,
  type Relationship,
  relationshipsOf,
  resolveInternalRelationshipTarget
} from "../../../../office-files/index.ts"
import type { PptxSourceModel } from "../../../reading/deck/PptxSourceModel.ts"
import { decodeEot, isForPreviewAndPrint } from "../embedded/decodeEot.ts"
import { EotDecodeError } from "../embedded/EotDecodeError.ts"
import type { PresentationFontFace } from "../PresentationFontFace.ts"
import { listedStyles } from "./listedStyles.ts"

export interface EmbeddedFontFaces {
  readonly faces: readonly PresentationFontFace[]
  /** Whether the licence of any of them forbids to edit the deck. */
  readonly hasPreviewAndPrintFonts: boolean
}

const NO_FACES: EmbeddedFontFaces = { faces: [], hasPreviewAndPrintFonts: false }
/** What all fonts of a deck together may unpack to. */
const MOST_UNPACKED_BYTES = 256 * 1024 * 1024
/** Real fonts pack to a third; none of them holds more than 24 bits can count. */
const MOST_GROWTH = 64
const LARGEST_FONT = 2 ** 24

const facesByPresentation = new WeakMap<Uint8Array, EmbeddedFontFaces>()

/** The fonts that the deck brings along. One that can't be read is left out. */
export function readEmbeddedFontFaces(source: PptxSourceModel): EmbeddedFontFaces {
  const bytes = bytesOf(source, source.presentation.partPath)
  if (!bytes) return NO_FACES
  let faces = facesByPresentation.get(bytes)
  if (!faces) {
    faces = decodeEmbeddedFaces(decodeXml(bytes), source)
    facesByPresentation.set(bytes, faces)
  }
  return faces
}

function decodeEmbeddedFaces(presentationXml: string, source: PptxSourceModel): EmbeddedFontFaces {
  const { partPath } = source.presentation
  const relationships = relationshipsOf(source.packageGraph.relationships, partPath)
  const faces: PresentationFontFace[] = []
  let hasPreviewAndPrintFonts = false
  let room = MOST_UNPACKED_BYTES
  for (const { typeface, suffix, id } of listedStyles(presentationXml)) {
    const relationship = findRelationship(relationships, id)
    const target = relationship && resolveInternalRelationshipTarget(partPath, relationship)
    const file = target && bytesOf(source, target)
    if (!file) continue
    room -= Math.min(file.length * MOST_GROWTH, LARGEST_FONT)
    if (room < 0) break
    const data = decodeFace(file)
    if (!data) continue
    faces.push({ name: typeface + suffix, data })
    hasPreviewAndPrintFonts ||= isForPreviewAndPrint(file)
  }
  return { faces, hasPreviewAndPrintFonts }
}

/** An edited deck lists its fonts anew, but they are the same files. */
const decodedFonts = new WeakMap<Uint8Array, Uint8Array | null>()

function decodeFace(file: Uint8Array): Uint8Array | null {
  const known = decodedFonts.get(file)
  if (known !== undefined) return known
  let data: Uint8Array | null = null
  try {
    data = decodeEot(file)
  } catch (error) {
    if (!(error instanceof EotDecodeError)) throw error
  }
  decodedFonts.set(file, data)
  return data
}

const findRelationship = createFinder<Relationship>(({ id }) => id)
const findPart = createFinder<RawPart>(({ partPath }) => partPath)

function bytesOf(source: PptxSourceModel, partPath: string): Uint8Array | undefined {
  const part = findPart(source.packageGraph.rawParts ?? [], partPath)
  return part?.kind === "binary" ? part.bytes : undefined
}
