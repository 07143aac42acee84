import { isDeepStrictEqual } from "node:util"
import type { UndoRow } from "#shared/desktop/computer-access/UndoRow.ts"
import { CHANGE_SET_UNDO_STATES } from "#shared/desktop/files-layer/ApplyRecords.ts"
import { oneAtATime } from "#shared/helpers/values/oneAtATime.ts"
import type { Logger } from "../../base/telemetry/index.ts"
import { followChangeSets } from "../apply-records/index.ts"
import { TOOL_CALL_ID_PATTERN } from "../files-layer-host/index.ts"
import { type UndoOutcome, undoToolCall } from "../folder-undo/index.ts"
import { createUndoMemory } from "./createUndoMemory.ts"
import type { FiledUndo } from "./FiledUndo.ts"
import { readCallEnd, readCallUndoState } from "./readCallUndoState.ts"
import { indexUndone, readChatUndoRows } from "./readChatUndoRows.ts"

/** What can be taken back in chats. An undo folder is that of one account. */
export interface CallUndos {
  /** Tells the chat's rows now and after each change. Gives the function that ends it. */
  readonly followChat: (chat: ChatOfAccount, tell: TellRows) => () => void
  /** Takes back all that a tool call did, or nothing. */
  readonly undo: (call: ChatOfAccount & { readonly toolCallId: string }) => Promise<UndoOutcome>
  /** The calls of the chat that were undone last. Without them the assistant counts on what they did. */
  readonly readUndoneComputerCallIds: (
    undoFolder: string,
    chatId: string
  ) => Promise<readonly string[]>
}

interface ChatOfAccount {
  readonly undoFolder: string
  readonly chatId: string
}

/** Null while nobody can tell. */
export type TellRows = (rows: readonly UndoRow[] | null) => void

const MAX_UNDONE_COMPUTER_CALLS = 100

/** Most undos are over before anybody could read how far they are. */
const PROGRESS_TOLD_EVERY_MS = 1000

/** Lives as long as the app. */
export function createCallUndos(log: Logger): CallUndos {
  const { readFiledUndos } = createUndoMemory()
  /** Calls on their way back. Their records alone look as if the undo had been stopped. */
  const underWay = new Set<string | null>()
  /** How far those of them are that take long. */
  const undoneShares = new Map<string, number>()
  const followers = new Set<() => Promise<void>>()

  function tellFollowers(): void {
    for (const follow of followers) void follow()
  }
  followChangeSets(tellFollowers)

  function withoutWorkUnderWay(changeSet: FiledUndo): FiledUndo {
    return underWay.has(changeSet.toolCallId) ? { ...changeSet, undoing: false } : changeSet
  }

  function withProgress(row: UndoRow): UndoRow {
    const undoneShare = undoneShares.get(row.toolCallId)
    return undoneShare === undefined ? row : { ...row, undoneShare }
  }

  /** Tells the followers now and then. */
  function followProgress(toolCallId: string): (share: number) => void {
    let toldAt = performance.now()
    return (share) => {
      if (performance.now() - toldAt < PROGRESS_TOLD_EVERY_MS) return
      toldAt = performance.now()
      undoneShares.set(toolCallId, share)
      tellFollowers()
    }
  }

  async function readRows({
    undoFolder,
    chatId
  }: ChatOfAccount): Promise<readonly UndoRow[] | null> {
    try {
      const changeSets = await readFiledUndos(undoFolder)
      return readChatUndoRows(changeSets.map(withoutWorkUnderWay), chatId).map(withProgress)
    } catch (error) {
      log.warn("Local Folder undos couldn't be read", { error })
      return null
    }
  }

  return {
    followChat(chat, tell) {
      let isFollowed = true
      let told: readonly UndoRow[] | null | undefined
      const follow = oneAtATime(async () => {
        const rows = await readRows(chat)
        // Most changes are those of other chats.
        if (!isFollowed || isDeepStrictEqual(rows, told)) return
        told = rows
        tell(rows)
      })
      followers.add(follow)
      void follow()
      return () => {
        isFollowed = false
        followers.delete(follow)
      }
    },

    async undo({ undoFolder, chatId, toolCallId }) {
      try {
        const ofCall = (await readFiledUndos(undoFolder)).filter(
          (changeSet) => changeSet.chatId === chatId && changeSet.toolCallId === toolCallId
        )
        if (readCallUndoState(ofCall).state !== CHANGE_SET_UNDO_STATES.undoable) {
          return { type: "not_undoable", status: readCallEnd(ofCall) }
        }
        underWay.add(toolCallId)
        const onProgress = followProgress(toolCallId)
        return await undoToolCall({ undoFolder, chatId, toolCallId, log, onProgress })
      } catch (error) {
        log.warn("Local Folder undo failed", { toolCallId, error })
        return { type: "failed" }
      } finally {
        underWay.delete(toolCallId)
        undoneShares.delete(toolCallId)
        tellFollowers()
      }
    },

    async readUndoneComputerCallIds(undoFolder, chatId) {
      try {
        const undone = indexUndone(await readFiledUndos(undoFolder)).get(chatId) ?? []
        return Array.from(undone)
          .filter((toolCallId) => TOOL_CALL_ID_PATTERN.test(toolCallId))
          .slice(-MAX_UNDONE_COMPUTER_CALLS)
      } catch (error) {
        log.warn("Local Folder undone calls couldn't be read", { error })
        return []
      }
    }
  }
}
