/*
 * Offers two ways to hand over one picture, a file dialog behind a button and a drop on the group,
 * and both end in onFile. It keeps no file of its own: the parent checks the pick and passes back
 * the file to preview and the problem to show.
 */
import { useCallback, useRef } from "react"
import { CUSTOM_EMOJI_ALLOWED_CONTENT_TYPES } from "#shared/records/custom-emoji/limits.ts"
import { IconFaceSmile, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { FileProblem } from "./findFileProblem.ts"

export interface PictureFieldProps {
  readonly file: File | null
  readonly problem: FileProblem | null
  readonly onFile: (file: File) => void
}

/** Takes a picture from a dialog or a drop, and shows it as large as it will be, and larger. */
export function PictureField({ file, problem, onFile }: PictureFieldProps) {
  const t = useTranslations("CustomEmojis")
  const input = useRef<HTMLInputElement>(null)
  return (
    <div
      role="group"
      aria-label={t("dialog.picture")}
      onDragOver={(event) => event.preventDefault()}
      onDrop={(event) => {
        // Without this the browser would open the dropped file in place of the page.
        event.preventDefault()
        // Only the first of several dropped files is taken. The input's accept list doesn't apply
        // to drops, so the type has to be checked behind onFile.
        const [dropped] = event.dataTransfer.files
        if (dropped) onFile(dropped)
      }}
      className="flex items-center gap-3"
    >
      <span className="grid size-16 shrink-0 place-items-center rounded-card-md bg-muted p-2">
        {file ? (
          <Preview file={file} />
        ) : (
          <IconFaceSmile size={24} aria-hidden className="text-subtle" />
        )}
      </span>
      <span className="flex min-w-0 flex-col items-start gap-1">
        <SivoButton variant="secondary" onClick={() => input.current?.click()}>
          {t(file ? "dialog.choose_another" : "dialog.choose_picture")}
        </SivoButton>
        <span
          role="status"
          className={problem ? "text-ui-xs text-danger" : "text-ui-xs text-muted"}
        >
          {t(problem ?? "dialog.picture_hint")}
        </span>
      </span>
      <input
        ref={input}
        type="file"
        hidden
        accept={CUSTOM_EMOJI_ALLOWED_CONTENT_TYPES.join(",")}
        onChange={({ currentTarget }) => {
          // The file must be taken out before the value is cleared, since clearing empties the
          // list.
          const [chosen] = currentTarget.files ?? []
          // The same file can be chosen once more.
          currentTarget.value = ""
          if (chosen) onFile(chosen)
        }}
      />
    </div>
  )
}

/** The file itself, before anybody else has it. */
function Preview({ file }: { readonly file: File }) {
  // The callback keeps its identity until the file changes, so a plain render makes no new object
  // URL. For another file React runs the returned cleanup first, while src still holds the old
  // URL, and then sets the new one.
  const show = useCallback(
    (picture: HTMLImageElement) => {
      picture.src = URL.createObjectURL(file)
      return () => URL.revokeObjectURL(picture.src)
    },
    [file]
  )
  return <img ref={show} alt="" className="size-full object-contain" />
}
