/*
 * Shows a button that picks a file or, once there is one, the file with a way to remove it. Picked
 * files go to useComposerFiles, which hands changes back through setFiles on the taker; change
 * then updates the ref, the drawn state and the form together. The form gets a storage URL with
 * metadata for an uploaded file, and a marker while the upload runs.
 */
import { useRef, useState } from "react"
import { useController, useFormContext } from "react-hook-form"
import { IconPlus, SivoButton } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useComposerFiles } from "../../../attachments/index.ts"
import {
  AttachedFile,
  buildUploadedLocalFile,
  type ChatInputFile,
  type ChatInputHandle
} from "../../../composer/index.ts"
import type { FileWithMetadata } from "../strategy/isFileWithMetadataField.ts"
import { UPLOADING } from "./entries.ts"

export interface FileFieldProps {
  readonly formKey: string
  readonly errorId: string | undefined
}

/** Takes one file. It is checked like those of a message, and uploaded at once. */
export function FileField({ formKey, errorId }: FileFieldProps) {
  const t = useTranslations("Chat.schema_form")
  const { control } = useFormContext()
  const { field } = useController({ control, name: formKey })
  // Read from the form on the first drawing only; after that the entry follows this state through
  // change.
  const [file, setFile] = useState(() => readFile(field.value))
  // What the intake is told must be up to date at once, not after the next drawing.
  const latest = useRef(file)
  const change = (next: ChatInputFile | undefined) => {
    latest.current = next
    setFile(next)
    field.onChange(toFileEntry(next))
  }
  // The ref keeps the object of the first drawing, where `file` would stay at its first value.
  // That is why setFiles reads `latest`.
  const taker = useRef<Pick<ChatInputHandle, "setFiles">>({
    setFiles(update) {
      const files = latest.current ? [latest.current] : []
      // The update works on a list, as in a message, but only its last file stays: a second one
      // replaces the first, and an empty list clears the field.
      const next = update(files).at(-1)
      if (next !== latest.current) change(next)
    }
  })
  const { onFiles, onFileRemoved, acceptedFiles } = useComposerFiles(taker, {
    productType: "workflow"
  })
  const picker = useRef<HTMLInputElement>(null)
  const button = useRef<HTMLElement | null>(null)

  if (file) {
    return (
      <ul className="flex">
        <AttachedFile
          file={file}
          onRemove={() => {
            onFileRemoved(file)
            change(undefined)
            // The button is not there while the file is shown, so focus waits for the next frame.
            requestAnimationFrame(() => button.current?.focus())
          }}
        />
      </ul>
    )
  }
  return (
    <>
      <input
        ref={picker}
        type="file"
        accept={acceptedFiles}
        className="hidden"
        onChange={({ target }) => {
          onFiles([...(target.files ?? [])])
          // Otherwise choosing the same file again would bring no change event.
          target.value = ""
        }}
      />
      <SivoButton
        ref={(element) => {
          button.current = element
          // Lets the form focus the button when this field has an error.
          field.ref(element)
        }}
        variant="secondary"
        icon={IconPlus}
        aria-describedby={errorId}
        onClick={() => picker.current?.click()}
      >
        {t("choose_file")}
      </SivoButton>
    </>
  )
}

/**
 * Gives undefined for null and for plain text, which includes the marker of a running upload.
 */
function readFile(entry: unknown): ChatInputFile | undefined {
  if (typeof entry !== "object" || entry === null) return undefined
  const { file: storageUrl, metadata } = entry as FileWithMetadata
  return buildUploadedLocalFile({
    ...metadata,
    localAttachmentId: storageUrl,
    type: "document",
    b64Data: "",
    storageUrl
  })
}

function toFileEntry(file: ChatInputFile | undefined): FileWithMetadata | typeof UPLOADING | null {
  if (file?.is !== "local-file") return null
  const { upload, name, mimeType, size } = file
  if (upload.status === "uploading") return UPLOADING
  const { reference } = upload
  // Any other kind of reference counts as no file, since the entry needs a storage URL.
  return reference.referenceType === "storage_url"
    ? { file: reference.storageUrl, metadata: { name, mimeType, size } }
    : null
}
