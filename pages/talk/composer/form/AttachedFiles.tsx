/*
 * Shows the files of the message that is being written as a wrapping list of small entries.
 * AttachedFiles reads them from the form's "files" field and leaves removal to its caller, so the
 * list shrinks only once the form's value changes. Each entry picks its picture from the state of
 * the upload, the content found through FileContentContext and the kind of file, in that order.
 */
import { createContext, useContext } from "react"
import {
  IconFile,
  IconImage,
  IconTable,
  IconXmark,
  SivoButton,
  SivoLoader,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { useTranslations, useFormatFileSize } from "../../../base/i18n/index.ts"
import { useBlobSource } from "../../../parts/previews/index.ts"
import { getFileId, type ChatInputFile } from "../input-data/ChatInputFile.ts"
import { useChatInputFormController } from "./useChatInputFormController.ts"

export interface AttachedFilesProps {
  /**
   * Gets the whole file, not its id; the entries themselves get a callback already bound to
   * theirs.
   */
  readonly onRemove: (file: ChatInputFile) => void
}

/** What goes with the message, each with a way to take it out again. */
export function AttachedFiles({ onRemove }: AttachedFilesProps) {
  const t = useTranslations("Chat.chat_input")
  const { field } = useChatInputFormController({ name: "files" })
  // Without files there is no list at all, so no empty one with a label is announced.
  if (field.value.length === 0) return null
  return (
    <ul
      aria-label={t("files")}
      className="flex max-h-32 flex-wrap gap-1.5 overflow-y-auto px-2 pb-1"
    >
      {field.value.map((file) => (
        <AttachedFile key={getFileId(file)} file={file} onRemove={() => onRemove(file)} />
      ))}
    </ul>
  )
}

/**
 * Kinds that are not listed here fall back to IconFile.
 */
const iconsOfKinds: Readonly<Record<string, IconComponent>> = {
  image: IconImage,
  spreadsheet: IconTable
}

/** Has the content of files that stay on this machine until their message goes. */
export const FileContentContext = createContext<(file: ChatInputFile) => Blob | null>(() => null)

/** One file in a list. */
export function AttachedFile({
  file,
  onRemove
}: {
  readonly file: ChatInputFile
  readonly onRemove: () => void
}) {
  const t = useTranslations("Chat.chat_input")
  const Icon = iconsOfKinds[file.type] ?? IconFile
  // Null without a provider, and then even an image gets an icon in place of its thumbnail.
  const content = useContext(FileContentContext)(file)
  // Only local files have an upload. While it runs, its progress goes before the thumbnail, so an
  // image shows the loader first and its picture afterwards.
  const upload = file.is === "local-file" ? file.upload : null
  return (
    <li className="flex h-7 max-w-full min-w-0 items-center gap-1.5 rounded-control bg-card ps-2 pe-0.75 text-ui-sm inset-ring inset-ring-default">
      {upload?.status === "uploading" ? (
        <SivoLoader size="sm" value={upload.progress} className="shrink-0" />
      ) : content && file.type === "image" ? (
        <Thumbnail picture={content} />
      ) : (
        <Icon size={16} aria-hidden className="shrink-0 text-muted" />
      )}
      <span title={file.name} className="max-w-60 truncate">
        {file.name}
      </span>
      {file.is === "local-file" && file.size > 0 && <FileSize bytes={file.size} />}
      <SivoButton
        variant="ghost"
        size="xs"
        mode="icon-only"
        icon={IconXmark}
        aria-label={t("remove_file", { name: file.name })}
        onClick={onRemove}
      />
    </li>
  )
}

/**
 * A component of its own, for the hook needs a blob and may not be called conditionally inside the
 * entry. The empty alt text is enough, as the name stands beside it.
 */
const Thumbnail = ({ picture }: { readonly picture: Blob }) => (
  <img
    ref={useBlobSource(picture)}
    alt=""
    className="-ms-1 size-5 shrink-0 rounded-xs object-cover"
  />
)

/**
 * Rendered only for local files above zero bytes, so "0" is never shown as a size.
 */
function FileSize({ bytes }: { readonly bytes: number }) {
  const format = useFormatFileSize()
  return <span className="shrink-0 text-ui-xs text-subtle">{format(bytes)}</span>
}
