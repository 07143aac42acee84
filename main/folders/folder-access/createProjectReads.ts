import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import type { ReadProject } from "./effective/createFolderSnapshots.ts"
import type { AuthorizedFolders } from "./store/AuthorizedFolders.ts"

/** A service that takes longer counts as away, where the chat's project is known. */
const PROJECT_READ_LIMIT_MS = 500

export interface ProjectReadsOptions {
  readonly store: Pick<AuthorizedFolders, "readProjectFolders">
  /** Asks the service. Null for a chat of no project. */
  readonly findProjectId: (chatId: string) => Promise<string | null>
}

/** Finds the folders that a chat has from its project. While the service is away, the last answer counts. */
export function createProjectReads({ store, findProjectId }: ProjectReadsOptions): ReadProject {
  const known = new Map<string, string | null>()

  async function read(chatId: string): Promise<string | null> {
    const projectId = await findProjectId(chatId)
    known.set(chatId, projectId)
    return projectId
  }

  function find(chatId: string): Promise<string | null> {
    const found = read(chatId)
    const inTime = known.has(chatId) ? withTimeout(PROJECT_READ_LIMIT_MS, found) : found
    return inTime.catch(() => known.get(chatId) ?? null)
  }

  return async (key, owner) => {
    const projectId = "chatId" in key ? await find(key.chatId) : (key.projectId ?? null)
    return projectId === null ? null : store.readProjectFolders(projectId, owner)
  }
}
