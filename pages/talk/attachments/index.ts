export type { TranslateChat } from "./TranslateChat.ts"
export {
  convertConvertibleImageFileOrThrow,
  ConvertibleImageResolutionError
} from "./conversion/convertConvertibleImageFile.ts"
export {
  CONVERTIBLE_IMAGE_ACCEPT_TYPES,
  isConvertibleImageFile
} from "./conversion/convertibleImages.ts"
export type { UploadAttachment } from "./intake/Attachments.ts"
export { sendFileAgain, useComposerFiles } from "./intake/useComposerFiles.ts"
export { useFileDrops } from "./intake/useFileDrops.ts"
export { AttachmentAcceptsAnyFileProvider } from "./kinds/AttachmentAcceptsAnyFile.tsx"
export {
  extractFileExtension,
  inferFileTypeFromNameAndMimeType
} from "./kinds/acceptedFileTypes.ts"
export { desktopRemoteAttachments } from "./upload/desktopRemoteAttachments.ts"
