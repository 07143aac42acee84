/** A page that tries it more often fights for the focus. */
const MAX_GRABS_PER_SECOND = 5
/** By then a press is known that has brought the focus into a frame. */
const PRESS_IS_KNOWN_MS = 200

/** By its frame, what ends a page that does not leave the focus alone. */
const guests = new Map<Element, () => void>()
/** The frame that has the focus because somebody wanted it so. */
let chosen: Element | null = null
/** Tab was pressed, and has not led to another place in the page. */
let isTabbing = false
/** What has lost the focus just now. */
let leaving: HTMLElement | null = null
/** What has lost it to a frame. */
let left: HTMLElement | null = null
let grabs: readonly number[] = []

/**
 * What people write to somebody else must not end up with a page that they merely look at: the focus enters
 * its frame by a press in it or by Tab. The browser holds back most of its tries (`GuestFrame`), but not
 * soon after a press.
 */
export function guardFocus(
  frame: HTMLIFrameElement,
  onFight: () => void,
  signal: AbortSignal
): void {
  watchPage()
  guests.set(frame, onFight)
  const choose = (): void => void (chosen = frame)
  // A dialog that closes gives back what it has taken.
  frame.focus = (options) => {
    choose()
    HTMLElement.prototype.focus.call(frame, options)
  }
  frame.addEventListener("guestpress", choose, { signal })
  frame.addEventListener("guestfocus", checkFocus, { signal })
  signal.addEventListener("abort", () => {
    guests.delete(frame)
    if (chosen === frame) chosen = null
  })
}

const listeners: { [Name in keyof WindowEventMap]?: (event: WindowEventMap[Name]) => void } = {
  keydown: ({ key }) => void (isTabbing = key === "Tab"),
  focusin: () => void (isTabbing = false),
  focusout({ target }) {
    leaving = target as HTMLElement
    setTimeout(() => (leaving = null))
  },
  blur({ target }) {
    if (target !== window) return
    left = leaving
    if (isTabbing) chosen = document.activeElement
    isTabbing = false
    setTimeout(checkFocus, PRESS_IS_KNOWN_MS)
  },
  focus({ target }) {
    if (target === window) chosen = null
  }
}

/** Adding the same listeners again changes nothing. */
function watchPage(): void {
  for (const [name, hear] of Object.entries(listeners)) {
    addEventListener(name, hear as EventListener, { capture: true, passive: true })
  }
}

function checkFocus(): void {
  const frame = document.activeElement as HTMLElement | null
  const onFight = frame && guests.get(frame)
  if (!onFight || frame === chosen) return
  // From another frame the way back is not known.
  if (left?.isConnected && !chosen) left.focus({ preventScroll: true })
  else frame.blur()
  const now = performance.now()
  grabs = [...grabs.filter((time) => time > now - 1000), now]
  if (grabs.length > MAX_GRABS_PER_SECOND) onFight()
}
