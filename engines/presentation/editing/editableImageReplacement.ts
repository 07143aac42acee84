/*
 * Works out whether a picture's bytes can be swapped in place, and for which files. The picture's
 * relationship id is looked up among the relationships of the part that its handle names, the
 * target path leads to the media part, and that part's content type picks the file filter. The
 * count of references goes along because the bytes belong to the media part and not to the one
 * picture that was asked about.
 */
import {
  isRelationshipOfType,
  type MediaPart,
  mediaPartAt,
  type PartPath,
  RELATIONSHIP_TYPES,
  relationshipsOf,
  resolveInternalRelationshipTarget
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { SourceImage } from "../reading/shapes/ShapeNode.ts"
import { countImageReferencesToMedia } from "./countImageReferencesToMedia.ts"

export interface EditableImageReplacement {
  readonly editableImageReplacement?: {
    readonly contentType: string
    /** For the dialog that asks for a file. */
    readonly accept: string
    readonly mediaPartPath: PartPath
    /** How many pictures change when the part's bytes do. */
    readonly sharedReferenceCount: number
  }
}

/** A new picture takes the place of the old one's bytes, so it must be of the same kind. */
const IMAGE_ACCEPT_BY_CONTENT_TYPE: ReadonlyMap<string, string> = new Map([
  ["image/png", "image/png,.png"],
  ["image/jpeg", "image/jpeg,.jpg,.jpeg"],
  ["image/jpg", "image/jpeg,.jpg,.jpeg"],
  ["image/gif", "image/gif,.gif"],
  ["image/bmp", "image/bmp,.bmp"],
  ["image/webp", "image/webp,.webp"],
  ["image/svg+xml", "image/svg+xml,.svg"]
])

/** An empty record for a picture that can't be replaced. */
export function editableImageReplacement(
  source: PptxSourceModel,
  image: SourceImage
): EditableImageReplacement {
  const media = imageMediaPart(source, image)
  const accept = media && IMAGE_ACCEPT_BY_CONTENT_TYPE.get(media.contentType)
  // A picture without a media part and one of a kind outside the map end alike: image/x-emf finds
  // no filter, so the answer is {}.
  if (!media || accept === undefined) return {}
  return {
    editableImageReplacement: {
      contentType: media.contentType,
      accept,
      mediaPartPath: media.partPath,
      sharedReferenceCount: countImageReferencesToMedia(source, media.partPath)
    }
  }
}

export function imageMediaPart(
  source: PptxSourceModel,
  { blipRelationshipId, handle }: SourceImage
): MediaPart | undefined {
  // The id means nothing without the part that it was read from, so both are needed.
  if (blipRelationshipId === undefined || !handle) return undefined
  const partPath = imageMediaPartPath(source, handle.partPath, blipRelationshipId)
  return partPath === undefined ? undefined : mediaPartAt(source.packageGraph, partPath)
}

export function imageMediaPartPath(
  { packageGraph }: PptxSourceModel,
  sourcePartPath: PartPath,
  relationshipId: string
): PartPath | undefined {
  // Relationship ids are unique only within their source part, so two slides may both have an
  // rId2. An id that stands for another type of relationship counts as not found.
  const relationship = relationshipsOf(packageGraph.relationships, sourcePartPath).find(
    (relationship) =>
      relationship.id === relationshipId &&
      isRelationshipOfType(relationship, RELATIONSHIP_TYPES.image)
  )
  return relationship && resolveInternalRelationshipTarget(sourcePartPath, relationship)
}
