import { useEffect, useRef, useState } from "react"
import { SivoInput } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"

/** As much as the service keeps, in characters. */
const MAX_TITLE_LENGTH = 200

interface RenameCredentialProps {
  readonly title: string
  readonly onRename: (title: string) => void
  readonly onClose: () => void
}

/** In the place of the name. Enter and leaving the field keep what was typed, Escape doesn't. */
export function RenameCredential({ title, onRename, onClose }: RenameCredentialProps) {
  const t = useTranslations("Shared.connectors.credentials.actions")
  const [value, setValue] = useState(title)
  const field = useRef<HTMLInputElement>(null)
  useEffect(() => {
    // The menu that has led here holds the focus until it has gone.
    const frame = requestAnimationFrame(() => {
      field.current?.focus()
      field.current?.select()
    })
    return () => cancelAnimationFrame(frame)
  }, [])
  const isDone = useRef(false)
  const finish = (next: string): void => {
    // The field also loses the focus because it goes.
    if (isDone.current) return
    isDone.current = true
    if (next && next !== title) onRename(next)
    onClose()
  }
  return (
    <SivoInput
      ref={field}
      value={value}
      maxLength={MAX_TITLE_LENGTH}
      aria-label={t("renameLabel", { name: title })}
      onChange={({ target }) => setValue(target.value)}
      onKeyDown={({ key, nativeEvent }) => {
        if (nativeEvent.isComposing) return
        if (key === "Enter") finish(value.trim())
        if (key === "Escape") finish(title)
      }}
      onBlur={() => finish(value.trim())}
    />
  )
}
