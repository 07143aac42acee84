import {
  getFileTypeFromExtension,
  getMimeTypeFromExtension,
  type FileType
} from "../kinds/acceptedFileTypes.ts"

export interface LibraryFile {
  readonly name: string
  readonly extension: string
  readonly url: string
}

export interface LibraryMessageFile {
  readonly type: FileType
  readonly name: string
  readonly url: string
  /** Undefined where nobody knows the extension. */
  readonly mimeType: string | undefined
}

/** A document of a library, as a message carries it. */
export function convertLibraryDocumentToMessageFile(document: LibraryFile): LibraryMessageFile {
  const { name, url } = document
  const extension = document.extension.toLowerCase()
  const type = getFileTypeFromExtension(extension) ?? "document"
  return { type, name, url, mimeType: getMimeTypeFromExtension(extension) }
}
