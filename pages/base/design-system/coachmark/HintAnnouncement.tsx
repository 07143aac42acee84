import { useEffect, useState } from "react"

/** Tells a hint to screen readers. They read only what changes after the region is there. */
export function HintAnnouncement({ message }: { readonly message: string }) {
  const [announced, setAnnounced] = useState("")
  useEffect(() => {
    let frame = requestAnimationFrame(() => {
      frame = requestAnimationFrame(() => setAnnounced(message))
    })
    return () => cancelAnimationFrame(frame)
  }, [message])
  return (
    <div role="status" className="sr-only">
      {announced}
    </div>
  )
}
