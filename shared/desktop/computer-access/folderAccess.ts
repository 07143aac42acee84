import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import { APPROVAL_MODES } from "../files-layer/approvals.ts"
import { ChatReference } from "./ChatReference.ts"

/** A folder in a chat's list. */
export const ShownFolder = Schema.Struct({
  folderId: Schema.String,
  displayPath: Schema.String,
  /** False when it was moved, replaced or unplugged. */
  isAvailable: Schema.Boolean,
  /** The assistant doesn't get it, since it lies in an excluded one. */
  isExcluded: Schema.optionalKey(Schema.Literal(true)),
  /** Absent for a folder of the chat itself. */
  source: Schema.optionalKey(Schema.Literals(["project", "settings", "excluded"]))
})
export type ShownFolder = typeof ShownFolder.Type

const ShownFolders = Schema.Array(ShownFolder)

/** What a request tells the service of this computer. The service keeps it with the message. */
export const ComputerAccess = Schema.Struct({
  /** Of the connection on which this computer waits for the workspace of the request. */
  requestId: Schema.optionalKey(Schema.String),
  computerName: Schema.optionalKey(Schema.String),
  /** The person's home as the system names it, since folders begin with "~". */
  homePath: Schema.optionalKey(Schema.String),
  authorizedFolders: Schema.Array(Schema.Struct({ displayPath: Schema.String })),
  /** Of the chat, whose changes the person has taken back: the assistant would count on them. */
  undoneToolCallIds: Schema.optionalKey(Schema.Array(Schema.String)),
  /** The folders are still being looked at, and the list is empty. */
  authorizedFoldersPending: Schema.optionalKey(Schema.Literal(true))
})
export type ComputerAccess = typeof ComputerAccess.Type

export const FolderAccessForRequest = Schema.Struct({
  /** Absent when the assistant may not come to this computer at all. */
  computerAccess: Schema.optionalKey(ComputerAccess),
  folders: ShownFolders
})
export type FolderAccessForRequest = typeof FolderAccessForRequest.Type

/** Why a folder can't be shared. */
export const folderRefusals = [
  /** It holds the whole home, or what the system needs. */
  "too_broad",
  /** Its name can't be shown as it is. */
  "unsupported_path",
  "excluded",
  /** The chat has as many as it can have. */
  "too_many"
] as const
export type FolderRefusal = (typeof folderRefusals)[number]

export const FolderPick = Schema.Union([
  Schema.Struct({
    status: Schema.Literal("picked"),
    /** Whose folders they are by now: the draft may have become a chat meanwhile. */
    chat: ChatReference,
    folders: ShownFolders
  }),
  Schema.Struct({ status: Schema.Literal("cancelled") }),
  Schema.Struct({ status: Schema.Literal("refused"), reason: Schema.Literals(folderRefusals) })
])
export type FolderPick = typeof FolderPick.Type

/** How the connection between a chat's workspace and this computer is. */
export const LocalBridgeState = Schema.Literals([
  "connected",
  "reconnecting",
  /** The workspace needs it no more. */
  "ended",
  "failed"
])
export type LocalBridgeState = typeof LocalBridgeState.Type

/** What pages learn of a failure. Its cause stays in this machine's log. */
export class DesktopFolderAccessError extends Schema.TaggedError<DesktopFolderAccessError>()(
  "DesktopFolderAccessError",
  {
    /** "sender_refused", "signed_out", "chat_already_known", or the system's own, such as "ENOENT". */
    code: Schema.String
  }
) {}

const Id = Schema.String.check(Schema.isUUID())
const error = DesktopFolderAccessError

/** Folders that people share with a chat of the work surface, whose pages alone are answered. */
export class DesktopFolderAccessChannels extends RpcGroup.make(
  /** Has the person pick a folder for the chat. */
  Rpc.make("folderAccess.pick", {
    payload: { chat: ChatReference },
    success: FolderPick,
    error
  }),
  Rpc.make("folderAccess.get", { payload: { chat: ChatReference }, success: ShownFolders, error }),
  /** Gives what the chat has left. */
  Rpc.make("folderAccess.remove", {
    payload: { chat: ChatReference, folderId: Id },
    success: ShownFolders,
    error
  }),
  /** The draft is a chat now, which takes its folders, connections and questions along. */
  Rpc.make("folderAccess.assign", { payload: { draftKey: Id, chatId: Id }, error }),
  /** Folders that all chats of a project have. */
  Rpc.make("folderAccess.getOfProject", {
    payload: { projectId: Schema.String },
    success: ShownFolders,
    error
  }),
  /** Gives what the project has left. */
  Rpc.make("folderAccess.removeFromProject", {
    payload: { projectId: Schema.String, folderId: Id },
    success: ShownFolders,
    error
  }),
  /** What the chat's next request says of this computer. */
  Rpc.make("folderAccess.forRequest", {
    payload: { chat: ChatReference, approvalMode: Schema.Literals(Object.values(APPROVAL_MODES)) },
    success: FolderAccessForRequest,
    error
  }),
  /** Null while there is no connection, and after it was given up. */
  Rpc.make("folderAccess.bridgeState", {
    payload: { chat: ChatReference },
    success: Schema.NullOr(LocalBridgeState),
    error,
    stream: true
  })
) {}
