/*
 * Draws a card as a column with an optional heading above its content. The title is taken out of
 * the props and drawn here as an h4; an empty one leaves no heading and no gap.
 */
import { cn, SivoCard, SivoTypography } from "../../../base/design-system/index.ts"
import type { OwnProps } from "./OwnProps.ts"

interface LLMCardProps extends OwnProps {
  readonly title?: string | undefined
}

export function LLMCard({ title, className, children, ...ownProps }: LLMCardProps) {
  return (
    <SivoCard
      data-llm-ui-card
      data-llm-ui-fluid
      {...ownProps}
      className={cn("flex min-w-0 flex-col gap-3 p-4", className)}
    >
      {title && (
        <SivoTypography tag="h4" size="default" weight="semibold" className="wrap-anywhere">
          {title}
        </SivoTypography>
      )}
      {children}
    </SivoCard>
  )
}
