/*
 * Loads a service page into a frame and passes on what it says. Messages that don't fit the schema
 * are dropped, and "leave" is handled here: it moves the focus out to the surrounding live view.
 */
import { useEffect, useEffectEvent, useRef } from "react"
import { LivePageMessageSchema, type LivePageMessage } from "#shared/service/bots/livePages.ts"
import { GuestFrame, listenToFrame } from "../../../base/framed-pages/index.ts"

interface LiveFrameProps {
  readonly title: string
  /** A key: it stands nowhere but here. */
  readonly url: string
  readonly onMessage: (message: LivePageMessage["type"]) => void
}

/** A page of the service that shows a bot's browser or terminal. */
export function LiveFrame({ title, url, onMessage }: LiveFrameProps) {
  const frame = useRef<HTMLIFrameElement>(null)
  // Callers pass a new function with each render. As an effect event it needn't be a dependency,
  // which would load the page anew each time.
  const hear = useEffectEvent(onMessage)
  useEffect(() => {
    const page = frame.current!
    const stop = listenToFrame({
      frame: page,
      origin: new URL(url).origin,
      onMessage(data) {
        const message = LivePageMessageSchema.safeParse(data).data
        if (message?.type === "leave") page.closest<HTMLElement>("[data-live-view]")?.focus()
        else if (message) hear(message.type)
      },
      onFlood: () => hear("failed")
    })
    // Set only after listening has begun, so that no early message is missed.
    page.src = url
    return stop
  }, [url])
  return <GuestFrame ref={frame} title={title} className="size-full border-0 bg-default" />
}
