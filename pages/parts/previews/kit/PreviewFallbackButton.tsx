import type { ReactNode } from "react"
import { SivoButton, type SivoButtonProps } from "../../../base/design-system/index.ts"

export interface PreviewFallbackButtonProps {
  readonly variant: SivoButtonProps["variant"]
  readonly isDisabled?: boolean
  readonly onClick: () => void
  readonly children: ReactNode
}

/** What can be done where a preview can't help. Its words stay whole in a narrow pane. */
export function PreviewFallbackButton({
  variant,
  isDisabled = false,
  onClick,
  children
}: PreviewFallbackButtonProps) {
  return (
    <SivoButton
      size="xs"
      variant={variant}
      isDisabled={isDisabled}
      onClick={onClick}
      className="h-auto min-h-6 max-w-full py-1 whitespace-normal wrap-anywhere"
    >
      {children}
    </SivoButton>
  )
}
