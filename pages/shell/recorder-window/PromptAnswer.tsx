/*
 * A small button for an answer; `min-w-0` lets it shrink in a flex row, so that `truncate` can cut
 * the text.
 */
import { SivoButton } from "../../base/design-system/index.ts"

export interface PromptAnswerProps {
  readonly variant: "primary" | "secondary"
  readonly onClick: () => void
  readonly children: string
}

/** Long words end before they leave the card. */
export function PromptAnswer({ children, ...props }: PromptAnswerProps) {
  return (
    <SivoButton {...props} size="sm" className="min-w-0">
      <span className="truncate">{children}</span>
    </SivoButton>
  )
}
