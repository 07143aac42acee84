/*
 * Draws a card with an optional logo, a title and, once there is one, the link in a read-only
 * field. Focusing the field selects the whole link, ready to be copied by hand.
 */
import type { ReactNode } from "react"
import { SivoInput } from "../../base/design-system/index.ts"

export interface ShareLinkCardProps {
  /**
   * Cut off when it is too long; the tooltip has it whole.
   */
  readonly title: string
  /** Null while there is none. */
  readonly link: string | null
  /**
   * Names the field for screen readers and isn't drawn.
   */
  readonly linkLabel: string
  readonly logo?: ReactNode
}

/** What is shared, and the link to it. */
export const ShareLinkCard = ({ title, link, linkLabel, logo }: ShareLinkCardProps) => (
  <div className="flex items-center gap-3 rounded-card-md px-3 py-2.5 inset-ring inset-ring-default">
    {logo}
    <div className="min-w-0 flex-1">
      <div dir="auto" title={title} className="truncate font-medium">
        {title}
      </div>
      {link !== null && (
        <SivoInput
          readOnly
          dir="ltr"
          variant="unstyled"
          value={link}
          aria-label={linkLabel}
          onFocus={(event) => event.target.select()}
          className="w-full truncate text-subtle"
        />
      )}
    </div>
  </div>
)
