import { useEffect, useState } from "react"
import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import type { LocalBridgeState } from "#shared/desktop/computer-access/folderAccess.ts"
import type { LocalFolderApi } from "../desktop/LocalFolderApi.ts"

interface ToldState {
  readonly chat: ChatReference
  readonly state: LocalBridgeState | null
}

/** How the chat's workspace is connected to this computer. Keep the same reference to the chat. */
export function useLocalBridgeState(
  api: Pick<LocalFolderApi, "subscribeLocalBridgeState"> | null,
  chat: ChatReference
): LocalBridgeState | null {
  const [told, setTold] = useState<ToldState | null>(null)
  useEffect(() => {
    const stop = api?.subscribeLocalBridgeState(chat, (state) => setTold({ chat, state }))
    return () => {
      stop?.()
      // Whoever asks again later must not get the answer of now.
      setTold(null)
    }
  }, [api, chat])
  return api && told?.chat === chat ? told.state : null
}
