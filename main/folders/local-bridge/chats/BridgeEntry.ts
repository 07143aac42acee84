import { type ChatReference, toChatId } from "#shared/desktop/computer-access/ChatReference.ts"
import type { FolderAccessOwner } from "#shared/desktop/computer-access/FolderAccessOwner.ts"
import type { FilesLayerProcessTransport } from "../../files-layer-host/index.ts"
import type { SessionFolders } from "../../folder-access/index.ts"
import type { LocalBridgeDesktopSession } from "../session/LocalBridgeDesktopSession.ts"
import type { OpenFailed } from "../session/sessionEvents.ts"

export type BridgeFilesLayer = Omit<FilesLayerProcessTransport, "onclose">

/** A session that is opening or open, and all that belongs to it. */
export interface BridgeEntry {
  /** By which the chat's request names the session. */
  readonly requestId: string
  /** A draft becomes a chat while the session goes on. */
  chat: ChatReference
  readonly owner: FolderAccessOwner
  /** In epoch milliseconds. */
  readonly startedAt: number
  /** Of the sign-in under which it began. */
  readonly authSessionVersion: string | number | null
  /** Its end is in the log, and nothing that comes later counts. */
  isEnded: boolean
  /** Null while it opens. */
  session: LocalBridgeDesktopSession | null
  /** Null until it exists. */
  filesLayer: BridgeFilesLayer | null
  /** Came while the session opened. */
  assignedChatId: string | null
  /** Given last. */
  folders: SessionFolders
  /** They changed before there was a files layer. */
  hasMissedFolders: boolean
  /** Likewise. */
  missedApprovedProtectedFiles: readonly string[] | null
  openFailure: OpenFailed | null
  attemptCount: number
  dropCount: number
  /** Ends what still opens. */
  readonly opening: AbortController
}

export function makeEntry(
  known: Pick<BridgeEntry, "requestId" | "chat" | "owner" | "authSessionVersion">
): BridgeEntry {
  return {
    ...known,
    startedAt: Date.now(),
    isEnded: false,
    session: null,
    filesLayer: null,
    assignedChatId: null,
    folders: { authorizedFolders: [], windowsAuthorizedFolders: [] },
    hasMissedFolders: false,
    missedApprovedProtectedFiles: null,
    openFailure: null,
    attemptCount: 0,
    dropCount: 0,
    opening: new AbortController()
  }
}

/** The workspace knows the chat before the page has told what became of its draft. */
export const readChatId = ({
  chat,
  session
}: Pick<BridgeEntry, "chat" | "session">): string | null =>
  toChatId(chat) ?? session?.chatId ?? null
