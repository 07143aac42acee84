import type { ConversationScroll, RenderingCommands } from "./ConversationScroll.ts"
import { findIntrinsicContent } from "./markers.ts"
import { PointerFocus } from "./PointerFocus.ts"
import { followingScrollTop, isAtPhysicalEnd, isInNativeOverscroll } from "./scrollDestination.ts"

type Direction = "up" | "down"
type UserInteraction = { readonly type: "idle" } | { readonly type: "pointer"; readonly y: number }

/** In pixels: how near to an end a reader asks for what lies beyond it. */
const EDGE_DISTANCE = 48
/** In pixels. */
const INTENT_THRESHOLD = 1
/** Of a page, so that some lines of the last one stay in sight. */
const PAGE_SHARE = 0.875
/** What else can be read. Nothing can be selected in the app's sidebar. */
const READING_PLACES =
  "[data-chat-shell-scroll], [role=dialog], [role=alertdialog], aside:not(.select-none)"

/** Understands what the reader does with wheel, keys, pointer and selection. */
export class ReaderIntents {
  readonly #viewport: HTMLElement
  readonly #scroll: ConversationScroll
  readonly #commands: RenderingCommands
  readonly #pointerFocus: PointerFocus
  readonly #mounted = new AbortController()
  #userInteraction: UserInteraction = { type: "idle" }
  #armed: Direction | null = null
  #earlierRequest: Promise<unknown> | null = null

