import { useRef, type KeyboardEvent } from "react"
import { SivoInput } from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"

export interface ChatTitleFieldProps {
  readonly title: string
  /** With null when the title stays. By key, the focus has nowhere to go yet. */
  readonly onClose: (title: string | null, isByKey: boolean) => void
}

/** Takes the place of a chat's row while the user gives the chat another title. */
export function ChatTitleField({ title, onClose }: ChatTitleFieldProps) {
  const t = useTranslations("Chat.left_panel")
  const isDone = useRef(false)
  const close = (next: string, isByKey: boolean): void => {
    // Leaving by key takes the focus away, which would close it again.
    if (isDone.current) return
    isDone.current = true
    onClose(next === title ? null : next, isByKey)
  }
  const handleKey = (event: KeyboardEvent<HTMLInputElement>): void => {
    event.stopPropagation()
    if (event.nativeEvent.isComposing) return
    if (event.key === "Enter") close(event.currentTarget.value.trim(), true)
    if (event.key === "Escape") close(title, true)
  }
  return (
    <SivoInput
      ref={takeFocus}
      size="sm"
      dir="auto"
      aria-label={t("title")}
      defaultValue={title}
      maxLength={200}
      onBlur={(event) => close(event.currentTarget.value.trim(), false)}
      onKeyDown={handleKey}
      className="h-7 w-full ps-7"
    />
  )
}

/** With all of its text chosen, so that typing replaces it. */
function takeFocus(field: HTMLInputElement | null): void {
  field?.focus()
  field?.select()
}
