/*
 * Joins each picture reference with the bytes of its part and the name of its sheet, in the order
 * of the drawings.
 */
import type {
  SpreadsheetDrawings,
  SpreadsheetImagePart,
  SpreadsheetImageReference
} from "./SpreadsheetDrawings.ts"

/** A picture over the cells, with what it shows. */
export interface SpreadsheetImage extends Omit<SpreadsheetImageReference, "name" | "description"> {
  readonly sheetName: string
  /** What its author calls it. */
  readonly alt?: string
  readonly contentType: string
  /**
   * The array of the image part itself: pictures that show the same part share it.
   */
  readonly imageBytes: SpreadsheetImagePart["bytes"]
}

/** A picture whose part is missing is missing alone. */
export function createSpreadsheetImagesFromDisplayMetadata({
  imageBearingDrawings,
  imageParts
}: Pick<SpreadsheetDrawings, "imageBearingDrawings" | "imageParts">): readonly SpreadsheetImage[] {
  const parts = new Map(imageParts.map((part) => [part.partPath, part]))
  return imageBearingDrawings.flatMap(({ attachment, references }) =>
    references.flatMap(({ name, description, ...reference }): readonly SpreadsheetImage[] => {
      const part = parts.get(reference.imagePartPath)
      // Happens when the part was refused or unreadable, since discovery lists the reference all
      // the same.
      if (!part) return []
      // The description goes before the name, and an empty one is passed over.
      const alt = [description, name].find(Boolean)
      const image: SpreadsheetImage = {
        ...reference,
        sheetName: attachment.worksheet.name,
        contentType: part.contentType,
        imageBytes: part.bytes
      }
      return [alt ? { ...image, alt } : image]
    })
  )
}
