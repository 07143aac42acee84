/*
 * Works out a session's folders and git state from the repositories of its project, each time it
 * is asked. Both lists keep the project's order, leave out entries without a `repoUrl`, and give
 * the same branch for every folder of a session.
 */
import type { Checkout, GitCheckout, RepositoryDraft } from "#shared/service/code/projects.ts"
import type { Coding } from "../Coding.ts"
import { isGone } from "../projects/repositories.ts"

const repositoriesOf = ({ projects, sessions }: Coding, sessionId: string): RepositoryDraft[] =>
  projects
    .find(sessions.find(sessionId).projectId)
    .repositories.filter((repository) => "repoUrl" in repository)

/** The session's machine has a folder for each repository of the project. */
export function checkoutsOf(coding: Coding, sessionId: string): Checkout[] {
  const { cwd } = coding.sessions.find(sessionId)
  return repositoriesOf(coding, sessionId).map(({ repoName }) => {
    const folder = `/workspace/${repoName}`
    return { cwd: folder, branch: branchOf(sessionId), isCurrent: folder === cwd }
  })
}

export const gitCheckoutsOf = (coding: Coding, sessionId: string): GitCheckout[] =>
  repositoriesOf(coding, sessionId).map((repository, index): GitCheckout => {
    const repoPath = `/workspace/${repository.repoName}`
    const isPrimary = index === 0
    // A repository that is gone gets an entry of its own instead of an error, so the others are
    // still reported. It can be the primary one, as that goes by place.
    if (isGone(repository)) {
      const message = "remote: Repository not found."
      return { ok: false, repoPath, isPrimary, repoUrl: null, message }
    }
    const { repoUrl, defaultBranch: baseBranch } = repository
    const branch = branchOf(sessionId)
    return { ok: true, repoPath, isPrimary, repoUrl, root: repoPath, branch, baseBranch }
  })

/**
 * An id that ends in "9f3c21ab" gives the branch "oska/9f3c21ab".
 */
const branchOf = (sessionId: string): string => `oska/${sessionId.slice(-8)}`
