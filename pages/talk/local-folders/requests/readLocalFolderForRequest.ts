import type { QueryClient } from "@tanstack/react-query"
import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import type { ComputerAccess } from "#shared/desktop/computer-access/folderAccess.ts"
import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { USER_SESSION_QUERY_KEY } from "../../../service/account/index.ts"
import { settleApprovalMode } from "../approval-mode/approvalModeStores.ts"
import type { LocalFolderApi } from "../desktop/LocalFolderApi.ts"
import { readDesktopErrorCode } from "../desktop/reportLocalFolderFailure.ts"
import { openDraft } from "./draftFolders.ts"
import { localFolderQueryKey } from "./localFolderQueryKey.ts"

/** A message waits for it, but for no longer than that. */
const READ_LIMIT_MS = 5000

/** What a chat's request says of this computer. Nothing where there is nothing to say. */
export interface ComputerAccessPart {
  readonly computerAccess?: ComputerAccess
  /** The desktop shares folders, but not with the page that the request comes from. */
  readonly isComputerAccessUnasked?: true
  /** There may be folders, and nobody could tell. */
  readonly hasComputerAccessFailed?: true
  readonly computerAccessFailureCode?: string
}

export interface ReadForRequestOptions {
  readonly api: Pick<LocalFolderApi, "getLocalFolderForRequest"> | null
  readonly isUnasked: boolean
  readonly chat: ChatReference
  readonly queryClient: QueryClient
}

/** Never fails: without its folders a question is still a question. */
export async function readLocalFolderForRequest({
  api,
  isUnasked,
  chat,
  queryClient
}: ReadForRequestOptions): Promise<ComputerAccessPart> {
  if (!api) return isUnasked ? { isComputerAccessUnasked: true } : {}
  const userId = queryClient.getQueryData(USER_SESSION_QUERY_KEY)?.user.id
  // Nobody is signed in any more.
  if (userId === undefined) return {}
  try {
    openDraft(chat)
    const mode = settleApprovalMode(userId, chat)
    const { computerAccess, folders } = await withTimeout(
      READ_LIMIT_MS,
      api.getLocalFolderForRequest(chat, mode)
    )
    if (!computerAccess?.authorizedFoldersPending) {
      queryClient.setQueryData(localFolderQueryKey(chat), folders)
    }
    return computerAccess ? { computerAccess } : {}
  } catch (error) {
    logFailure("Failed to read the Local Folder for a request", { error })
    return { hasComputerAccessFailed: true, ...readComputerAccessFailureCode(error) }
  }
}

const readComputerAccessFailureCode = (
  error: unknown
): Pick<ComputerAccessPart, "computerAccessFailureCode"> => ({
  computerAccessFailureCode: readDesktopErrorCode(error)
})
