import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import type { FolderAccessOwner } from "#shared/desktop/computer-access/FolderAccessOwner.ts"
import type { ApprovalMode } from "#shared/desktop/files-layer/approvals.ts"
import type { Logger } from "../../../base/telemetry/index.ts"
import type { AuthorizedFolders, FolderOffers, FolderSnapshots } from "../../folder-access/index.ts"
import type { ComputerAccessPolicy, FolderGrants } from "../../folder-rules/index.ts"
import type { ApprovalPromptList } from "../prompts/ApprovalPromptList.ts"

/** What the desk needs of the folders that people share. */
interface FoldersOfPeople extends Pick<FolderSnapshots, "readFolders">, FolderOffers {
  readonly store: Pick<AuthorizedFolders, "readSettingsFolders" | "addApprovedProtectedFiles">
  readonly grants: Pick<FolderGrants, "readDisplayHomePath">
  readonly readPolicy: () => Promise<Pick<ComputerAccessPolicy, "autoApproveAllowed">>
}

/** One session of a chat with the folders of this machine. */
export interface ApprovalDeskOptions {
  readonly prompts: ApprovalPromptList
  /** Whose session it is. */
  readonly owner: FolderAccessOwner
  /** A draft becomes a chat while the session goes on. */
  readonly readChat: () => ChatReference
  /** As the person has it now: a choice counts from the next ruling on. */
  readonly readApprovalMode: () => ApprovalMode
  readonly access: FoldersOfPeople
  /** What the app keeps for itself: nobody can approve changes there. */
  readonly listOskaDataFolders: () => readonly string[] | Promise<readonly string[]>
  /** Tells all sessions of the chat what it may read by now. */
  readonly shareApprovedFiles: (chat: ChatReference, files: readonly string[]) => void
  readonly readRequestIds: () => { readonly requestId: string; readonly chatId: string | null }
  readonly log: Logger
}
