/*
 * Connects the sessions that let a chat's workspace reach shared folders with the signed-in
 * account, the folder store, approvals and undo. One sessions object, made with the layer, stands
 * behind all methods. Opening a bridge gives it an entry and two callbacks, one that reads the
 * folders and one that builds a files layer for the entry. An account change ends the sessions of
 * other owners, and the end of the layer's scope closes the object.
 */
import { Context, Effect, Layer, Queue, Stream } from "effect"
import { randomUUID } from "node:crypto"
import { join, win32 } from "node:path"
import { connectToPrivateHost, type PrivateHost, type Session } from "#desktop-shell"
import {
  chatApprovalModeStore,
  chatReadsOnlySharedStore,
  type ScopeOfChoice
} from "#shared/desktop/computer-access/chatChoices.ts"
import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import type { LocalBridgeState } from "#shared/desktop/computer-access/folderAccess.ts"
import { isSameOwner } from "#shared/desktop/computer-access/FolderAccessOwner.ts"
import type { ReadRules } from "#shared/desktop/files-layer/messages.ts"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { READ_SCOPES } from "#shared/desktop/files-layer/readScopes.ts"
import type {
  LocalSyncedStoreDefinition,
  LocalSyncedStoreRuntime
} from "#shared/desktop/synced-store/index.ts"
import { build, DesktopApp, getUnsavedMeetingsFolder } from "../../base/app/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { appId } from "../../desktop/linux-desktop/index.ts"
import {
  AuthService,
  createWsHandshakes,
  readClientEnv,
  resolveServiceURL
} from "../../service/account/index.ts"
import { createTransferUploader } from "../../service/storage-transfer/index.ts"
import { ApprovalPrompts, createApprovalDesk } from "../approvals/index.ts"
import {
  createCopiedFilesDownloader,
  createFilesLayerEnvironment,
  createFilesLayerProcessTransport
} from "../files-layer-host/index.ts"
import {
  FolderAccess,
  type FolderSnapshot,
  type LocalBridgeOpening,
  type LocalBridges as FolderBridges,
  listGrantedFolders,
  listOskaDataFolders,
  type SessionFolders
} from "../folder-access/index.ts"
import { resolveRequestReadScope } from "../folder-rules/index.ts"
import { ChangeSetUndos } from "../undo-rows/index.ts"
import { type BridgeEntry, type BridgeFilesLayer, readChatId } from "./chats/BridgeEntry.ts"
import { LocalBridgeSessions } from "./chats/LocalBridgeSessions.ts"
import { OpenBridgeChats } from "./chats/OpenBridgeChats.ts"
import { startWithFirstCall } from "./chats/startWithFirstCall.ts"

interface Bridges extends FolderBridges {
  /** The state, then each change. */
  readonly localBridgeStates: (chat: ChatReference) => Stream.Stream<LocalBridgeState | null>
}

export interface LocalBridgesOptions {
  /** Requests with the account's token. */
  readonly service: Pick<Session, "fetch">
  /**
   * Used just for the web socket handshakes, next to the cookies of the app's session.
   */
  readonly privateHosts: readonly PrivateHost[]
  readonly syncedStores: LocalSyncedStoreRuntime
}

/** Lets the workspaces of chats reach what people have shared with them. */
export class LocalBridges extends Context.Service<LocalBridges, Bridges>()(
  "local-bridge/LocalBridges"
) {
  static readonly layer = (options: LocalBridgesOptions) =>
    Layer.effect(LocalBridges, makeLocalBridges(options))
}

/**
 * Runs when the layer is built and needs its scope: the finalizer and the account watch below both
 * end with it.
 */
