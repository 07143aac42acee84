import { getLocalFolderMentionLabel } from "#shared/helpers/local-folders/index.ts"
import type { GitCheckout } from "#shared/service/code/projects.ts"
import {
  BUILT_IN_HOSTS_ONLY,
  decomposeRepositoryUrl,
  parseHttpUrl,
  type GitProvider
} from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import { toWebAddress } from "#shared/service/code/repositories/normalizeRepoUrl.ts"

export interface CheckoutDescription {
  readonly label: string
  /** Where people see the repository in a browser. */
  readonly href?: string
}

/** A remote may carry a password, and one that nobody knows says nothing: then the folder's name is shown. */
export function describeCheckout(
  { repoUrl, repoPath }: Pick<GitCheckout, "repoUrl" | "repoPath">,
  hosts: ReadonlyMap<string, GitProvider>
): CheckoutDescription {
  const address = repoUrl === null ? undefined : parseHttpUrl(toWebAddress(repoUrl))
  const gitProvider = address && hosts.get(address.hostname)
  const repository =
    address &&
    decomposeRepositoryUrl(address.href, gitProvider ? { gitProvider } : BUILT_IN_HOSTS_ONLY)
  if (!repository?.ok) return { label: getLocalFolderMentionLabel(repoPath) }
  return { label: `${repository.repoOwner}/${repository.repoName}`, href: repository.repoUrl }
}
