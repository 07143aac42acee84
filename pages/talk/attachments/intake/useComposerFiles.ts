import { useEffect, useMemo, useRef, type RefObject } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSession } from "../../../service/account/index.ts"
import { type ChatInputHandle, getFileId, type ChatInputFile } from "../../composer/index.ts"
import { CONVERTIBLE_IMAGE_ACCEPT_TYPES } from "../conversion/convertibleImages.ts"
import { useAttachmentAcceptsAnyFile } from "../kinds/AttachmentAcceptsAnyFile.tsx"
import { getSupportedFiles, restrictSupportedFiles } from "../kinds/supportedFiles.ts"
import { Attachments, type AttachOptions, type UploadAttachment } from "./Attachments.ts"
import { useMaxFileSizeBytes } from "./useMaxFileSizeBytes.ts"

/** Of this page. An upload goes on while its composer is not on the screen. */
const attachments = new Attachments()

export interface ComposerFilesOptions {
  /** Only these, where a surface takes few kinds. */
  readonly allowedFileExtensions?: readonly string[]
  readonly productType: string
  /** Where it is known without asking: then a file can be attached without a connection. */
  readonly maxFileSizeBytes?: number
  /** Where the files go. Chats have a storage of their own. */
  readonly upload?: UploadAttachment
}

/** What a `ChatInput` needs to take files. */
export interface ComposerFiles {
  readonly onFiles: (files: readonly File[]) => void
  readonly acceptedFiles?: string
  readonly onFileRemoved: (file: ChatInputFile) => void
  readonly onFileRestored: (file: ChatInputFile) => void
}

/** Uploads a file anew, for another reader. False: its content is not here any more. */
export const sendFileAgain = (file: ChatInputFile): boolean =>
  attachments.sendAgain(getFileId(file))

/** Checks and uploads what is attached in the composer, and keeps its chips up to date. */
export function useComposerFiles(
  input: RefObject<Pick<ChatInputHandle, "setFiles"> | null>,
  { allowedFileExtensions, productType, maxFileSizeBytes, upload }: ComposerFilesOptions
): ComposerFiles {
  const t = useTranslations("Chat")
  const flags = useSession()?.session.organization.featureFlags
  const attachmentAcceptsAnyFile = useAttachmentAcceptsAnyFile()
  const supported = useMemo(
    () =>
      restrictSupportedFiles(getSupportedFiles(flags ?? {}), {
        allowedFileExtensions,
        attachmentAcceptsAnyFile
      }),
    [flags, allowedFileExtensions, attachmentAcceptsAnyFile]
  )
  const getMaxFileSizeBytes = useMaxFileSizeBytes(flags !== undefined, maxFileSizeBytes)
  const options: AttachOptions = {
    supported,
    aipEnabled: flags?.["aip-enabled"] === true,
    getMaxFileSizeBytes,
    t,
    upload,
    failureContext: { product_type: productType }
  }
  const latestOptions = useRef(options)
  useEffect(() => {
    latestOptions.current = options
  })
  useEffect(() => {
    const follow = () => input.current?.setFiles((files) => attachments.bringUpToDate(files))
    // The composer may come back with files that went on without it.
    follow()
    return attachments.subscribe(follow)
  }, [input])
  const acceptedFiles = useMemo(() => {
    const { acceptsAnyFile, acceptsConvertibleImages, supportedFileExtension } = supported
    if (acceptsAnyFile) return undefined
    const extensions = supportedFileExtension.map((extension) => `.${extension}`)
    const convertible = acceptsConvertibleImages ? CONVERTIBLE_IMAGE_ACCEPT_TYPES : []
    return [...extensions, ...convertible].join(",")
  }, [supported])
  return useMemo(
    () => ({
      ...(acceptedFiles && { acceptedFiles }),
      onFiles(files) {
        input.current?.setFiles((current) => [
          ...current,
          ...attachments.attach(files, current, latestOptions.current)
        ])
      },
      onFileRemoved: (file) => attachments.cancel(getFileId(file)),
      onFileRestored: (file) => attachments.resume(getFileId(file))
    }),
    [input, acceptedFiles]
  )
}
