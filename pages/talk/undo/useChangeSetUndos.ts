import { useEffect, useMemo, useState } from "react"
import type { UndoRow } from "#shared/desktop/computer-access/UndoRow.ts"
import type { ChangeSetUndosApi } from "../../base/desktop-api/index.ts"
import type { ChangeSetUndos } from "./ChangeSetUndos.tsx"

interface FollowedUndos {
  readonly chatId: string
  readonly statuses: ReadonlyMap<string, UndoRow>
}

/** Follows what can be taken back in a chat. Null until it is known. */
export function useChangeSetUndos(
  api: ChangeSetUndosApi | null,
  chatId: string | null
): ChangeSetUndos | null {
  const [followed, setFollowed] = useState<FollowedUndos | null>(null)
  const subscribe = api?.subscribeChangeSetUndos
  useEffect(() => {
    if (!subscribe || chatId === null) return undefined
    return subscribe(chatId, (rows) => {
      const statuses = new Map(rows?.map((row) => [row.toolCallId, row]))
      setFollowed(rows && { chatId, statuses })
    })
  }, [subscribe, chatId])

  const undoChangeSet = api?.undoChangeSet
  return useMemo(() => {
    // What is known may still be that of the chat before.
    if (!undoChangeSet || chatId === null || followed?.chatId !== chatId) return null
    const { statuses } = followed
    return { statuses, undo: (toolCallId) => undoChangeSet(chatId, toolCallId) }
  }, [undoChangeSet, chatId, followed])
}
