/*
 * Keeps the sessions of chats from the request to the end. Opening makes an entry, reads its
 * folders, makes the files layer and then waits for the session, whose events and states come back
 * through callbacks bound to that entry. What changes from outside goes straight to the session or
 * files layer if it is there, and otherwise leaves a note in the entry that the opening picks up.
 * Once an entry is marked as ended, later events and failures are ignored. Several sessions of one
 * chat may be open, but its state shows the latest.
 */
import {
  type ChatReference,
  isSameChat,
  toChatId,
  toChatKey
} from "#shared/desktop/computer-access/ChatReference.ts"
import type { WindowsFolderDescriptor } from "#shared/desktop/files-layer/WindowsFolderDescriptor.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import type {
  BuildWendleWsHandshakeOptions,
  WsHandshakeOptions
} from "../../../service/account/index.ts"
import type { ComputerAccessDebugEvent, SessionFolders } from "../../folder-access/index.ts"
import {
  sameWindowsFolderDescriptor,
  windowsFolderDescriptorPath
} from "../../folder-rules/index.ts"
import { type CallAppTool, withAppTools } from "../app-tools/withAppTools.ts"
import type { LocalBridgeTiming } from "../limits.ts"
import { openLocalBridgeDesktopSession } from "../session/openLocalBridgeDesktopSession.ts"
import type { SessionEnded, SessionEvent } from "../session/sessionEvents.ts"
import { LocalBridgeOpenError } from "../socket/LocalBridgeOpenError.ts"
import { type BridgeEntry, type BridgeFilesLayer, makeEntry } from "./BridgeEntry.ts"
import { type BridgeOpenFailure, createBridgeReports, readOpenFailure } from "./bridgeReports.ts"
import { BridgeStates } from "./BridgeStates.ts"
import type { OpenBridgeChats } from "./OpenBridgeChats.ts"

export interface LocalBridgeSessionsOptions {
  readonly getBaseUrl: () => string
  /** Another one at every sign-in, sign-out and change of the account. */
  readonly getAuthSessionVersion: () => BridgeEntry["authSessionVersion"]
  readonly buildWendleWsHandshakeOptions: BuildWendleWsHandshakeOptions
  readonly sendDebugEvent: (event: ComputerAccessDebugEvent) => void
  readonly timing?: LocalBridgeTiming
  readonly openChats?: OpenBridgeChats
}

/** What a session needs to reach the folders of its chat. */
export interface FilesLayerOpening {
  /** They may change before the files layer is there; then they are read again. */
  readonly readFolders: () => Promise<SessionFolders>
  /**
   * Runs after the first reading of folders, so entry.folders is already filled.
   */
  readonly createFilesLayer: (
    /** It goes on changing. */
    entry: Readonly<BridgeEntry>
  ) => Promise<BridgeFilesLayer>
}

/** All sessions between chats' workspaces and this computer. */
export class LocalBridgeSessions {
  readonly states = new BridgeStates()
  readonly #options: LocalBridgeSessionsOptions
  readonly #log = getLogger("LocalBridge")
  readonly #reports: ReturnType<typeof createBridgeReports>
  /**
   * Holds an entry from open until #markEnded, which sets isEnded and deletes it here in one step.
   */
  readonly #openEntries = new Set<BridgeEntry>()
  /** By `toChatKey`. A chat's page shows how the latest session is. */
  readonly #latestEntryByChat = new Map<string, BridgeEntry>()
  /**
   * Goes to true once, in close, and from then on the stored list of chats stays as it is.
   */
  #isClosing = false

  constructor(options: LocalBridgeSessionsOptions) {
    this.#options = options
    this.#reports = createBridgeReports(this.#log, options.sendDebugEvent)
    // These chats show as failed from the start, until open clears the state for a new session.
    for (const chatId of options.openChats?.left ?? []) this.states.set({ chatId }, "failed")
  }

