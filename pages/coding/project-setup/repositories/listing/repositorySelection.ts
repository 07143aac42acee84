import type { z } from "zod"
import type { RepositoryDraft } from "#shared/service/code/projects.ts"
import {
  decomposeRepositoryUrl,
  type GitProvider
} from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"

/** As a provider lists it. */
export type ProviderRepository = z.infer<
  CodeContract["gitProvider"]["listRepositories"]["output"]
>["repositories"][number]

/** What somebody has ticked, and at which provider. */
export interface RepositorySelection {
  readonly provider: GitProvider
  readonly repositories: readonly RepositoryDraft[]
}

/** As the provider's list names it. */
export const getRepoDraftFullName = ({
  repoOwner,
  repoName
}: Pick<RepositoryDraft, "repoOwner" | "repoName">): string => `${repoOwner}/${repoName}`

export function createRepoDraftFromGitProviderRepository({
  id,
  provider,
  cloneUrl,
  defaultBranch
}: ProviderRepository): RepositoryDraft {
  const found = decomposeRepositoryUrl(cloneUrl, { gitProvider: provider })
  if (!found.ok || found.gitProvider !== provider) {
    throw new Error("Expected repository URL to match its Git provider")
  }
  const { repoUrl, repoOwner, repoName } = found
  return { provider, repoId: id, repoUrl, repoOwner, repoName, defaultBranch }
}

/** Also one that no search shows any more can be taken out. Fails for one with another's address. */
export function toggleRepository(
  selected: readonly RepositoryDraft[],
  fullName: string,
  listed: readonly ProviderRepository[]
): readonly RepositoryDraft[] {
  const others = selected.filter((draft) => getRepoDraftFullName(draft) !== fullName)
  if (others.length < selected.length) return others
  const repository = listed.find((each) => each.fullName === fullName)
  return repository ? [...selected, createRepoDraftFromGitProviderRepository(repository)] : selected
}
