import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { isAbort } from "../../../service/storage-transfer/index.ts"
import { getFileId, type ChatInputFile, type LocalFile } from "../../composer/index.ts"
import { FILE_VALIDATION_LIMITS } from "../checks/fileLimits.ts"
import { preprocessWorkChatAttachment } from "../conversion/preprocessWorkChatAttachment.ts"
import { extractFileExtension, getFileTypeFromExtension } from "../kinds/acceptedFileTypes.ts"
import {
  toReadyToUploadAttachment,
  type ReadyToUploadAttachment
} from "../records/toReadyToUploadAttachment.ts"
import type { TranslateChat } from "../TranslateChat.ts"
import { processUploadFileError } from "../upload/processUploadFileError.ts"
import { toUploadRefusalError } from "../upload/refusals.ts"
import { reportFailedUpload } from "../upload/reportFailedUpload.ts"
import { sendAttachment, type SendOptions } from "../upload/sendAttachment.ts"
import { showFileError } from "../upload/showFileError.tsx"
import { UserFacingFileUploadError } from "../upload/UserFacingFileUploadError.ts"
import { checkNewFiles, type IntakeRules } from "./checkNewFiles.ts"

/** Brings a checked file to whoever will read the message. */
export type UploadAttachment = (
  attachment: ReadyToUploadAttachment,
  options: SendOptions
) => Promise<Extract<LocalFile["upload"], { readonly status: "uploaded" }>>

export interface AttachOptions extends IntakeRules {
  /** Without it the file goes into the storage of chats. */
  readonly upload?: UploadAttachment | undefined
  /** Names where the files belong, for reports of failures. */
  readonly failureContext: Readonly<Record<string, string>>
}

interface Attachment {
  /** As a composer shows it. */
  file: LocalFile
  /** Its content. It stays here: forms copy and compare what they hold. */
  data: File
  readonly options: AttachOptions
  state: "open" | "canceled" | "failed"
  canceling: AbortController
}

const waiting = { status: "uploading", progress: 0 } as const

/**
 * The files that were attached since this page began. They go on when their composer leaves the screen,
 * and what shows them asks here how far they are.
 */
export class Attachments {
  readonly #attachments = new Map<string, Attachment>()
  readonly #listeners = new Listeners<[id: string]>()

  /** Hears the id of each file that has changed. */
  subscribe(listener: (id: string) => void): () => void {
    return this.#listeners.subscribe(listener)
  }

  /** Gives what a composer shows at once: a message must not leave without a file that is being checked. */
  attach(
    files: readonly File[],
    currentFiles: readonly ChatInputFile[],
    options: AttachOptions
  ): readonly LocalFile[] {
    const attachments = files.map((data): Attachment => {
      const { name, type: mimeType, size } = data
      const type = getFileTypeFromExtension(extractFileExtension(name) ?? "") ?? "document"
      const localAttachmentId = crypto.randomUUID()
      const file = { type, name, mimeType, size, b64Data: "", localAttachmentId }
      return {
        file: { ...file, is: "local-file", upload: waiting },
        data,
        options,
        state: "open",
        canceling: new AbortController()
      }
    })
    for (const attachment of attachments) {
      this.#attachments.set(attachment.file.localAttachmentId, attachment)
    }
    void this.#checkAndSend(attachments, currentFiles)
    return attachments.map(({ file }) => file)
  }

  /** The same files as they are now, without those that failed. */
  bringUpToDate(files: readonly ChatInputFile[]): readonly ChatInputFile[] {
    const current = files.flatMap((file) => {
      const attachment = this.#attachments.get(getFileId(file))
      if (!attachment) return file
      return attachment.state === "failed" ? [] : attachment.file
    })
    const isSame = current.length === files.length && current.every((file, i) => file === files[i])
    return isSame ? files : current
  }

  cancel(id: string): void {
    const attachment = this.#attachments.get(id)
    if (attachment?.state !== "open" || attachment.file.upload.status === "uploaded") return
    attachment.state = "canceled"
    attachment.canceling.abort()
  }