  /** Waits for the workspace of a request. Whether it comes shows in the chat's state. */
  open(
    request: Pick<BridgeEntry, "chat" | "owner" | "requestId">,
    opening: FilesLayerOpening
  ): void {
    // Kept in the entry, so that buildHandshake can tell whether the account has changed since the
    // request.
    const authSessionVersion = this.#options.getAuthSessionVersion()
    const entry = makeEntry({ ...request, authSessionVersion })
    this.#openEntries.add(entry)
    this.#latestEntryByChat.set(toChatKey(entry.chat), entry)
    this.#keepOpenChats()
    // Clears what an earlier session of this chat has left to be seen, such as "failed".
    this.states.set(entry.chat, null)
    // Not awaited, so open returns while the session still opens. A rejection at any step of the
    // opening ends in failOpen.
    void this.#openSession(entry, opening).catch((error: unknown) =>
      this.failOpen({ entry, failure: readOpenFailure(error, entry.openFailure) })
    )
  }

  hasLocalBridgeSessions(chatId: string): boolean {
    return this.#openEntriesOf({ chatId }).length > 0
  }

  /** The draft has become a chat. */
  assignLocalBridgeSessionsToChat(draftKey: string, chatId: string): void {
    const [draft, chat] = [{ draftKey }, { chatId }]
    const latest = this.#latestEntryByChat.get(toChatKey(draft))
    this.#latestEntryByChat.delete(toChatKey(draft))
    // #showState looks for the entry under the key of its current chat, so the map has to move
    // along with entry.chat.
    if (latest) this.#latestEntryByChat.set(toChatKey(chat), latest)
    for (const entry of this.#openEntriesOf(draft)) {
      entry.chat = chat
      // While there is no session the id waits in the entry, and #openSession hands it over at its
      // end.
      if (entry.session) entry.session.assignChat(chatId)
      else entry.assignedChatId = chatId
    }
    // A draft has no chat id and is missing from the stored list, so the list has to be written
    // again now that there is one.
    this.#keepOpenChats()
    this.states.move(draft, chat)
  }

  setLocalBridgeSessionsFolders(
    chat: ChatReference,
    authorizedFolders: readonly string[],
    windowsAuthorizedFolders: readonly WindowsFolderDescriptor[] = [],
    retainWindowsGrantsOnly = false
  ): void {
    for (const entry of this.#openEntriesOf(chat)) {
      // The folders of this call are not kept here. The flag makes #openSession read them again
      // before the files layer is put into use.
      if (!entry.filesLayer) {
        entry.hasMissedFolders = true
        continue
      }
      // When only retaining, the given authorizedFolders are ignored and the paths come from the
      // Windows folders that stay. With C and D held and D and E given, D is left.
      entry.folders = retainWindowsGrantsOnly
        ? retainFolders(entry.folders, windowsAuthorizedFolders)
        : { authorizedFolders, windowsAuthorizedFolders }
      entry.filesLayer.setAuthorizedFolders(entry.folders.authorizedFolders)
    }
  }

  setLocalBridgeSessionsApprovedProtectedFiles(
    chat: ChatReference,
    approvedProtectedFiles: readonly string[]
  ): void {
    for (const entry of this.#openEntriesOf(chat)) {
      // A later call replaces the list that waits, so the files layer gets the last one.
      if (entry.filesLayer) entry.filesLayer.setApprovedProtectedFiles(approvedProtectedFiles)
      else entry.missedApprovedProtectedFiles = approvedProtectedFiles
    }
  }

  /** The app ends. What its chats still wait for, the next start tells them. */
  close(): void {
    // Must be set before the sessions end: each end would otherwise store a shorter list, and the
    // next start would find no chat to tell.
    this.#isClosing = true
    this.endSessions(() => true)
  }

  /** Without a word to the pages: their chats have no state any more. */
  endSessions(shouldEnd: (entry: Readonly<BridgeEntry>) => boolean): void {
    // Goes over a copy, because ending an entry deletes it from the set. A failure is logged and
    // doesn't keep the others from ending.
    for (const entry of Array.from(this.#openEntries).filter(shouldEnd)) {
      try {
        if (!entry.isEnded) this.#reports.logEnd(entry, "closed")
        if (entry.session) {
          // Marked before the close, so that handleSessionEvent ignores what the session still
          // says while it closes.
          this.#markEnded(entry)
          entry.session.close()
        } else this.#endOpening(entry)
      } catch (error) {
        this.#reports.logCleanupFailure(entry, error)
      }
    }
    // Entries that have already ended are here too, since their last state still shows and has to
    // be cleared as well.
    for (const [key, entry] of this.#latestEntryByChat) {
      if (!shouldEnd(entry)) continue
      this.#latestEntryByChat.delete(key)
      this.states.set(entry.chat, null)
    }
  }

  handleSessionEvent(entry: BridgeEntry, event: SessionEvent): void {
    if (entry.isEnded) return
    switch (event.kind) {
      case "open_failed":
        // Only remembered: the entry ends when the opening rejects, and failOpen then puts this
        // into its report.
        entry.openFailure = event
        break
      case "connected":
        entry.attemptCount = event.attemptCount
        this.#reports.logConnected(entry, event.isViaProxy)
        break
      case "dropped":
        entry.dropCount++
        this.#reports.logDropped(entry, event.cause, event.closeCode)
        break
      case "ended":
        // Set before recordEnd, because the reports read the count from the entry.
        entry.attemptCount = event.attemptCount
        this.recordEnd(entry, event)
    }
  }

  recordEnd(entry: BridgeEntry, end: SessionEnded): void {
    this.#markEnded(entry)
    // The workspace being done is a normal end and is just logged. Other reasons are also sent as
    // a debug event.
    if (end.reason === "pod_ended") this.#reports.logEnd(entry, "pod_ended")
    else this.#reports.reportEnd(entry, end)
  }

  failOpen({
    entry,
    failure
  }: {
    readonly entry: BridgeEntry
    readonly failure: BridgeOpenFailure
  }): void {
    // Ending an entry while it opens aborts the opening, and the rejection that may follow is no
    // failure to report.
    if (entry.isEnded) return
    this.#reports.reportOpenFailure(entry, failure)
    this.#endOpening(entry)
    // Still shows after the end, because #endOpening leaves the entry in the map of the latest
    // ones.
    this.#showState(entry, "failed")
  }

  async buildHandshake({
    url,
    entry
  }: {
    readonly url: string
    readonly entry: BridgeEntry
  }): Promise<WsHandshakeOptions> {
    // Nobody else's workspace gets these folders.
    if (this.#options.getAuthSessionVersion() !== entry.authSessionVersion) {
      // An entry begun under version 1 is refused here once the version is 2, before any handshake
      // options are built.
      throw new LocalBridgeOpenError({ reason: "unauthorized" })
    }
    return this.#options.buildWendleWsHandshakeOptions({
      wsUrl: url,
      logLabel: { logger: this.#log, socketName: "Local Bridge" }
    })
  }

  async #openSession(
    entry: BridgeEntry,
    { readFolders, createFilesLayer }: FilesLayerOpening
  ): Promise<void> {
    entry.folders = await readFolders()
    const filesLayer = await createFilesLayer(entry)
    // The flag is cleared before the reading, so a change that comes during it sets the flag again
    // and leads to another round.
    while (entry.hasMissedFolders) {
      entry.hasMissedFolders = false
      entry.folders = await readFolders()
      filesLayer.setAuthorizedFolders(entry.folders.authorizedFolders)
    }
    if (entry.missedApprovedProtectedFiles) {
      filesLayer.setApprovedProtectedFiles(entry.missedApprovedProtectedFiles)
    }
    if (entry.isEnded) return
    // No await lies between the last look at the flag and this line, so a change comes either
    // before it and is read again, or after it and goes straight to the files layer.
    entry.filesLayer = filesLayer

    const session = await openLocalBridgeDesktopSession({
      baseUrl: this.#options.getBaseUrl(),
      requestId: entry.requestId,
      chatId: toChatId(entry.chat),
      filesLayer: withAppTools(filesLayer, refuseAppTool),
      buildHandshake: (url) => this.buildHandshake({ url, entry }),
      onSessionEvent: (event) => this.handleSessionEvent(entry, event),
      onStateChange: (state) => this.#showState(entry, state),
      signal: entry.opening.signal,
      ...(this.#options.timing && { timing: this.#options.timing })
    })
    entry.session = session
    // The session was asked for with the chat as it was then. A draft that became a chat during
    // the wait is told here.
    if (entry.assignedChatId !== null) session.assignChat(entry.assignedChatId)
  }

  #openEntriesOf(chat: ChatReference): readonly BridgeEntry[] {
    return Array.from(this.#openEntries).filter((entry) => isSameChat(entry.chat, chat))
  }

  #showState(entry: BridgeEntry, state: Parameters<BridgeStates["set"]>[1]): void {
    // An older session of the chat may still be open, and its states must not cover those of the
    // latest.
    if (this.#latestEntryByChat.get(toChatKey(entry.chat)) === entry) {
      this.states.set(entry.chat, state)
    }
  }

  #endOpening(entry: BridgeEntry): void {
    this.#markEnded(entry)
    entry.opening.abort()
  }

  #markEnded(entry: BridgeEntry): void {
    entry.isEnded = true
    this.#openEntries.delete(entry)
    this.#keepOpenChats()
  }

  #keepOpenChats(): void {
    if (this.#isClosing) return
    const chatIds = Array.from(this.#openEntries, ({ chat }) => toChatId(chat))
    // Drafts give null and drop out, and a chat with two sessions counts once: sessions of a, a
    // and a draft store just a.
    this.#options.openChats?.keep([...new Set(chatIds.filter((id) => id !== null))])
  }
}

/** No program lends its tools yet. One may be named like a tool for folders, which must not run in its place. */
const refuseAppTool: CallAppTool = () =>
  Promise.reject(new Error("No program on this computer lends its tools to this chat."))

/** Takes folders away, and gives none that the session didn't have. */
function retainFolders(
  { windowsAuthorizedFolders: held }: SessionFolders,
  kept: readonly WindowsFolderDescriptor[]
): SessionFolders {
  // Filters what the session holds, not what is given, so the result can't grow. An empty list
  // takes everything away.
  const folders = held.filter((folder) =>
    kept.some((other) => sameWindowsFolderDescriptor(folder, other))
  )
  return {
    authorizedFolders: folders.map(windowsFolderDescriptorPath),
    windowsAuthorizedFolders: folders
  }
}
