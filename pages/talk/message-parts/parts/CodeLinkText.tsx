/*
 * Prepares a link for RichLinkText: its address, the approved hosts of each provider, and whether
 * the link is bare.
 */
import type { ReactNode } from "react"
import type { Link } from "#engines/markdown/index.ts"
import { RichLinkText, useApprovedGitProviderHosts } from "../../../parts/links/index.ts"

interface CodeLinkTextProps {
  readonly link: Link
  readonly children: ReactNode
}

/** What stands in a link that may lead to a pull request or an issue. */
export function CodeLinkText({ link, children }: CodeLinkTextProps) {
  const { github, gitlab } = useApprovedGitProviderHosts()
  const { url: href } = link
  const [text, ...rest] = link.children
  // Bare means that the only child is text equal to the address, so "[the plan](…)" is not.
  const isBare = text?.type === "text" && text.value === href && rest.length === 0
  const hosts = { github: toSet(github), gitlab: toSet(gitlab) }
  return (
    <RichLinkText href={href} hosts={hosts} isBare={isBare}>
      {children}
    </RichLinkText>
  )
}

/**
 * No host gives an empty set.
 */
const toSet = (host: string | undefined): ReadonlySet<string> => new Set(host ? [host] : [])
