/*
 * Subscribes to the view of an app while the component is mounted and keeps the status that comes
 * back. Once that is "shown", a second effect follows the element behind placeRef and sends its
 * place with each change.
 */
import { useEffect, useId, useRef, useState, type RefObject } from "react"
import type { AppViewStatus, QuorvelAppRpcs, ViewPlace } from "#shared/desktop/quorvel-apps/rpc.ts"
import { onValues, useRpcRuntime } from "../../base/rpc/index.ts"
import { useAuthenticatedSession } from "../../service/account/index.ts"
import { followPlace } from "./followPlace.ts"

export interface AppViewState {
  /** For the element that the view covers. */
  readonly placeRef: RefObject<HTMLDivElement | null>
  readonly status: AppViewStatus
  readonly reload: () => void
}

/** Opens an app in a view of its own for as long as the component is there. */
export function useAppView(url: string, givenId?: string): AppViewState {
  const ipc = useRpcRuntime<typeof QuorvelAppRpcs>()
  const userId = useAuthenticatedSession().session.user.id
  const ownId = useId()
  const viewId = givenId ?? ownId
  const placeRef = useRef<HTMLDivElement>(null)
  const [status, setStatus] = useState<AppViewStatus>("loading")

  useEffect(
    () => onValues(ipc.subscription("quorvelApps.view", { viewId, url, userId }), setStatus),
    [ipc, viewId, url, userId]
  )

  const isShown = status === "shown"
  useEffect(() => {
    const place = placeRef.current
    if (!place || !isShown) return undefined
    const tell = (bounds: ViewPlace | null) =>
      void ipc.command("quorvelApps.placeView", { viewId, place: bounds }).catch(() => {})
    const stop = followPlace(place, tell)
    // Following ends before null is sent, so that no later place can come after it.
    return () => {
      stop()
      tell(null)
    }
  }, [ipc, viewId, isShown])

  return {
    placeRef,
    status,
    reload: () => {
      // Set before the command goes out: isShown turns false, so the effect above ends and sends
      // null, and places are sent again only after the next "shown".
      setStatus("loading")
      void ipc.command("quorvelApps.reloadView", { viewId }).catch(() => setStatus("failed"))
    }
  }
}
