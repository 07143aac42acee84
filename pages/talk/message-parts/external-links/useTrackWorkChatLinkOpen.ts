/*
 * Gives links of a message a callback that records how the desktop dealt with them. In a browser
 * the callback does nothing. It stays the same function until the message or `isDesktop` changes.
 */
import { useCallback } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import type { LinkClickSource, UriCommandDone } from "../../../parts/links/index.ts"
import { useMessageContext } from "../../message-model/index.ts"

const source: LinkClickSource = "chat_link"

/** Records that a link of a message was opened by the desktop, or could not be. */
export function useTrackWorkChatLinkOpen(): (open: Omit<UriCommandDone, "source">) => void {
  const { isDesktop } = useDesktop()
  const message = useMessageContext()
  return useCallback(
    (open) => {
      if (!isDesktop) return
      // Outside of a message the ids are simply missing, and the event is still recorded.
      track(TrackingEventName.OSKA_URI_COMMAND_DONE, {
        ...(message && {
          chat_id: message.chatId,
          message_id: message.id,
          message_version: message.version
        }),
        source,
        ...open
      })
    },
    [isDesktop, message]
  )
}
