import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState, type RefObject } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { takeRendererAddress } from "./rendererAddresses.ts"
import {
  RendererConnection,
  startingPreview,
  type ConnectionListeners,
  type PreviewState
} from "./RendererConnection.ts"

export interface CanvaPreviewToggle extends PreviewState {
  /** Of an iframe without an address. */
  readonly frame: RefObject<HTMLIFrameElement | null>
}

export interface PreviewListeners extends Omit<ConnectionListeners, "onChange"> {
  /** What was shown had to be ended, and there is something else to show now. */
  readonly onOutdated: () => void
}

/** Runs the renderer in a frame for as long as the preview is open, and keeps it up to date. */
export function useCanvaPreviewToggle(
  canvas: CanvasRecord,
  addresses: readonly string[],
  { onLink, onRefusal, onOutdated }: PreviewListeners
): CanvaPreviewToggle {
  const frame = useRef<HTMLIFrameElement>(null)
  const connection = useRef<RendererConnection | null>(null)
  const latest = useRef(canvas)
  const [state, setState] = useState(startingPreview)
  const openLink = useEffectEvent(onLink)
  const tellRefusal = useEffectEvent(onRefusal)
  const show = useEffectEvent((next: CanvasRecord) => {
    if (connection.current?.show(next) === false) onOutdated()
  })
  useLayoutEffect(() => {
    latest.current = canvas
  })

  useEffect(() => {
    if (!frame.current || addresses.length === 0) return undefined
    const { url, release } = takeRendererAddress(addresses)
    const opened = new RendererConnection(
      frame.current,
      url,
      {
        onChange: setState,
        onLink: (link) => openLink(link),
        onRefusal: (wish) => tellRefusal(wish)
      },
      () => ({ canvaId: latest.current.id, canvaType: latest.current.type })
    )
    connection.current = opened
    opened.show(latest.current)
    return () => {
      connection.current = null
      opened.close()
      release()
    }
  }, [addresses])

  useEffect(() => show(canvas), [canvas])
  return { frame, ...state }
}
