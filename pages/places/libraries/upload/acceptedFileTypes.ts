/*
 * Works out from the service's answer which files a library takes, and sorts files by that. The
 * service's map of MIME types to extensions is cleaned up and narrowed to the caller's extensions
 * if there are any. The result serves both the browser's file dialog and the check of each file by
 * name.
 */
import type { SupportedFiletypes } from "#shared/service/library.ts"
import {
  CONVERTIBLE_IMAGE_ACCEPT_TYPES,
  extractFileExtension,
  isConvertibleImageFile
} from "../../../talk/attachments/index.ts"

/** Which files can be added. */
export interface AcceptedFileTypes {
  /** In lower case, without the dot. */
  readonly extensions: readonly string[]
  /** Pictures that become PNG files on their way. */
  readonly acceptsConvertibleImages: boolean
  /** For the system's file dialog. */
  readonly inputAcceptTypes: readonly string[]
}

/** Null as long as nobody knows what the service takes. */
export function getAcceptedFileTypes(
  supportedFiles: SupportedFiletypes | undefined,
  allowedFileExtensions?: readonly string[]
): AcceptedFileTypes | null {
  if (!supportedFiles) return null
  // An entry "Image/PNG": ".PNG" becomes image/png with png. Callers must give their allowed
  // extensions in that same form, in lower case and without a dot; an empty list lets nothing
  // through.
  const pairs = Object.entries(supportedFiles.accepted_types)
    .map(([mimeType, extension]) => ({
      mimeType: mimeType.trim().toLowerCase(),
      extension: extension.trim().replace(/^\./, "").toLowerCase()
    }))
    .filter(({ mimeType, extension }) => mimeType !== "" && extension !== "")
    .filter(({ extension }) => allowedFileExtensions?.includes(extension) ?? true)
  // Several MIME types can share an extension, so both lists are freed of duplicates.
  const extensions = [...new Set(pairs.map(({ extension }) => extension))]
  const mimeTypes = [...new Set(pairs.map(({ mimeType }) => mimeType))]
  // Convertible pictures arrive as PNG, so PNG must be accepted. A caller's own list switches them
  // off, even one that names png.
  const acceptsConvertibleImages = !allowedFileExtensions && mimeTypes.includes("image/png")
  const inputAcceptTypes = new Set([
    ...extensions.map((extension) => `.${extension}`),
    ...mimeTypes,
    ...(acceptsConvertibleImages ? CONVERTIBLE_IMAGE_ACCEPT_TYPES : [])
  ])
  return { extensions, acceptsConvertibleImages, inputAcceptTypes: [...inputAcceptTypes] }
}

export interface PartitionedFiles {
  readonly acceptedFiles: readonly File[]
  readonly rejectedFiles: readonly File[]
}

export function partitionAcceptedFiles(
  files: readonly File[],
  acceptedFileTypes: AcceptedFileTypes | null
): PartitionedFiles {
  const isAccepted = (file: File): boolean => {
    if (!acceptedFileTypes) return false
    const { extensions, acceptsConvertibleImages } = acceptedFileTypes
    const extension = extractFileExtension(file.name)
    return (
      (extension !== undefined && extensions.includes(extension)) ||
      (acceptsConvertibleImages && isConvertibleImageFile(file))
    )
  }
  // Each file lands in exactly one of the two lists, in its original order. While the types are
  // unknown, all are rejected.
  return {
    acceptedFiles: files.filter(isAccepted),
    rejectedFiles: files.filter((file) => !isAccepted(file))
  }
}
