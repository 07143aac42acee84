/*
 * Draws a link with an icon if its address leads to a numbered pull request, merge request or
 * issue on one of the given hosts, and as a plain anchor otherwise. Text that differs from the
 * address is kept.
 */
import type { ComponentProps } from "react"
import { IconMerge, IconTag, type IconComponent } from "../../design-system/index.ts"
import { MarkdownLinkIcon } from "../../markdown/index.ts"
import {
  parseRichLinkUrl,
  resolveGithubTarget,
  resolveGitlabTarget,
  type GitProviderHosts,
  type RichLinkTarget
} from "./gitTargets.ts"

export interface RichLinkProps extends ComponentProps<"a"> {
  readonly hosts: GitProviderHosts
}

/** A link that says of which repository a pull request or an issue is, where its text is the address. */
export function RichLink({ hosts, children, ...linkProps }: RichLinkProps) {
  const { href } = linkProps
  const url = parseRichLinkUrl(href, hosts)
  // A host that isn't among the GitHub ones is read by GitLab's rules.
  const target =
    url && (hosts.github.has(url.host) ? resolveGithubTarget : resolveGitlabTarget)(url)
  if (!target || !("number" in target)) return <a {...linkProps}>{children}</a>
  const Icon = icons[target.type]
  // Merge request 12 of group/app reads "group/app!12", an issue "group/app#12".
  const mark = target.type === "gitlab_merge_request" ? "!" : "#"
  return (
    <a {...linkProps}>
      <MarkdownLinkIcon renderIcon={(className) => <Icon className={className} />} />
      {children === href ? `${target.repoFullName}${mark}${target.number}` : children}
    </a>
  )
}

/**
 * A new numbered target type needs an entry here, or the lookup above no longer compiles.
 */
const icons: Readonly<Record<Exclude<RichLinkTarget["type"], "unsupported">, IconComponent>> = {
  github_pull_request: IconMerge,
  github_issue: IconTag,
  gitlab_merge_request: IconMerge,
  gitlab_issue: IconTag
}
