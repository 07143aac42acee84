import { useRef } from "react"
import { IconPlus, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export interface AttachButtonProps {
  /** Kinds and endings of files that the system's dialog offers. */
  readonly accept?: string | undefined
  readonly onFiles: (files: readonly File[]) => void
  /** The system's dialog gives the focus back to where it was. */
  readonly onBeforeDialog: () => void
}

export function AttachButton({ accept, onFiles, onBeforeDialog }: AttachButtonProps) {
  const t = useTranslations("Chat.chat_input")
  const input = useRef<HTMLInputElement>(null)
  return (
    <>
      <SivoButton
        variant="ghost"
        mode="icon-only"
        icon={IconPlus}
        aria-label={t("attach")}
        onClick={() => {
          onBeforeDialog()
          input.current?.click()
        }}
      />
      <input
        ref={input}
        type="file"
        multiple
        hidden
        accept={accept}
        onChange={({ currentTarget }) => {
          onFiles([...(currentTarget.files ?? [])])
          // The same file can be chosen again.
          currentTarget.value = ""
        }}
      />
    </>
  )
}
