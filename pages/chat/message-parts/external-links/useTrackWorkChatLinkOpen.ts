/*
 * Gives a message's links a callback that reports to telemetry how opening them ended.
 */
import { useCallback } from "react"
import { TrackingEventName } from "#shared/telemetry/index.ts"
import { useDesktop } from "../../../desktop-api/index.ts"
import type { UriCommandDone } from "../../../links/index.ts"
import { track } from "../../../telemetry/index.ts"
import { useMessageContext } from "../MessageContext.ts"

/** Records that a link of a message was opened by the desktop, or could not be. */
export function useTrackWorkChatLinkOpen(): (open: UriCommandDone) => void {
  const { isDesktop } = useDesktop()
  const message = useMessageContext()
  return useCallback(
    (open) => {
      // Outside the desktop app the callback can still be called, but nothing is recorded.
      if (!isDesktop) return
      // Outside a message the three ids are simply left out. What `open` holds is spread last and
      // wins where names are the same.
      track(TrackingEventName.OSKA_URI_COMMAND_DONE, {
        ...(message && {
          chat_id: message.chatId,
          message_id: message.id,
          message_version: message.version
        }),
        ...open
      })
    },
    [isDesktop, message]
  )
}
