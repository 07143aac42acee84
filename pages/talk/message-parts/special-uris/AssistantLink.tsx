import type { ComponentProps } from "react"
import { ModuleLink, useModuleLinkCommands } from "../../../parts/links/index.ts"
import { MessageLink } from "../external-links/MessageLink.tsx"
import { isDesktopLink } from "./isDesktopLink.ts"

interface AssistantLinkProps extends ComponentProps<"a"> {
  /** The address as it was written, where `href` has only those that a page can follow. */
  readonly url?: string | undefined
}

/** A link of an answer or of a step: to a page, to a file, or to another program. */
export function AssistantLink({ url, ...linkProps }: AssistantLinkProps) {
  const canOpenFiles = useModuleLinkCommands()?.canOpenFiles
  const { href, className, onClick, children } = linkProps
  const address = (url ?? href)?.trim()
  if (!address || canOpenFiles === undefined || !isDesktopLink(address, canOpenFiles)) {
    return <MessageLink {...linkProps} />
  }
  return (
    <ModuleLink href={address} source="chat_link" className={className} onClick={onClick}>
      {children}
    </ModuleLink>
  )
}
