/*
 * Builds the usage event for a zoomed picture from the surrounding message, if there is one, and
 * the reduced form of its address. The address itself is never put into the event, since it could
 * open the file.
 */
import { useCallback } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { track } from "../../base/telemetry/index.ts"
import { useMessageContext } from "../message-model/index.ts"
import { trackedFileUrl } from "./trackedFileUrl.ts"

/** Records that a picture of a message was looked at more closely. */
export function useZoomableImageTracking({ src }: { readonly src: string | undefined }) {
  const message = useMessageContext()
  const trackZoomableImageClick = useCallback(() => {
    track(TrackingEventName.MESSAGE_ZOOM_IMAGE, {
      ...(message && {
        chat_id: message.chatId,
        message_id: message.id,
        message_version: message.version
      }),
      ...prefixedTrackedFileUrl("image", src)
    })
  }, [message, src])
  return { trackZoomableImageClick }
}

/**
 * Renames each field for the event: with "image", "host" becomes "image_host".
 */
function prefixedTrackedFileUrl(prefix: string, url: string | undefined) {
  const fields = Object.entries(trackedFileUrl(url))
  return Object.fromEntries(fields.map(([name, value]) => [`${prefix}_${name}`, value]))
}
