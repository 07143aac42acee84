import { READ_SCOPES, type ReadScope } from "#shared/desktop/files-layer/readScopes.ts"
import { rulesOf, toSegments } from "../../mount-paths/index.ts"

/** Paths of the disk. */
export function listReadableFolders({
  readScope,
  homeFolder,
  authorizedFolders
}: {
  /** One that nobody knows is the narrowest. */
  readonly readScope: ReadScope | undefined
  readonly homeFolder: string
  readonly authorizedFolders: readonly string[]
}): readonly string[] {
  if (readScope === READ_SCOPES.wholeComputer) return ["/"]
  const home = readScope === READ_SCOPES.homeAndAuthorizedFolders ? [homeFolder] : []
  return [...home, ...authorizedFolders].filter(isNamedFolder)
}

/** "/" would open the whole computer, whatever the scope says. */
function isNamedFolder(path: string): boolean {
  return rulesOf(path).isAbsolute(path) && toSegments(path).length > 0
}
