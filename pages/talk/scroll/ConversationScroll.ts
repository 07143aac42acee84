import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { measureFollowingGeometry, setContentMinHeight } from "./followingGeometry.ts"
import { getContent } from "./markers.ts"
import {
  followsViewportEnd,
  measurePosition,
  planPosition,
  type PositionPlan,
  type PositionState,
  type SettledPosition
} from "./planPosition.ts"
import { isInUse, ReaderIntents } from "./ReaderIntents.ts"
import { isPrepended, type ItemRange } from "./renderedWindow.ts"
import {
  findPlacementElement,
  isAtPhysicalEnd,
  isSamePlacement,
  scrollDestinationTop,
  type Placement,
  type ScrollDestination
} from "./scrollDestination.ts"
import { stepTowards } from "./stepTowards.ts"
import {
  findEndAnchor,
  findVisibleAnchor,
  scrollAnchorOf,
  type VisibleAnchor
} from "./visibleAnchor.ts"

export type EarlierHistory =
  /** There are earlier items, but they are not rendered. */
  | { readonly status: "unrendered" }
  | {
      readonly status: "available"
      /** Asks as soon as less than a viewport's height is left above. */
      readonly loadWithinScreen?: boolean
      readonly load: () => Promise<unknown>
    }
  | { readonly status: "none" }

/** What the scroll must know of the conversation as it is drawn. */
export interface DrawnConversation extends ItemRange {
  readonly keys: readonly string[]
  readonly activeExchange: ActiveExchange | null
  /** Something is being written at the end. */
  readonly isGenerating: boolean
  readonly requestKey: string | number | null
  readonly placement: Placement | null
  /** The item is where it was to be shown. */
  readonly onPlaced?: ((placement: Placement, element: HTMLElement) => void) | undefined
  readonly hasContentEnd: boolean
  /** Beyond the items. */
  readonly earlierHistory: EarlierHistory
}

/** The latest question and what is answered to it. */
export interface ActiveExchange {
  /** Of the item that it begins with. */
  readonly itemKey: string
  /** What in the item counts as its top, by its `data-chat-shell-target`. Without it the item does. */
  readonly target?: string
  readonly isGenerating: boolean
}

/** Change which items are rendered. With `keepsAll` none of those that are goes. */
export interface RenderingCommands {
  readonly renderEarlierItems: (keepsAll: boolean) => void
  readonly renderLaterItems: (keepsAll: boolean) => void
  readonly renderLatestItems: (keepsAll: boolean) => void
  readonly renderAllItems: () => void
}

/** Where the eye of a reader is kept: at the first thing that begins in view, or in the middle of it. */
export type ReadingLine = "start" | "center"

interface ScrollAnimation {
  readonly destination: ScrollDestination
  readonly frame: number
  readonly time: number
}

/** In pixels: what may be hidden at the end of the conversation before it counts. */
const END_MARGIN = 12

/**
 * Decides where the viewport of one conversation stands: with the latest exchange while it grows, or
 * wherever the reader has gone, to the pixel. It corrects the place after each layout, before the paint.
 */