  /** For a file that comes back into its message. */
  resume(id: string): void {
    const attachment = this.#attachments.get(id)
    if (attachment?.state !== "canceled") return
    attachment.state = "open"
    attachment.canceling = new AbortController()
    void this.#checkAndSend([attachment], [])
  }

  /** For a file that somebody else is to read now. False: its content is not here any more. */
  sendAgain(id: string): boolean {
    const attachment = this.#attachments.get(id)
    if (attachment?.state !== "open") return false
    attachment.canceling.abort()
    attachment.canceling = new AbortController()
    this.#change(attachment, { file: { ...attachment.file, upload: waiting } })
    void this.#send(attachment)
    return true
  }

  async #checkAndSend(
    attachments: readonly Attachment[],
    currentFiles: readonly ChatInputFile[]
  ): Promise<void> {
    const [first] = attachments
    if (!first) return
    const signals = attachments.map(({ canceling }) => canceling.signal)
    const newFiles = attachments.map(({ file, data }) => ({
      id: file.localAttachmentId,
      file: data
    }))
    const { accepted, messages } = await checkNewFiles(newFiles, currentFiles, first.options)
    for (const message of messages) showFileError(message, first.options.t)
    for (const [index, attachment] of attachments.entries()) {
      if (signals[index]?.aborted) continue
      const { localAttachmentId } = attachment.file
      const checked = accepted.find(({ id }) => id === localAttachmentId)
      if (checked) {
        const { id: _, data, ...facts } = checked
        attachment.data = data
        this.#change(attachment, { file: { ...attachment.file, ...facts } })
        void this.#send(attachment)
      } else this.#change(attachment, { state: "failed" })
    }
  }

  async #send(attachment: Attachment): Promise<void> {
    const { data, options, canceling } = attachment
    const { t, failureContext } = options
    try {
      const { image } = FILE_VALIDATION_LIMITS
      const ready = await preprocessWorkChatAttachment(
        toReadyToUploadAttachment({ ...attachment.file, data }),
        image.maxSizeBytes,
        t
      )
      if (ready instanceof Error) throw ready
      const { name, mimeType, size } = ready
      const send = options.upload ?? ((...ask) => uploadToChats(t, ...ask))
      const upload = await send(ready, {
        signal: canceling.signal,
        onProgress: (progress) => {
          const { upload } = attachment.file
          if (upload.status !== "uploading" || upload.progress === progress) return
          this.#change(attachment, {
            file: { ...attachment.file, upload: { status: "uploading", progress } }
          })
        }
      })
      this.#change(attachment, { file: { ...attachment.file, name, mimeType, size, upload } })
    } catch (cause) {
      // Whoever took the file out may have put it back since: then another try is on its way.
      if (canceling.signal.aborted || isAbort(cause)) return
      reportFailedUpload(withMessage(cause, attachment.file, t), attachment.file, failureContext, t)
      this.#change(attachment, { state: "failed" })
    }
  }

  #change(attachment: Attachment, change: Partial<Attachment>): void {
    Object.assign(attachment, change)
    this.#listeners.tell(attachment.file.localAttachmentId)
  }
}

async function uploadToChats(
  t: TranslateChat,
  ...[attachment, options]: Parameters<UploadAttachment>
): ReturnType<UploadAttachment> {
  const { storageUrl, previewUrl } = await sendAttachment(attachment, t, options)
  return {
    status: "uploaded",
    reference: { referenceType: "storage_url", storageUrl },
    preview: { type: "browser_read_url", url: previewUrl }
  }
}

/** The error to show, in the user's language where we know what to say. */
function withMessage(error: unknown, file: LocalFile, t: TranslateChat): unknown {
  // Somebody has deleted, changed or moved it since it was attached.
  if (error instanceof DOMException && /^Not(Found|Readable)Error$/.test(error.name)) {
    const message = t("file_upload.error_file_read", { filename: file.name })
    return new UserFacingFileUploadError(message, { cause: error })
  }
  return processUploadFileError(toUploadRefusalError({ error, attachments: [file] }, t), t)
}
