/*
 * Draws an arrow as a round button and calls onClick when pressed; the icon is its only content,
 * so label alone gives it a name.
 */
import { IconArrowDown, SivoButton } from "../../base/design-system/index.ts"

export interface ChatScrollToBottomButtonProps {
  readonly label: string
  readonly onClick: () => void
}

/** Says that there is more below, and leads there. */
export function ChatScrollToBottomButton({ label, onClick }: ChatScrollToBottomButtonProps) {
  return (
    <SivoButton
      mode="icon-only"
      variant="secondary"
      shape="pill"
      icon={IconArrowDown}
      aria-label={label}
      onClick={onClick}
    />
  )
}
