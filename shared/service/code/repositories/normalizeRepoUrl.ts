import type { CloudProject, RepositoryDraft } from "../projects.ts"
import { decomposeRepositoryUrl, type ProviderSource } from "./decomposeRepositoryUrl.ts"

/** "git@host:owner/name.git", as a remote of a folder reads. */
const SSH_FORM = /^(?:ssh:\/\/)?git@([^:/]+)[:/]([^/]+)\/(.+?)(?:\.git)?\/?$/
/** Before a whole path: the web has another one. */
const SSH_PORT = /(?<=^ssh:\/\/git@[^:/]+):\d+(?=\/[^/]+\/.)/

/** The same text for all spellings of one repository's address. */
export function normalizeRepoUrl(value: string, source: ProviderSource): string | undefined {
  const repository = decomposeRepositoryUrl(toWebAddress(value), source)
  return repository.ok ? repository.repoUrl.toLowerCase() : undefined
}

/** Folders are often cloned over SSH. Any other address stays as it is. */
export function toWebAddress(remote: string): string {
  const ssh = SSH_FORM.exec(remote.trim().replace(SSH_PORT, ""))
  return ssh ? `https://${ssh[1]}/${ssh[2]}/${ssh[3]}` : remote
}

/** Whether one of the project's repositories in the cloud is this one. */
export function projectContainsRepo(
  project: Pick<CloudProject, "repositories">,
  repoUrl: string
): boolean {
  return project.repositories.filter(isCloudProjectRepository).some((repository) => {
    const source = { gitProvider: repository.provider }
    const wanted = normalizeRepoUrl(repoUrl, source)
    return wanted !== undefined && wanted === normalizeRepoUrl(repository.repoUrl, source)
  })
}

/** The others are folders of somebody's machine. */
export const isCloudProjectRepository = (
  repository: CloudProject["repositories"][number]
): repository is RepositoryDraft => "repoUrl" in repository
