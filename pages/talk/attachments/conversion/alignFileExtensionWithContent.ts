import { sniffHead } from "../checks/sniffFile.ts"
import {
  extractFileExtension,
  getExtensionFromMimeType,
  getFileTypeFromExtension,
  replaceFileExtension
} from "../kinds/acceptedFileTypes.ts"

/** Gives a file the extension of what it holds, such as "png" for a picture that is named "a.jpg". */
export async function alignFileExtensionWithContent(file: File): Promise<File> {
  const detected = await sniffHead(file).catch(() => undefined)
  const extension = getContentAlignedExtension(extractFileExtension(file.name), detected)
  if (!detected || extension === null) return file
  return new File([file], replaceFileExtension(file.name, extension), {
    type: detected.mime,
    lastModified: file.lastModified
  })
}

/** Null where the name is right, or where nobody can tell. */
function getContentAlignedExtension(
  declared: string | undefined,
  detected: { readonly ext: string; readonly mime: string } | undefined
): string | null {
  if (declared === undefined || !detected) return null
  const declaredType = getFileTypeFromExtension(declared)
  const isSame = detected.ext === declared || getExtensionFromMimeType(detected.mime) === declared
  // Text that looks like some format is still the text that somebody has named.
  if (declaredType === undefined || declaredType === "text" || isSame) return null
  return getFileTypeFromExtension(detected.ext) === declaredType ? detected.ext : null
}
