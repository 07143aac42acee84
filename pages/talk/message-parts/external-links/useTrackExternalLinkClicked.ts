import { useCallback } from "react"
import { useSendAnalytics } from "../../../service/query/index.ts"
import { useMessageContext } from "../../message-model/index.ts"

/** Tells the service which link of a message was followed. Does nothing outside of messages. */
export function useTrackExternalLinkClicked(): (url: string) => void {
  const message = useMessageContext()
  const sendAnalytics = useSendAnalytics()
  return useCallback(
    (url) => {
      if (!message) return
      const { chatId, id: messageId, version: messageVersion } = message
      sendAnalytics("trackExternalLinkClicked", { chatId, messageId, messageVersion, url })
    },
    [message, sendAnalytics]
  )
}
