import { buttonVariants, cn } from "../../../base/design-system/index.ts"
import type { HostLink, HostLinks } from "../../../parts/generated-interface/index.ts"
import { MessageLink } from "../external-links/MessageLink.tsx"

const ButtonLink: HostLink = ({ className, ...linkProps }) => (
  <MessageLink
    {...linkProps}
    className={buttonVariants({ variant: "secondary" }).base({ className: cn("w-fit", className) })}
  />
)

/** Whoever leaves the app by a generated interface is asked, as by any link of an answer. */
export const hostLinks: HostLinks = { ButtonLink, Link: MessageLink }
