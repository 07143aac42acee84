import { IconArrowTurnRight2 } from "../../../base/design-system/index.ts"
import { CustomEmojiText } from "../../../parts/markdown/index.ts"

interface ChildSessionAttributionProps {
  readonly sessionTitle: string
}

/** Names the session that something came of, where another one lists it. */
export const ChildSessionAttribution = ({ sessionTitle }: ChildSessionAttributionProps) => (
  <span className="flex min-w-0 items-center gap-1 text-muted">
    <IconArrowTurnRight2 size={12} aria-hidden className="shrink-0" />
    <span dir="auto" className="truncate">
      <CustomEmojiText text={sessionTitle} size="compact" />
    </span>
  </span>
)
