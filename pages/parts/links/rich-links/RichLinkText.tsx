import type { ReactNode } from "react"
import { IconMerge, IconTag, type IconComponent } from "../../../base/design-system/index.ts"
import { MarkdownLinkIcon } from "../../markdown/index.ts"
import {
  parseRichLinkUrl,
  resolveGithubTarget,
  resolveGitlabTarget,
  type GitProviderHosts,
  type RichLinkTarget
} from "./gitTargets.ts"

export interface RichLinkTextProps {
  readonly href: string | undefined
  readonly hosts: GitProviderHosts
  /** The text of the link is nothing but its address. */
  readonly isBare: boolean
  /** The link as it was written. */
  readonly children: ReactNode
}

/** Stands in a link: says of which repository a pull request or an issue is, where the text is the address. */
export function RichLinkText({ href, hosts, isBare, children }: RichLinkTextProps) {
  const url = parseRichLinkUrl(href, hosts)
  const target =
    url && (hosts.github.has(url.host) ? resolveGithubTarget : resolveGitlabTarget)(url)
  if (!target || !("number" in target)) return children
  const Icon = icons[target.type]
  const mark = target.type === "gitlab_merge_request" ? "!" : "#"
  return (
    <>
      <MarkdownLinkIcon renderIcon={(className) => <Icon className={className} />} />
      {isBare ? `${target.repoFullName}${mark}${target.number}` : children}
    </>
  )
}

const icons: Readonly<Record<Exclude<RichLinkTarget["type"], "unsupported">, IconComponent>> = {
  github_pull_request: IconMerge,
  github_issue: IconTag,
  gitlab_merge_request: IconMerge,
  gitlab_issue: IconTag
}
