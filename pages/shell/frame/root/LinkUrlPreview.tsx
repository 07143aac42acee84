import { useEffect, useState } from "react"

/** A pointer on its way elsewhere crosses many links. */
const restMs = 300
/** Longer ones would not be read, and cost time to lay out. */
const maxLength = 300

/** Says in the corner of the window where the link leads that the pointer or the focus is on. */
export function LinkUrlPreview() {
  const [url, setUrl] = useState<string | null>(null)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const show = ({ target }: Event) => {
      const next = target instanceof Element ? readOuterUrl(target.closest("a")) : null
      clearTimeout(timer)
      if (next) timer = setTimeout(() => setUrl(next), restMs)
      else setUrl(null)
    }
    const hide = () => {
      clearTimeout(timer)
      setUrl(null)
    }
    const stop = new AbortController()
    const options = { signal: stop.signal, capture: true, passive: true }
    for (const event of ["pointerover", "focusin"]) document.addEventListener(event, show, options)
    for (const event of ["pointerdown", "pointerleave", "focusout", "wheel"]) {
      document.addEventListener(event, hide, options)
    }
    return () => {
      stop.abort()
      clearTimeout(timer)
    }
  }, [])
  if (!url) return null
  return (
    // The link says it itself to those who hear the page.
    <div
      aria-hidden
      dir="ltr"
      className="pointer-events-none fixed start-0 bottom-0 z-tooltip max-w-[min(50%,576px)] truncate rounded-se-xs bg-overlay px-2 py-1 text-ui-xs text-muted ring-1 ring-darker"
    >
      {url}
    </div>
  )
}

/** Null for the app's own pages: their links say enough. */
function readOuterUrl(link: HTMLAnchorElement | null): string | null {
  if (!link?.href || link.origin === location.origin) return null
  return link.href.slice(0, maxLength)
}
