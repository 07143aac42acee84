import { cn } from "../../../base/design-system/index.ts"

/** Beside a text that names Slack. */
export const SlackLogoIcon = ({ className }: { readonly className?: string | undefined }) => (
  <img src="/images/slack.svg" alt="" className={cn("object-contain", className)} />
)