const makeLocalBridges = Effect.fnUntraced(function* ({
  service,
  privateHosts,
  syncedStores
}: LocalBridgesOptions) {
  const app = yield* DesktopApp
  const access = yield* FolderAccess
  const prompts = yield* ApprovalPrompts
  const undos = yield* ChangeSetUndos
  const { accountChanges, forgetWith, getSessionUnsafe } = yield* AuthService
  const log = getLogger("LocalFolder")
  const upload = createTransferUploader({ session: service, readClientEnv })
  const download = createCopiedFilesDownloader({ session: service, readClientEnv })
  const env = createFilesLayerEnvironment({
    platform: process.platform,
    temporaryDirectory: app.paths.temp,
    windowsDirectory: process.env["SystemRoot"]
  })
  const sessions = new LocalBridgeSessions({
    getBaseUrl: () => resolveServiceURL("").href,
    // Null while there is no session. It is a function, so a later sign-in shows without making
    // the sessions object anew.
    getAuthSessionVersion: () => getSessionUnsafe()?.version ?? null,
    buildWendleWsHandshakeOptions: createWsHandshakes({
      cookies: app.session.cookies,
      privateHosts,
      connectToPrivateHost
    }),
    sendDebugEvent: access.debugEvents.send,
    openChats: new OpenBridgeChats(join(app.paths.userData, "local-bridges.json"))
  })

  // Whoever comes next finds no way to the folders of whoever was here.
  const endAll = Effect.sync(() => sessions.endSessions(() => true))
  yield* Effect.addFinalizer(() => Effect.sync(() => sessions.close()))
  yield* forgetWith(endAll)
  // Forked, because the stream of changes may go on as long as the app and the layer must not wait
  // for its end. The test is negated: sessions of the account that is now there stay open, so
  // hearing of the same account again cuts nothing off.
  yield* Effect.forkScoped(
    Stream.runForEach(accountChanges, (account) =>
      Effect.sync(() => sessions.endSessions(({ owner }) => !isSameOwner(owner, account)))
    )
  )

  // Builds what one entry's calls run through. The policy and the app's data folders are read once
  // here and stay as they are for the life of the files layer, while rules, approval mode and ids
  // are read through functions. If one of the three reads fails, no files layer comes of it.
  async function createFilesLayer(
    entry: Readonly<BridgeEntry>,
    { owner, approvalMode }: LocalBridgeOpening
  ): Promise<BridgeFilesLayer> {
    const [undoFolder, policy, oskaDataFolders] = await Promise.all([
      undos.openUndoFolder(owner),
      access.readPolicy(),
      listOskaDataFolders({
        paths: app.paths,
        appId,
        recordingFolders: [getUnsavedMeetingsFolder(app.paths.userData)]
      })
    ])
    // Reads the choice of the chat and the owner's settings at each call, so that a change counts
    // without a new files layer. A chat that reads shared folders only gets that scope whatever
    // the owner's general setting says; otherwise that setting and the policy decide together.
    const readRules = (): ReadRules => ({
      readScope: readChoice(chatReadsOnlySharedStore, entry)
        ? READ_SCOPES.authorizedFolders
        : resolveRequestReadScope(access.store.readReadScope(owner), policy),
      settingsExcludedPaths: access.store
        .readSettingsFolders(owner)
        .excluded.map(({ absolutePath }) => absolutePath)
    })
    const readRequestIds = () => ({ requestId: entry.requestId, chatId: readChatId(entry) })
    const desk = createApprovalDesk({
      prompts,
      owner,
      readChat: () => entry.chat,
      // What the chat has stored wins. The mode that came with the opening counts only while
      // nothing is stored.
      readApprovalMode: () => readChoice(chatApprovalModeStore, entry) ?? approvalMode,
      access,
      listOskaDataFolders: () => oskaDataFolders,
      shareApprovedFiles: (chat, files) =>
        sessions.setLocalBridgeSessionsApprovedProtectedFiles(chat, files),
      readRequestIds,
      log
    })
    const { authorizedFolders } = entry.folders
    // The home folder goes in with the shared ones, so that on Windows its drive has a name even
    // when nothing on it is shared.
    const filesLayer = createFilesLayerProcessTransport({
      ...desk,
      folderPath: mountedRootOf([app.paths.home, ...authorizedFolders]),
      inputs: {
        authorizedFolders,
        homeFolder: app.paths.home,
        excludedPaths: policy.excludedPaths,
        oskaDataFolders
      },
      approvedProtectedFiles: access.store.readApprovedProtectedFiles(entry.chat, owner),
      undoFolder,
      fork: () =>
        app.startHelper(join(build.mainFolder, "files-layer.js"), { name: "files-layer", env }),
      upload,
      download,
      moveToTrash: (path) => app.files.trash(path),
      readRequestIds,
      reportDebugEvent: access.debugEvents.send,
      log
    })
    return startWithFirstCall(filesLayer, readRules)
  }

  // A const that createFilesLayer uses further up. That works because no bridge can be opened
  // before the methods below are returned, and by then it is set. Choices are kept per user and
  // chat, so both come from the entry.
  const readChoice = <Value>(
    choice: LocalSyncedStoreDefinition<Value, ScopeOfChoice>,
    { owner, chat }: Readonly<BridgeEntry>
  ): Value => syncedStores.getLocalSyncedStore(choice, owner.userId, chat).getItem()

  return LocalBridges.of({
    openLocalBridge(opening) {
      const { chat, owner } = opening
      const requestId = randomUUID()
      // The snapshot from the opening serves the first read only. With null there, even the first
      // read goes to the store.
      let next: Promise<FolderSnapshot> | null = opening.snapshot
      sessions.open(
        { chat, owner, requestId },
        {
          // Clears the snapshot before waiting for it, so two reads at once can't both take it,
          // and a snapshot that failed isn't used a second time. Later reads start from the chat
          // of the opening, which may have been a draft, hence the step through followDraft.
          async readFolders() {
            const snapshot = next ?? access.readFolders(access.store.followDraft(chat), owner)
            next = null
            return toSessionFolders(await snapshot)
          },
          createFilesLayer: (entry) => createFilesLayer(entry, opening)
        }
      )
      return requestId
    },
    hasLocalBridgeSessions: (chatId) => sessions.hasLocalBridgeSessions(chatId),
    assignLocalBridgeSessionsToChat: (draftKey, chatId) =>
      sessions.assignLocalBridgeSessionsToChat(draftKey, chatId),
    setLocalBridgeSessionsFolders: (chat, folders, windowsFolders) =>
      sessions.setLocalBridgeSessionsFolders(chat, folders, windowsFolders),
    // Each run of the stream follows the chat on its own, and stops following when it ends or is
    // interrupted. The listener is a plain callback outside any effect, so it has to offer to the
    // queue synchronously.
    localBridgeStates: (chat) =>
      Stream.callback((queue) =>
        Effect.acquireRelease(
          Effect.sync(() =>
            sessions.states.follow(chat, (state) => void Queue.offerUnsafe(queue, state))
          ),
          (stop) => Effect.sync(stop)
        )
      )
  })
})

/**
 * The second list holds only folders that have a descriptor, so the two don't match by index:
 * three folders, one with a descriptor, give lists of three and one.
 */
function toSessionFolders(snapshot: FolderSnapshot): SessionFolders {
  const folders = listGrantedFolders(snapshot)
  return {
    authorizedFolders: folders.map(({ absolutePath }) => absolutePath),
    windowsAuthorizedFolders: folders.flatMap(({ windowsDescriptor }) => windowsDescriptor ?? [])
  }
}

/** Everything is named from the root, so that a folder that is shared later has a name, too. */
function mountedRootOf(folders: readonly string[]): MountedRoot {
  if (process.platform !== "win32") return "/"
  // Drive letters are made upper case before the Set drops repeats: "C:\Users\a", "d:\work" and
  // "c:\b" give C and D, in the order in which they first occur.
  const drives = folders.map((folder) => win32.parse(folder).root.charAt(0).toUpperCase())
  return { drives: [...new Set(drives)] }
}
