import { useCallback } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import type { UriCommandDone } from "../../../parts/links/index.ts"
import { useMessageContext } from "../../message-model/index.ts"

/** Records that a link of a message was opened by the desktop, or could not be. */
export function useTrackWorkChatLinkOpen(): (open: UriCommandDone) => void {
  const { isDesktop } = useDesktop()
  const message = useMessageContext()
  return useCallback(
    (open) => {
      if (!isDesktop) return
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
