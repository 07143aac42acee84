/*
 * Groups filed change sets by tool call, then makes a row of each group or an index of the undone
 * ones. Both leave the state of a group to readCallUndoState.
 */
import type { UndoRow } from "#shared/desktop/computer-access/UndoRow.ts"
import { CHANGE_SET_UNDO_STATES } from "#shared/desktop/files-layer/ApplyRecords.ts"
import { combineUndoTitles } from "../approvals/index.ts"
import type { FiledUndo } from "./FiledUndo.ts"
import { readCallUndoState } from "./readCallUndoState.ts"

/** One for each tool call of the chat that has changed something, in the order of the changes. */
export function readChatUndoRows(
  changeSets: readonly FiledUndo[],
  chatId: string
): readonly UndoRow[] {
  const ofChat = changeSets.filter((changeSet) => changeSet.chatId === chatId)
  return listCalls(ofChat).map(([toolCallId, ofCall]) => toRow(toolCallId, ofCall))
}

function toRow(toolCallId: string, ofCall: readonly FiledUndo[]): UndoRow {
  // Change sets without a title add nothing, and the row has no title if none comes out.
  const title = combineUndoTitles(ofCall.flatMap(({ title }) => title ?? []))
  return { toolCallId, ...readCallUndoState(ofCall), ...(title && { title }) }
}

/** Of each chat, the tool calls that were undone. */
export function indexUndone(
  changeSets: readonly FiledUndo[]
): ReadonlyMap<string, ReadonlySet<string>> {
  const chats = Map.groupBy(changeSets, ({ chatId }) => chatId)
  return new Map(
    [...chats].flatMap(([chatId, ofChat]) => {
      if (chatId === null) return []
      const undone = listCalls(ofChat).filter(
        ([, ofCall]) => readCallUndoState(ofCall).state === CHANGE_SET_UNDO_STATES.undone
      )
      // The order is that of each call's first change, not of the undos. Callers that take the
      // last ones rely on it.
      return [[chatId, new Set(undone.map(([toolCallId]) => toolCallId))] as const]
    })
  )
}

/**
 * Groups stand where their first change set stood: A, B, A gives A, B. Change sets without a tool
 * call are left out.
 */
function listCalls(changeSets: readonly FiledUndo[]) {
  const calls = Map.groupBy(changeSets, ({ toolCallId }) => toolCallId)
  return [...calls].flatMap(([toolCallId, ofCall]) =>
    toolCallId === null ? [] : [[toolCallId, ofCall] as const]
  )
}
