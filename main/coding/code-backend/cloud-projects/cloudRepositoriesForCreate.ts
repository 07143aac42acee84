/*
 * Turns what is known of a folder's git checkout into the repositories for a new cloud project:
 * none, or one on GitHub; a remote or branch that can't be used is refused as a bad request.
 */
import { TRPCError } from "@trpc/server"
import type { NewRepository, ResolvedRoot } from "#shared/service/code/projects.ts"
import {
  BUILT_IN_HOSTS_ONLY,
  decomposeRepositoryUrl
} from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"

/** The repositories of a cloud project that is made for a folder. Without a remote it has none. */
export function cloudRepositoriesForCreate({
  git
}: Pick<NonNullable<ResolvedRoot["root"]>, "git">): readonly NewRepository[] {
  if (!git?.githubRepoUrl) return []
  const repository = decomposeRepositoryUrl(git.githubRepoUrl, BUILT_IN_HOSTS_ONLY)
  if (!repository.ok || repository.gitProvider !== "github") {
    const message = "The selected directory remote is not supported."
    throw new TRPCError({ code: "BAD_REQUEST", message })
  }
  // Needs || and not ??, because a blank name trims to an empty string, which must also fall back
  // to the current branch.
  const defaultBranch = git.defaultBranch?.trim() || git.currentBranch?.trim()
  if (!defaultBranch) {
    const message = "The selected repository has no branch to use."
    throw new TRPCError({ code: "BAD_REQUEST", message })
  }
  return [{ repoUrl: repository.repoUrl, defaultBranch }]
}
