import type { ComponentProps } from "react"
import { parseWebUrl } from "#shared/desktop/links/index.ts"
import { useTrackExternalLinkClicked } from "../external-links/useTrackExternalLinkClicked.ts"

interface SourceLinkProps extends Omit<ComponentProps<"a">, "href"> {
  readonly href: string | null | undefined
}

/** Leads to a page of the web. Without one it is text. */
export function SourceLink({ href, onClick, ...elementProps }: SourceLinkProps) {
  const trackClick = useTrackExternalLinkClicked()
  if (!href || !parseWebUrl(href)) {
    // What is no link needs a role to have a name.
    const role = elementProps["aria-label"] === undefined ? undefined : "note"
    return <a role={role} onClick={onClick} {...elementProps} />
  }
  return (
    <a
      {...elementProps}
      href={href}
      target="_blank"
      rel="noopener noreferrer"
      onClick={(event) => {
        onClick?.(event)
        trackClick(href)
      }}
    />
  )
}