  constructor(viewport: HTMLElement, scroll: ConversationScroll, commands: RenderingCommands) {
    this.#viewport = viewport
    this.#scroll = scroll
    this.#commands = commands
    this.#pointerFocus = new PointerFocus(viewport)
    const { signal } = this.#mounted
    viewport.addEventListener("scroll", this.#handleScroll, { signal })
    viewport.addEventListener("wheel", this.#handleWheel, { signal, passive: true })
    viewport.addEventListener("pointerdown", this.#handlePointerDown, { signal })
    viewport.addEventListener("pointermove", this.#handlePointerMove, { signal })
    viewport.addEventListener("click", this.#handleClick, { signal })
    viewport.addEventListener("keydown", this.#handleKeyDown, { signal })
    viewport.addEventListener("focus", this.#handleFocus, { signal })
    viewport.addEventListener("blur", this.#handleBlur, { signal })
    document.addEventListener("selectionchange", this.#handleSelection, { signal })
    document.addEventListener("selectstart", this.#handleSelectAll, { signal })
    document.addEventListener("keydown", this.#handlePageKey, { signal })
  }

  get isPressing(): boolean {
    return this.#userInteraction.type === "pointer"
  }

  /** Who waits at the top for earlier items sees them at once. */
  handlePrepended(): void {
    if (this.#armed === "up") this.loadEarlierHistory()
  }

  end(): void {
    this.#mounted.abort()
    this.#pointerFocus.end()
  }

  /** `isOnTheWay`: the view still moves up by itself, so that what is not rendered yet should be there. */
  loadEarlierHistory(isOnTheWay = false): void {
    const { earlierHistory } = this.#scroll
    if (earlierHistory.status === "none") return
    const isWithinScreen =
      earlierHistory.status === "available" ? earlierHistory.loadWithinScreen : isOnTheWay
    const { scrollTop, clientHeight } = this.#viewport
    if (scrollTop > (isWithinScreen ? clientHeight : EDGE_DISTANCE)) return
    if (earlierHistory.status === "unrendered") {
      this.#commands.renderEarlierItems(isInUse(this.#viewport))
    } else if (!this.#earlierRequest) {
      const request = earlierHistory.load()
      const free = () => {
        if (this.#earlierRequest === request) this.#earlierRequest = null
      }
      this.#earlierRequest = request
      request.then(free, free)
    }
  }

  #handleUpwardIntent(): void {
    this.#scroll.enterReadingFromUser()
    this.loadEarlierHistory()
  }

  #handleDownwardIntent(): void {
    const viewport = this.#viewport
    const scroll = this.#scroll
    if (scroll.hasUnrenderedLaterItems) {
      scroll.enterReadingFromUser()
      if (isNearEnd(viewport)) this.#commands.renderLaterItems(isInUse(viewport))
      return
    }
    const looksAtContentEnd = scroll.hasContentEnd && scroll.isGenerating
    if (scroll.isFollowing) {
      const followingTop = followingScrollTop(viewport) ?? Infinity
      const isPastIt = viewport.scrollTop > followingTop + INTENT_THRESHOLD
      if (!looksAtContentEnd || isInNativeOverscroll(viewport) || !isPastIt) return
    }
    if (!isAtPhysicalEnd(viewport)) scroll.enterReadingFromUser()
    else if (looksAtContentEnd) scroll.enterReadingFromUser("end")
    else scroll.followLatest()
  }

  #armDirectionalInteraction(direction: Direction): void {
    this.#armed = direction
  }

  /** A wheel or a key goes on moving the view for a while: what it meets at an end is wanted too. */
  #followArmedDirection(): void {
    if (this.#scroll.isMoving || this.#scroll.isFollowing) return
    if (this.#armed === "up") this.loadEarlierHistory(true)
    else if (this.#armed === "down" && isNearEnd(this.#viewport)) this.#handleDownwardIntent()
  }

  readonly #handleScroll = (): void => {
    const distance = this.#scroll.getUntoldScroll()
    // Whatever moves the view beside us, such as the scroll bar or a search in the page, is the reader.
    if (Math.abs(distance) >= 1) {
      this.#scroll.enterReadingFromUser()
      if (this.isPressing) this.#armDirectionalInteraction(distance < 0 ? "up" : "down")
    }
    if (!this.isPressing) this.#followArmedDirection()
  }

  readonly #handleWheel = ({ ctrlKey, deltaY }: WheelEvent): void => {
    if (ctrlKey || deltaY === 0) return
    this.#armDirectionalInteraction(deltaY < 0 ? "up" : "down")
    if (deltaY < 0) this.#handleUpwardIntent()
    else this.#handleDownwardIntent()
  }

  readonly #handlePointerDown = ({ clientY }: PointerEvent): void => {
    this.#scroll.cancelScrollAnimation()
    this.#armed = null
    this.#userInteraction = { type: "pointer", y: clientY }
    this.#scroll.settle()
    if (document.activeElement === this.#viewport) this.#pointerFocus.mark()
    const pressed = new AbortController()
    const signal = AbortSignal.any([pressed.signal, this.#mounted.signal])
    const end = ({ type, buttons }: PointerEvent) => {
      if (type === "pointermove" && buttons !== 0) return
      pressed.abort()
      this.#handlePointerEnd()
    }
    // The end of a press that has opened a menu of the system is told to nobody.
    for (const type of ["pointerup", "pointercancel", "pointermove"] as const) {
      window.addEventListener(type, end, { signal })
    }
  }

  readonly #handlePointerMove = ({ pointerType, clientY }: PointerEvent): void => {
    if (pointerType !== "touch" || this.#userInteraction.type === "idle") return
    const distance = clientY - this.#userInteraction.y
    if (distance > INTENT_THRESHOLD) this.#handleUpwardIntent()
    else if (distance < -INTENT_THRESHOLD) this.#handleDownwardIntent()
    this.#userInteraction = { type: "pointer", y: clientY }
  }

  #handlePointerEnd(): void {
    this.#userInteraction = { type: "idle" }
    if (hasSelectionWithin(this.#viewport)) this.#scroll.enterReadingFromUser()
    else if (this.#scroll.isFollowing) this.#scroll.animateTo({ type: "following" })
    else this.#followArmedDirection()
  }

  /** Text can be selected with keys, too. */
  readonly #handleSelection = (): void => {
    if (!this.isPressing && hasSelectionWithin(this.#viewport)) this.#scroll.stopFollowing()
  }

  /**
   * All of the page is selected from its body on. It means the conversation, also what of it is not
   * rendered yet, unless the focus is in something else that can be read.
   */
  readonly #handleSelectAll = (event: Event): void => {
    if (event.target !== document.body) return
    const place = document.activeElement?.closest<HTMLElement>(READING_PLACES) ?? this.#viewport
    event.preventDefault()
    const content = findIntrinsicContent(place)
    const end = content?.nextElementSibling
    if (!end) {
      getSelection()?.selectAllChildren(place)
      return
    }
    if (place === this.#viewport) this.#commands.renderAllItems()
    // Whatever comes before the end belongs to it.
    getSelection()?.setBaseAndExtent(content, 0, end, 0)
  }

  /** What is opened must not run away from the pointer. */
  readonly #handleClick = ({ target }: MouseEvent): void => {
    if (target instanceof Element && target.closest("[aria-expanded], summary")) {
      this.#scroll.stopFollowing()
    }
  }

  readonly #handleKeyDown = (event: KeyboardEvent): void => {
    if (event.target !== this.#viewport) return
    const { key, shiftKey, metaKey } = event
    if ((key === "End" || (key === "ArrowDown" && metaKey)) && !shiftKey) {
      event.preventDefault()
      this.#scroll.followLatest()
    } else if (["ArrowUp", "Home", "PageUp"].includes(key) || (key === " " && shiftKey)) {
      this.#armDirectionalInteraction("up")
      this.#handleUpwardIntent()
      if (key === "Home" && !shiftKey) {
        // The browser would stop short of the top when sizes change on the way.
        event.preventDefault()
        this.#scroll.animateTo({ type: "start" })
      }
    } else if (["ArrowDown", "PageDown", " "].includes(key)) {
      this.#armDirectionalInteraction("down")
      this.#handleDownwardIntent()
    }
  }

  /** In a field that shows all of its text, such as the composer, they turn the conversation's pages. */
  readonly #handlePageKey = (event: KeyboardEvent): void => {
    const { key, target } = event
    const isPageKey = key === "PageUp" || key === "PageDown"
    if (!isPageKey || event.defaultPrevented || hasModifier(event)) return
    if (!(target instanceof HTMLElement) || !isShortField(target)) return
    if (this.#viewport.contains(target) || target.closest(READING_PLACES)) return
    event.preventDefault()
    const isUp = key === "PageUp"
    this.#armDirectionalInteraction(isUp ? "up" : "down")
    if (isUp) this.#handleUpwardIntent()
    else this.#handleDownwardIntent()
    const distance = PAGE_SHARE * this.#viewport.clientHeight
    this.#viewport.scrollBy({ top: isUp ? -distance : distance })
  }

  readonly #handleFocus = (): void => this.#pointerFocus.handleFocus(this.isPressing)

  readonly #handleBlur = (): void => this.#pointerFocus.handleBlur()
}

const hasModifier = ({ altKey, ctrlKey, metaKey, shiftKey }: KeyboardEvent): boolean =>
  altKey || ctrlKey || metaKey || shiftKey

/** It has no pages of its own to turn. */
function isShortField(field: HTMLElement): boolean {
  if (!field.isContentEditable && !field.matches("textarea")) return false
  for (let element: Element | null = field; element; element = element.parentElement) {
    const canScroll = element.scrollHeight > element.clientHeight + 1
    if (canScroll && /auto|scroll/.test(getComputedStyle(element).overflowY)) return false
  }
  return true
}

const isNearEnd = ({ scrollTop, scrollHeight, clientHeight }: HTMLElement): boolean =>
  scrollTop >= scrollHeight - clientHeight - EDGE_DISTANCE

/** A selection, or a text that is being written, would be lost with the items that hold it. */
export const isInUse = (viewport: HTMLElement): boolean =>
  hasSelectionWithin(viewport) ||
  viewport.querySelector("textarea, [contenteditable=true]") !== null

function hasSelectionWithin(viewport: HTMLElement): boolean {
  const selection = getSelection()
  return (
    selection !== null &&
    !selection.isCollapsed &&
    (viewport.contains(selection.anchorNode) || viewport.contains(selection.focusNode))
  )
}
