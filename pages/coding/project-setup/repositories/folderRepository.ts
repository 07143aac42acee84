import type { ResolvedRoot } from "#shared/service/code/projects.ts"
import {
  BUILT_IN_HOSTS_ONLY,
  decomposeRepositoryUrl,
  type GitProvider
} from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import { useCodeQuery } from "../../../service/code-procedures/index.ts"

export interface FolderRepository {
  readonly provider?: GitProvider
  /** "owner/name", or the folder's name where the remote tells nothing. */
  readonly label: string
}

/** Branches and remotes seldom change, and people come back to the window often. */
const FOLDER_REPOSITORY_STALE_MS = 60_000

/** Undefined for a folder that is no checkout. An address never shows as a whole: it may hold a password. */
export function folderRepository({
  directoryName,
  git
}: Pick<NonNullable<ResolvedRoot["root"]>, "directoryName" | "git">): FolderRepository | undefined {
  if (!git) return undefined
  const found = git.githubRepoUrl && decomposeRepositoryUrl(git.githubRepoUrl, BUILT_IN_HOSTS_ONLY)
  return found && found.ok
    ? { provider: found.gitProvider, label: `${found.repoOwner}/${found.repoName}` }
    : { label: directoryName }
}

/** What a folder of this machine is. Nobody is asked without a path. */
export const useResolvedRoot = (directoryPath: string | undefined) =>
  useCodeQuery(
    ({ projectLinks }) =>
      projectLinks.resolveRoot.queryOptions({ rootPath: directoryPath ?? "", readOnly: true }),
    { isEnabled: directoryPath !== undefined, staleTime: FOLDER_REPOSITORY_STALE_MS }
  )

export function useFolderRepository(
  directoryPath: string | undefined
): FolderRepository | undefined {
  const root = useResolvedRoot(directoryPath).data?.root
  return root && folderRepository(root)
}
