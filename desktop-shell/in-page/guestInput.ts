/**
 * A page can't see what people do in frames of others, and what those tell of it may be made up. So our script
 * in the frame tells ours in the page, which passes it on as an event of the frame's element. The secret shows
 * who is speaking: no script of either document can read it.
 */
const events = { pointerdown: "guestpress", click: "guestclick", focus: "guestfocus" } as const

type GuestMessage = readonly [secret: string, type: keyof typeof events]

export function tellOfInput(secret: string): void {
  const page = [...location.ancestorOrigins].at(-1)!
  const tell = ({ isTrusted, type, target }: Event): void => {
    // The focus that moves within the frame is its own affair.
    if (!isTrusted || (type === "focus" && target !== window)) return
    window.top?.postMessage([secret, type], page)
  }
  const listen = (): void => {
    for (const type of Object.keys(events)) {
      addEventListener(type, tell, { capture: true, passive: true })
    }
  }
  listen()
  // A document that is written anew loses all listeners. Those that are still there aren't added again.
  new MutationObserver(listen).observe(document, { childList: true })
}

export function hearOfGuests(secret: string): void {
  const hear = (event: MessageEvent): void => {
    // Pages send themselves much, and reading it takes time.
    if (event.source === null || event.source === window) return
    const [sign, type] = Array.isArray(event.data) ? (event.data as unknown as GuestMessage) : []
    if (sign !== secret || type === undefined) return
    event.stopImmediatePropagation()
    findFrame(event.source as Window)?.dispatchEvent(new Event(events[type]))
  }
  addEventListener("message", hear, { capture: true })
}

/** The element that shows a document, or one around it. */
function findFrame(source: Window): HTMLIFrameElement | undefined {
  let page = source
  while (page.parent !== window && page.parent !== page) page = page.parent
  return [...document.querySelectorAll("iframe")].find((frame) => frame.contentWindow === page)
}
