import type { ComponentType } from "react"
import { sanitizeMarkdownUrl } from "#engines/markdown/index.ts"
import type { OwnProps } from "./OwnProps.ts"

export interface HostLinkProps extends OwnProps {
  readonly href?: string | undefined
  readonly target?: string | undefined
  readonly rel?: string | undefined
}

/** A link of the page that shows the interface. It decides how somebody leaves by it. */
export type HostLink = ComponentType<HostLinkProps>

interface LLMButtonLinkProps extends OwnProps {
  readonly href: string
}

export function createLLMButtonLink(ButtonLink: HostLink) {
  return function LLMButtonLink({ href, ...ownProps }: LLMButtonLinkProps) {
    const url = sanitizeMarkdownUrl(href)
    if (url === null) return <>{ownProps.children}</>
    return <ButtonLink {...ownProps} href={url} target="_blank" rel="noopener noreferrer" />
  }
}