export class ConversationScroll {
  #viewport: HTMLElement | null = null
  #reader: ReaderIntents | null = null
  readonly #commands: RenderingCommands
  readonly #readingLine: ReadingLine
  #conversation: DrawnConversation = {
    keys: [],
    from: 0,
    until: 0,
    activeExchange: null,
    isGenerating: false,
    requestKey: null,
    placement: null,
    hasContentEnd: false,
    earlierHistory: { status: "none" }
  }
  #positionState: PositionState = { type: "initializing", mode: "following" }
  #placement: Placement | null = null
  #settled: SettledPosition = { scrollTop: 0, viewportHeight: 0 }
  #anchor: VisibleAnchor | null = null
  #animation: ScrollAnimation | null = null
  #stableFrame = 0
  #isAtEnd = true
  readonly #listeners = new Listeners()

  constructor(commands: RenderingCommands, readingLine: ReadingLine) {
    this.#commands = commands
    this.#readingLine = readingLine
  }

  readonly subscribe = this.#listeners.subscribe

  /** Whether the latest exchange is in view, or will be in a moment. */
  readonly getIsAtEnd = (): boolean => this.#isAtEnd

  /** For a ref: gives what takes everything off the viewport again. */
  readonly mount = (viewport: HTMLElement | null): (() => void) | undefined => {
    if (!viewport) return undefined
    const sizes = new ResizeObserver(() => this.#reposition())
    for (const element of [viewport, ...(getContent(viewport)?.children ?? [])]) {
      sizes.observe(element)
    }
    const reader = new ReaderIntents(viewport, this, this.#commands)
    this.#viewport = viewport
    this.#reader = reader
    return () => {
      reader.end()
      sizes.disconnect()
      this.cancelScrollAnimation()
      cancelAnimationFrame(this.#stableFrame)
      this.#viewport = null
      this.#reader = null
    }
  }

  /** After each rendering, before the browser paints it. */
  update(conversation: DrawnConversation): void {
    const before = this.#conversation
    const { keys, from, until, activeExchange, requestKey, placement } = conversation
    const isFirst = before.keys.length === 0
    const firstKey = keys[from]
    this.#conversation = conversation
    if (firstKey === undefined) return
    const isPlaced = !isFirst && isSamePlacement(placement, before.placement)
    if (placement && !isPlaced && keys.includes(placement.itemKey)) this.#place(placement)
    if (!isFirst && requestKey !== before.requestKey) this.followLatest(true)
    const hasNewEnd = keys[until - 1] !== before.keys[before.until - 1]
    if (
      hasNewEnd &&
      this.#positionState.type === "following" &&
      !this.isGenerating &&
      !this.isMoving
    ) {
      // Until it has its true size, nobody knows where the end is.
      this.#positionState = { type: "initializing", mode: "following" }
    }
    if (
      firstKey !== before.keys[before.from] ||
      hasNewEnd ||
      activeExchange?.itemKey !== before.activeExchange?.itemKey ||
      // Content can be just as high as its place was, and is then what is read.
      this.#anchor?.isPreliminary
    ) {
      this.#reposition()
    }
    if (!isPrepended(keys, before.keys, firstKey)) return
    // Nobody can scroll to what comes before a few items in a high window.
    if (isAllInView(this.#viewport)) this.#commands.renderEarlierItems(true)
    else this.#reader?.handlePrepended()
  }

  /** Finds the right place again after a change of sizes or items. */
  #reposition(): void {
    const viewport = this.#viewport
    // A hidden page has no sizes. It comes back as it was.
    if (!viewport?.clientHeight || this.#conversation.keys.length === 0) return
    if (this.#positionState.type === "initializing") {
      this.#findFirstPlace(viewport)
    } else if (this.#animation || !this.#holdFollowedPositionThroughShrink()) {
      const plan = this.#plan(viewport)
      if (plan.type === "follow") this.#follow(viewport, plan.scrollTop)
      else this.#holdScrollTop(plan.scrollTop)
    }
    this.#updateScrollToLatestVisibility()
  }

  readonly scrollToEnd = (): void => this.followLatest()

  /** Leaves the view to the reader, who looks at something else than the latest lines. */
  readonly stopFollowing = (): void => {
    if (this.isFollowing) this.enterReadingFromUser()
  }

  /** Shows an item with room for the reply below it, as soon as it is rendered. */
  #place(placement: Placement): void {
    const viewport = this.#viewport
    const destination = { type: "placement", ...placement } as const
    this.cancelScrollAnimation()
    if (
      viewport &&
      this.#positionState.type !== "initializing" &&
      scrollDestinationTop(viewport, destination) !== null
    ) {
      this.enterReadingFromUser()
      this.animateTo(destination)
      this.#tellOfPlace(viewport, placement)
    } else {
      this.#placement = placement
      this.#positionState = { type: "initializing", mode: "reading" }
      this.#reposition()
    }
  }

  /** Returns to the latest exchange. */
  followLatest(isRequested = false): void {
    if (!this.#viewport) return
    this.#cancelPendingPlacement()
    this.#enterFollowing()
    if (this.hasUnrenderedLaterItems) {
      this.#positionState = { type: "initializing", mode: "following" }
      this.#commands.renderLatestItems(isInUse(this.#viewport))
    } else {
      this.animateTo({ type: "following", isRequested })
    }
    this.#updateScrollToLatestVisibility()
  }

  get isFollowing(): boolean {
    return followsViewportEnd(this.#positionState)
  }

  /** Has not found its place yet. */
  get isOpening(): boolean {
    return this.#positionState.type === "initializing"
  }

  /** Shows again what is seen now. Null at the end. */
  get readingPlace(): Placement | null {
    if (this.#isAtEnd || !this.#anchor) return null
    return { itemKey: this.#anchor.itemKey, top: this.#anchor.itemTop }
  }

  /** On the way to another place. */
  get isMoving(): boolean {
    return this.#animation !== null
  }

  get isGenerating(): boolean {
    return this.#conversation.isGenerating
  }

  get hasUnrenderedLaterItems(): boolean {
    return this.#conversation.until < this.#conversation.keys.length
  }

  get hasContentEnd(): boolean {
    return this.#conversation.hasContentEnd
  }

  get earlierHistory(): EarlierHistory {
    const { from, earlierHistory } = this.#conversation
    return from > 0 ? { status: "unrendered" } : earlierHistory
  }

  // Where the viewport stands

  #plan(viewport: HTMLElement): PositionPlan {
    // Nothing moves away from under a pressed pointer, nor on the way to another place.
    const isLeftAlone = this.#reader?.isPressing || this.isMoving
    return planPosition({
      state: isLeftAlone ? { type: "reading", resizeAnchor: "start" } : this.#positionState,
      position: measurePosition(viewport, this.#anchor),
      settled: this.#settled,
      untoldScroll: this.getUntoldScroll()
    })
  }

  /** In pixels. A layout may come between a reader's scroll and the event that tells of it. */
  getUntoldScroll(): number {
    const viewport = this.#viewport
    const distance = viewport ? viewport.scrollTop - this.#settled.scrollTop : 0
    // Content that has become too short takes the view along. Nobody wanted that.
    return viewport && distance < 0 && isAtPhysicalEnd(viewport) ? 0 : distance
  }

  #findFirstPlace(viewport: HTMLElement): void {
    const content = getContent(viewport)
    if (!content) return
    const follows = followsViewportEnd(this.#positionState)
    setContentMinHeight(viewport, content, 0, follows)
    const top = scrollDestinationTop(
      viewport,
      this.#placement ? { type: "placement", ...this.#placement } : { type: "following" }
    )
    if (top === null) return
    viewport.scrollTop = top
    this.settle()
    this.#settlePositionAfterStableLayout()
    // Short messages don't fill a high window.
    if (top === 0 && this.earlierHistory.status === "unrendered") {
      this.#commands.renderEarlierItems(true)
    }
  }

  /** What comes into view gets its true size, which moves the place once more. */
  #settlePositionAfterStableLayout(): void {
    cancelAnimationFrame(this.#stableFrame)
    this.#stableFrame = requestAnimationFrame(() => {
      this.#stableFrame = requestAnimationFrame(() => {
        if (this.#positionState.type !== "initializing") return
        const [viewport, placement] = [this.#viewport, this.#placement]
        this.#placement = null
        if (this.#positionState.mode === "following" || this.#showsAllFrom(placement)) {
          this.#enterFollowing()
        } else this.enterReadingFromUser()
        this.#updateScrollToLatestVisibility()
        if (viewport && placement) this.#tellOfPlace(viewport, placement)
      })
    })
  }

  /** Who reads on from a place and sees the end below it misses nothing: the view goes on from there. */
  #showsAllFrom(placement: Placement | null): boolean {
    const viewport = this.#viewport
    return (
      typeof placement?.top === "number" &&
      viewport !== null &&
      !this.hasUnrenderedLaterItems &&
      isAtPhysicalEnd(viewport)
    )
  }

  #tellOfPlace(viewport: HTMLElement, placement: Placement): void {
    const element = findPlacementElement(viewport, placement)
    if (element) this.#conversation.onPlaced?.(placement, element)
  }

  #holdFollowedPositionThroughShrink(): boolean {
    const viewport = this.#viewport
    if (!viewport || this.#positionState.type !== "following" || this.#reader?.isPressing) {
      return false
    }
    const plan = this.#plan(viewport)
    if (plan.type !== "hold-following") return false
    this.#holdScrollTop(plan.scrollTop)
    return true
  }

  #holdScrollTop(top: number): void {
    const viewport = this.#viewport
    const content = viewport && getContent(viewport)
    if (!content) return
    const untoldScroll = this.getUntoldScroll()
    setContentMinHeight(viewport, content, top, followsViewportEnd(this.#positionState))
    if (Math.abs(viewport.scrollTop - top) > 0.5) viewport.scrollTop = top
    this.#settled = {
      scrollTop: viewport.scrollTop - untoldScroll,
      viewportHeight: viewport.clientHeight
    }
    if (this.#anchor?.isPreliminary) this.#anchor = this.#findAnchor(viewport)
  }

  #follow(viewport: HTMLElement, top: number): void {
    const content = getContent(viewport)
    if (!content) return
    setContentMinHeight(viewport, content, 0, true)
    if (this.isGenerating && top > viewport.scrollTop + 1) {
      this.animateTo({ type: "following" })
    } else {
      viewport.scrollTop = top
      this.settle()
    }
  }

  /** Remembers what is seen now, so that it can be kept in place. */
  settle(): void {
    const viewport = this.#viewport
    if (!viewport) return
    const state = this.#positionState
    const isHeldAtEnd = state.type === "reading" && state.resizeAnchor === "end"
    this.#settled = { scrollTop: viewport.scrollTop, viewportHeight: viewport.clientHeight }
    this.#anchor = isHeldAtEnd ? findEndAnchor(viewport) : this.#findAnchor(viewport)
  }

  #findAnchor(viewport: HTMLElement): VisibleAnchor | null {
    return this.#readingLine === "center" ? scrollAnchorOf(viewport) : findVisibleAnchor(viewport)
  }

  #enterFollowing(): void {
    this.#positionState = { type: "following" }
  }

  enterReadingFromUser(resizeAnchor: "start" | "end" = "start"): void {
    this.cancelScrollAnimation()
    this.#cancelPendingPlacement()
    this.#positionState = { type: "reading", resizeAnchor }
    this.settle()
    this.#holdScrollTop(this.#settled.scrollTop)
    this.#updateScrollToLatestVisibility()
  }

  #cancelPendingPlacement(): void {
    this.#placement = null
  }

  #updateScrollToLatestVisibility(): void {
    const viewport = this.#viewport
    if (!viewport) return
    const endTop = measureFollowingGeometry(viewport)?.contentBottomTop ?? 0
    const isAtEnd =
      this.isFollowing ||
      (!this.hasUnrenderedLaterItems && viewport.scrollTop >= endTop - END_MARGIN)
    if (isAtEnd === this.#isAtEnd) return
    this.#isAtEnd = isAtEnd
    this.#listeners.tell()
  }

  // Moving there

  animateTo(destination: ScrollDestination): void {
    this.cancelScrollAnimation()
    const frame = requestAnimationFrame(this.#moveOn)
    this.#animation = { destination, frame, time: performance.now() }
  }

  readonly #moveOn = (time: number): void => {
    const viewport = this.#viewport
    const animation = this.#animation
    if (!viewport || !animation) return
    const { destination } = animation
    const top = scrollDestinationTop(viewport, destination)
    const onlyGoesOn = destination.type === "following" && !destination.isRequested
    const isThere = top === null || (onlyGoesOn && top < viewport.scrollTop)
    if (!isThere) {
      const elapsed = Math.max(0, time - animation.time)
      viewport.scrollTop = stepTowards(viewport, top, elapsed)
      this.settle()
    }
    // What stands above a place is part of it, and may not be rendered yet.
    const isCutOff =
      destination.type === "placement" &&
      destination.top !== undefined &&
      viewport.scrollTop < 1 &&
      this.earlierHistory.status === "unrendered"
    if (isCutOff) this.#commands.renderEarlierItems(true)
    if (!isCutOff && (isThere || Math.abs(viewport.scrollTop - top) < 1)) {
      this.#animation = null
      if (destination.type === "placement" && this.#showsAllFrom(destination)) {
        this.#enterFollowing()
      }
      this.#reposition()
      if (destination.type === "start") this.#reader?.loadEarlierHistory()
    } else {
      this.#animation = { ...animation, time, frame: requestAnimationFrame(this.#moveOn) }
    }
  }

  cancelScrollAnimation(): void {
    if (this.#animation) cancelAnimationFrame(this.#animation.frame)
    this.#animation = null
  }
}

/** Not of a hidden page, which has no sizes. */
const isAllInView = (viewport: HTMLElement | null): boolean =>
  viewport !== null &&
  viewport.clientHeight > 0 &&
  viewport.scrollHeight <= viewport.clientHeight + 1
