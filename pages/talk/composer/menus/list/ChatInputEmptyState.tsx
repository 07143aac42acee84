/*
 * Draws a decorative picture with one message beneath it, centred in the space where a list has no
 * rows. The variant for a fruitless search only looks up its translated text and passes it to the
 * general component.
 */
import { cn } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import sittingCat from "./sitting-cat.svg"

export interface ChatInputEmptyStateProps {
  readonly message: string
  /**
   * Merged after the component's own classes, so that a caller can adjust the layout.
   */
  readonly className?: string | undefined
}

export function ChatInputEmptyState({ message, className }: ChatInputEmptyStateProps) {
  return (
    <div
      className={cn(
        "flex flex-1 flex-col items-center justify-center gap-2 p-4 text-center text-ui-sm text-muted",
        className
      )}
    >
      <img src={sittingCat} alt="" width={64} height={64} />
      <p className="max-w-full wrap-anywhere">{message}</p>
    </div>
  )
}

/** The search has found nothing. */
export function ChatInputEmptySearch() {
  const t = useTranslations("Chat.chat_input.empty_search")
  return <ChatInputEmptyState message={t("message")} />
}
