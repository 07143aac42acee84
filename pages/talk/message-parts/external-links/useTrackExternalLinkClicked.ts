import { useCallback } from "react"
import { apiWithoutReact } from "../../../service/query/index.ts"
import { useMessageContext } from "../../message-model/index.ts"

/** Tells the service which link of a message was followed. Does nothing outside of messages. */
export function useTrackExternalLinkClicked(): (url: string) => void {
  const message = useMessageContext()
  return useCallback(
    (url) => {
      if (!message) return
      const { chatId, id: messageId, version: messageVersion } = message
      // The link opens all the same.
      apiWithoutReact.event.trackExternalLinkClicked
        .mutate({ chatId, messageId, messageVersion, url })
        .catch(() => {})
    },
    [message]
  )
}
