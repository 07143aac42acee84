/*
 * Draws an icon-only button with a down arrow; the caller does the scrolling and decides when the
 * button is there.
 */
import { IconArrowDown, SivoButton } from "../../design-system/index.ts"

export interface ChatScrollToBottomButtonProps {
  /**
   * The button shows no text, so this is the name that screen readers give it.
   */
  readonly label: string
  readonly onClick: () => void
}

/** Says that there is more below, and leads there. */
export function ChatScrollToBottomButton({ label, onClick }: ChatScrollToBottomButtonProps) {
  return (
    <SivoButton
      variant="secondary"
      shape="pill"
      mode="icon-only"
      icon={IconArrowDown}
      aria-label={label}
      onClick={onClick}
      className="animate-settle"
    />
  )
}
