import { useRef, useState } from "react"
import { cn } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useCustomEmojiCatalog } from "../../parts/markdown/index.ts"
import { CustomEmojiTitleInput } from "../composer/index.ts"

export interface ChatTitleFieldProps {
  readonly title: string
  /** With null when the title stays. By key, the focus has nowhere to go yet. */
  readonly onClose: (title: string | null, isByKey: boolean) => void
  readonly className?: string
}

const MAX_LENGTH = 200

/** Takes the place of a chat's title while the user gives the chat another one. */
export function ChatTitleField({ title, onClose, className }: ChatTitleFieldProps) {
  const t = useTranslations("Chat.header")
  const { emojis = {} } = useCustomEmojiCatalog()
  // The service may find a title meanwhile, and whoever changes nothing keeps that.
  const [before] = useState(title)
  const [value, setValue] = useState(title)
  const isDone = useRef(false)
  const close = (isKept: boolean, isByKey: boolean): void => {
    // Leaving by key takes the focus away, which would close it again.
    if (isDone.current) return
    isDone.current = true
    const next = value.trim()
    onClose(isKept && next !== before ? next : null, isByKey)
  }
  return (
    // A row of the sidebar has keys of its own.
    <div dir="auto" className="min-w-0" onKeyDown={(event) => event.stopPropagation()}>
      <CustomEmojiTitleInput
        label={t("title")}
        value={value}
        onChange={setValue}
        catalog={emojis}
        maxLength={MAX_LENGTH}
        hasAutoFocus
        onBlur={() => close(true, false)}
        onKeyDown={({ key }) => {
          if (key !== "Enter" && key !== "Escape") return false
          close(key === "Enter", true)
          return true
        }}
        className={cn(
          "h-7 [scrollbar-width:none] overflow-x-auto rounded-control bg-card px-2.25 py-1.25 text-ui-sm text-default inset-ring inset-ring-control",
          "outline-offset-[-1px] outline-(--border-focus) focus-within:outline-2 focus-within:outline-solid [&_.ProseMirror]:w-max [&_.ProseMirror]:min-w-full [&_.ProseMirror]:whitespace-pre",
          className
        )}
      />
    </div>
  )
}
