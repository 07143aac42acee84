import { AppButtonLink } from "../../navigation/index.ts"

export interface PathStepProps {
  readonly href: string
  readonly label: string
}

/** A step of the way to a page, before the page's own name in the title bar. */
export const PathStep = ({ href, label }: PathStepProps) => (
  <span className="-ms-2.75 flex max-w-40 shrink-0 items-center">
    <AppButtonLink href={href} variant="ghost-muted" title={label} className="min-w-0 shrink">
      <span dir="auto" className="truncate">
        {label}
      </span>
    </AppButtonLink>
    <span aria-hidden className="text-ui-sm text-subtle">
      /
    </span>
  </span>
)
