/*
 * Shows the repository of a checkout, as a link if `describeCheckout` finds a web address and as
 * plain text otherwise. The title holds the local path in both cases.
 */
import type { GitCheckout } from "#shared/service/code/projects.ts"
import { ModuleLink } from "../../../../parts/links/index.ts"
import { describeCheckout } from "./describeCheckout.ts"
import { useGitProviderHosts } from "./useGitProviderHosts.ts"

export interface SessionRepositoryNameProps {
  readonly checkout: Pick<GitCheckout, "repoUrl" | "repoPath">
}

/** In which repository the agent works. */
export function SessionRepositoryName({ checkout }: SessionRepositoryNameProps) {
  const { label, href } = describeCheckout(checkout, useGitProviderHosts())
  // The fixed direction keeps owner and name in order in a right-to-left interface.
  return (
    <span dir="ltr" title={checkout.repoPath} className="truncate">
      {href === undefined ? (
        label
      ) : (
        <ModuleLink href={href} source="session_repository" className="text-inherit no-underline">
          {label}
        </ModuleLink>
      )}
    </span>
  )
}
