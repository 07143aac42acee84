/** A file of a document library. */
export interface LibraryDocument {
  readonly is: "library-document"
  readonly type: string
  readonly name: string
  readonly id: string
  readonly library_id: string
  readonly url?: string
}

/** A file that the user has attached. */
export interface LocalFile {
  readonly is: "local-file"
  readonly localAttachmentId: string
  /** Its kind, such as "image". */
  readonly type: string
  readonly name: string
  readonly mimeType: string
  readonly size: number
  /** A data URL, or "". */
  readonly b64Data: string
  /** Its content, as long as this page lasts. Never stored. */
  readonly data?: File
  /** The organization's rights management has encrypted it: only the service can read it. */
  readonly isAipEncrypted?: boolean
  readonly upload: LocalFileUpload
}

export type LocalFileUpload =
  | { readonly status: "uploading"; readonly progress: number }
  | {
      readonly status: "uploaded"
      readonly reference: UploadReference
      readonly preview?: UploadPreview
    }

export type UploadReference =
  | { readonly referenceType: "storage_url"; readonly storageUrl: string }
  | {
      readonly referenceType: "message_file"
      readonly reference: unknown
      /** Only that message can bring the file along, until it is sent. */
      readonly uploadedFor?: { readonly messageKey: string; readonly place: string }
    }
  | { readonly referenceType: "ressource_id"; readonly ressource_id: string }

type UploadPreview =
  | { readonly type: "browser_read_url"; readonly url: string }
  | { readonly type: "data_url"; readonly dataUrl: string }

export type ChatInputFile = LibraryDocument | LocalFile

/** By which a chip in the text finds its file, too. */
export const getFileId = (file: ChatInputFile): string =>
  file.is === "local-file" ? file.localAttachmentId : file.id

type UploadedFile = Omit<LocalFile, "is" | "upload"> & {
  readonly preview?: UploadPreview
} & ({ readonly storageUrl: string } | { readonly reference: UploadReference })

/** A file that the service already has. */
export function buildUploadedLocalFile({ preview, ...uploaded }: UploadedFile): LocalFile {
  const withReference = ({
    storageUrl,
    ...file
  }: Extract<UploadedFile, { storageUrl: string }>) => ({
    ...file,
    reference: { referenceType: "storage_url" as const, storageUrl }
  })
  const { reference, ...file } = "storageUrl" in uploaded ? withReference(uploaded) : uploaded
  return {
    ...file,
    is: "local-file",
    upload: { status: "uploaded", reference, ...(preview && { preview }) }
  }
}

/** Where a page can show an attached file from. Undefined for files of a library. */
export function getLocalFilePreviewUrl(file: ChatInputFile): string | undefined {
  if (file.is !== "local-file") return undefined
  const preview = file.upload.status === "uploaded" ? file.upload.preview : undefined
  if (preview) return preview.type === "data_url" ? preview.dataUrl : preview.url
  return file.b64Data || undefined
}
