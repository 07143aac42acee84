import { useRef } from "react"
import { IconPlus, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export interface AttachButtonProps {
  /** Kinds and endings of files that the system's dialog offers. */
  readonly accept?: string | undefined
  readonly onFiles: (files: readonly File[]) => void
}

export function AttachButton({ accept, onFiles }: AttachButtonProps) {
  const t = useTranslations("Chat.chat_input")
  const input = useRef<HTMLInputElement>(null)
  return (
    <>
      <SivoButton
        variant="ghost"
        mode="icon-only"
        icon={IconPlus}
        aria-label={t("attach")}
        onClick={() => input.current?.click()}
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
