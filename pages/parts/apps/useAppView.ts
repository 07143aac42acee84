import { useEffect, useId, useRef, useState, type RefObject } from "react"
import type { AppViewStatus, QuorvelAppRpcs, ViewPlace } from "#shared/desktop/quorvel-apps/rpc.ts"
import { onValues, useRpcRuntime } from "../../base/rpc/index.ts"
import { useAuthenticatedSession } from "../../service/account/index.ts"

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
    return () => {
      stop()
      tell(null)
    }
  }, [ipc, viewId, isShown])

  return {
    placeRef,
    status,
    reload: () => {
      setStatus("loading")
      void ipc.command("quorvelApps.reloadView", { viewId }).catch(() => setStatus("failed"))
    }
  }
}

/** Tells where an element is, now and after each change. Gives the function that ends it. */
function followPlace(element: HTMLElement, tell: (place: ViewPlace) => void): () => void {
  let last = ""
  const look = () => {
    const { x, y, width, height } = element.getBoundingClientRect()
    const place = { x, y, width, height, cornerRadii: readCornerRadii(element) }
    if (JSON.stringify(place) === last) return
    last = JSON.stringify(place)
    tell(place)
  }
  const observer = new ResizeObserver(look)
  observer.observe(element)
  // What moves it without another size, such as the sidebar, does so in a transition.
  addEventListener("transitionend", look)
  look()
  return () => {
    observer.disconnect()
    removeEventListener("transitionend", look)
  }
}

const corners = [
  ["top", "left"],
  ["top", "right"],
  ["bottom", "right"],
  ["bottom", "left"]
] as const

/** A view is not in the page: what rounds the page's own corners does not reach it. */
function readCornerRadii(element: HTMLElement): ViewPlace["cornerRadii"] {
  const place = element.getBoundingClientRect()
  return corners.map(([y, x]) => {
    let radius = 0
    for (let box = element.parentElement; box; box = box.parentElement) {
      const edges = box.getBoundingClientRect()
      if (edges[y] !== place[y] || edges[x] !== place[x]) break
      const style = getComputedStyle(box)
      const own = Number.parseFloat(style.getPropertyValue(`border-${y}-${x}-radius`))
      if (style.overflow !== "visible") radius = Math.max(radius, own)
    }
    return radius
  })
}
