/*
 * Gathers the folders of a chat and the state of its connection in one object. The folders are
 * read once per chat, the connection is followed by a subscription, and each result is merged in
 * as it comes, in either order.
 */
import { useEffect, useState } from "react"
import { useDesktop } from "../../base/desktop-api/index.ts"
import { logFailure } from "../../base/telemetry/index.ts"
import { getLocalFolderApi } from "../local-folders/index.ts"

type Values = Readonly<Record<string, unknown>>

/** What the chat has of this computer, and how the two are connected. Null where nothing can be shared. */
export function useComputerAccess(chatId: string): Values | null {
  const { desktopApi } = useDesktop()
  const [access, setAccess] = useState<Values | null>(null)
  useEffect(() => {
    const api = getLocalFolderApi(desktopApi)
    if (!api) return undefined
    // The reading of folders cannot be cancelled, so an answer after the cleanup is ignored.
    let isOver = false
    const add = (values: Values): void => {
      if (!isOver) setAccess((known) => ({ ...known, ...values }))
    }
    api.getLocalFolders({ chatId }).then(
      (folders) => add({ folders }),
      (error: unknown) => logFailure("The chat's folders could not be read", error)
    )
    const stop = api.subscribeLocalBridgeState({ chatId }, (connection) => add({ connection }))
    return () => {
      isOver = true
      stop()
    }
  }, [desktopApi, chatId])
  return access
}
