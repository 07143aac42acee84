/*
 * Finds the newest draft whose name starts with the edit prefix for this chat, once the store has
 * loaded, and holds that message's id.
 */
import { useEffect, useState } from "react"
import { useSession } from "../../../service/account/index.ts"
import { composerDrafts } from "../../composer/index.ts"
import { getEditDraftName } from "./draftNames.ts"

/** Which of the user's messages is being edited. An edit that was begun is found again. */
export function useEditedMessage(
  draftName: string
): [string | null, (messageId: string | null) => void] {
  const session = useSession()?.session
  const store = session && composerDrafts(session)
  const [messageId, setMessageId] = useState<string | null>(null)
  useEffect(() => {
    let isGone = false
    const begin = async (): Promise<void> => {
      await store?.whenLoaded()
      const [last] = store?.find(getEditDraftName(draftName)).at(-1) ?? []
      // A message picked while the store was loading wins over the found one, and a chat left
      // meanwhile sets nothing.
      if (last !== undefined && !isGone) setMessageId((known) => known ?? last)
    }
    void begin()
    return () => {
      isGone = true
    }
  }, [store, draftName])
  return [messageId, setMessageId]
}
