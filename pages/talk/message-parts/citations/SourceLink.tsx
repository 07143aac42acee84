import type { ComponentProps, KeyboardEvent } from "react"
import { parseWebUrl } from "#shared/desktop/links/index.ts"
import { cn } from "../../../base/design-system/index.ts"
import { AppLink } from "../../../service/navigation/index.ts"
import { useTrackExternalLinkClicked } from "../external-links/useTrackExternalLinkClicked.ts"

export interface SourceLinkProps extends Omit<ComponentProps<"a">, "href"> {
  readonly href?: string | null | undefined
  /** It has no address: a press opens it in the app. */
  readonly opensHere?: boolean
}

/** Leads to a page of the web, or to a document of a library. Without either it is text. */
export function SourceLink({ href, opensHere, onClick, ...elementProps }: SourceLinkProps) {
  const trackClick = useTrackExternalLinkClicked()
  if (opensHere) {
    return (
      <a
        role="button"
        tabIndex={0}
        onClick={onClick}
        onKeyDown={pressByKey}
        {...elementProps}
        className={cn("cursor-pointer", elementProps.className)}
      />
    )
  }
  if (href && /^\/libraries(?:\/|$)/.test(href)) {
    return <AppLink {...elementProps} href={href} onClick={onClick} />
  }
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

function pressByKey(event: KeyboardEvent<HTMLElement>): void {
  if (event.key !== "Enter" && event.key !== " ") return
  event.preventDefault()
  event.currentTarget.click()
}
