/*
 * Shows an optional icon and an italic description in one row with the status role. A description
 * that is plain text also becomes the accessible label; other nodes can't be put in an attribute,
 * so the label is then left off.
 */
import type { ReactNode } from "react"
import { SivoTypographySpan, type IconComponent } from "../../../base/design-system/index.ts"

interface InlineActionProps {
  readonly icon?: IconComponent | undefined
  readonly description: ReactNode
}

/** A short line that says what the assistant was asked to do. */
export function InlineAction({ icon: Icon, description }: InlineActionProps) {
  return (
    <div
      role="status"
      aria-label={typeof description === "string" ? description : undefined}
      className="flex w-full items-center justify-start gap-2"
    >
      {Icon && <Icon aria-hidden strokeWidth={2} className="size-4 text-subtle" />}
      <SivoTypographySpan variant="subtle" weight="normal" italic>
        {description}
      </SivoTypographySpan>
    </div>
  )
}
