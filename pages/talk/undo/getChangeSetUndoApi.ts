/*
 * Checks whether the desktop offers undo and wraps it so that a failed undo is reported before the
 * caller hears of it. Subscribing is passed on as it is.
 */
import type { ChangeSetUndosApi, PageFailuresApi } from "../../base/desktop-api/index.ts"
import { reportLocalFolderFailure } from "../local-folders/index.ts"

type UndoDesktop = ChangeSetUndosApi & PageFailuresApi

/**
 * The Record type makes a forgotten operation a type error, so this runtime list keeps up with the
 * interfaces.
 */
const operations: Readonly<Record<keyof UndoDesktop, true>> = {
  subscribeChangeSetUndos: true,
  undoChangeSet: true,
  reportComputerAccessFailure: true
}

/** Null in a plain browser, and on a desktop that takes nothing back. */
export function getChangeSetUndoApi(desktopApi: object | null): ChangeSetUndosApi | null {
  if (!desktopApi || !canUndo(desktopApi)) return null
  // Taken off the object and called without it, so neither function may rely on this.
  const { subscribeChangeSetUndos, undoChangeSet } = desktopApi
  return {
    subscribeChangeSetUndos,
    async undoChangeSet(chatId, toolCallId) {
      try {
        // The await is needed: a promise returned without it would reject past the catch, and
        // nothing would be reported.
        return await undoChangeSet(chatId, toolCallId)
      } catch (error) {
        const failure = { action: "undo_change_set", chat: { chatId }, error } as const
        reportLocalFolderFailure(desktopApi, failure)
        throw error
      }
    }
  }
}

const canUndo = (desktopApi: object): desktopApi is UndoDesktop =>
  Object.keys(operations).every((operation) => operation in desktopApi)
