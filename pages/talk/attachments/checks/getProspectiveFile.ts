/*
 * Sorts a new file by three tests in a fixed order: convertible image, then encrypted document,
 * then the kind its extension stands for. The first match ends the search, so no file is marked as
 * both convertible and encrypted.
 */
import { isConvertibleImageFile } from "../conversion/convertibleImages.ts"
import {
  extractFileExtension,
  getFileTypeFromExtension,
  type FileType
} from "../kinds/acceptedFileTypes.ts"
import { detectAIPEncryption } from "./detectAIPEncryption.ts"

/** A new file, and what it seems to be. */
export interface ProspectiveFile {
  readonly file: File
  readonly isAipEncrypted: boolean
  readonly isConvertibleImage: boolean
  /** Missing when nobody knows. */
  readonly type?: FileType
}

export async function getProspectiveFile(
  file: File,
  acceptsConvertibleImages: boolean,
  aipEnabled: boolean
): Promise<ProspectiveFile> {
  const plain = { file, isAipEncrypted: false, isConvertibleImage: false }
  if (acceptsConvertibleImages && isConvertibleImageFile(file)) {
    return { ...plain, type: "image", isConvertibleImage: true }
  }
  if (aipEnabled && (await detectAIPEncryption(file))) {
    return { ...plain, type: "document", isAipEncrypted: true }
  }
  const type = getFileTypeFromExtension(extractFileExtension(file.name) ?? "")
  // An unknown extension leaves the key out altogether, rather than present and undefined.
  return { ...plain, ...(type && { type }) }
}
