import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import type {
  DesktopFolderAccessChannels,
  LocalBridgeState
} from "#shared/desktop/computer-access/folderAccess.ts"
import type { ApprovalMode } from "#shared/desktop/files-layer/approvals.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { onValues } from "../rpc/index.ts"
import { valueOrThrow } from "./valueOrThrow.ts"

export type FolderAccessApi = ReturnType<typeof folderAccessApi>

/** Folders that people share with a chat. What fails rejects, mostly with a `DesktopFolderAccessError`. */
export function folderAccessApi(ipc: RpcRuntime<typeof DesktopFolderAccessChannels>) {
  return {
    pickLocalFolder: (chat: ChatReference) =>
      valueOrThrow(ipc.command("folderAccess.pick", { chat })),
    getLocalFolders: (chat: ChatReference) =>
      valueOrThrow(ipc.command("folderAccess.get", { chat })),
    /** Gives the folders that the chat has left. */
    removeLocalFolder: (chat: ChatReference, folderId: string) =>
      valueOrThrow(ipc.command("folderAccess.remove", { chat, folderId })),
    /** Folders that all chats of a project have. */
    getProjectFolders: (projectId: string) =>
      valueOrThrow(ipc.command("folderAccess.getOfProject", { projectId })),
    /** Gives the folders that the project has left. */
    removeProjectFolder: (projectId: string, folderId: string) =>
      valueOrThrow(ipc.command("folderAccess.removeFromProject", { projectId, folderId })),
    /** What the chat's next request says of this computer. */
    getLocalFolderForRequest: (chat: ChatReference, approvalMode: ApprovalMode) =>
      valueOrThrow(ipc.command("folderAccess.forRequest", { chat, approvalMode })),
    /** A new chat has its id: what was shared with its draft is the chat's from now on. */
    assignLocalFolder: (draftKey: string, chatId: string) =>
      valueOrThrow(ipc.command("folderAccess.assign", { draftKey, chatId })),
    /** Tells null while the chat's workspace has no connection to this computer. */
    subscribeLocalBridgeState: (
      chat: ChatReference,
      listener: (state: LocalBridgeState | null) => void
    ) => onValues(ipc.subscription("folderAccess.bridgeState", { chat }), listener)
  }
}
