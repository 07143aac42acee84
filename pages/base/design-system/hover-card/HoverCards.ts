import type { ReactNode } from "react"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { isInSafeTriangle, type Box, type Point } from "./isInSafeTriangle.ts"

export interface HoverTarget {
  readonly triggerId: string
  readonly anchor: Element
  /** What the card shows. */
  readonly content: ReactNode
}

export interface HoverCard {
  readonly target: HoverTarget
  /** Whether it opened in its place or came over from another trigger. */
  readonly position: "settled" | "sliding"
}

/** The pointer's way from a trigger to the open card. */
interface Aim {
  readonly origin: Point
  /** A trigger that the pointer entered on the way; the card moves there if the aim is given up. */
  pending: HoverTarget | null
}

const OPEN_DELAY_MS = 500
const HIDE_DELAY_MS = 150
/** A pointer that rests this long does not want to reach the card. */
const AIM_REST_MS = 150

/** The one card that the triggers of a group share. */
export class HoverCards {
  private card: HoverCard | null = null
  private aim: Aim | null = null
  private timer: ReturnType<typeof setTimeout> | undefined
  private aimTimer: ReturnType<typeof setTimeout> | undefined
  private readonly listeners = new Listeners()

  readonly subscribe = this.listeners.subscribe

  readonly get = (): HoverCard | null => this.card

  /** The pointer entered a trigger. */
  show(target: HoverTarget): void {
    clearTimeout(this.timer)
    if (!this.card) {
      this.timer = setTimeout(() => {
        if (target.anchor.isConnected) this.set({ target, position: "settled" })
      }, OPEN_DELAY_MS)
    } else if (this.card.target.triggerId === target.triggerId) {
      this.endAim()
    } else if (this.aim) {
      this.aim.pending = target
    } else {
      this.set({ target, position: "sliding" })
    }
  }

  /** The pointer left a trigger. */
  leave(triggerId: string, pointer: Point): void {
    if (this.aim) {
      if (this.aim.pending?.triggerId === triggerId) this.aim.pending = null
    } else if (this.card?.target.triggerId === triggerId) {
      clearTimeout(this.timer)
      this.aim = { origin: pointer, pending: null }
      this.restartAimRestTimer()
    } else {
      this.hideSoon()
    }
  }

  /** The pointer moved, over the card at `box` or beside it. */
  follow(pointer: Point, box: Box, side: string): void {
    if (!this.aim) return
    if (isInside(pointer, box)) this.endAim()
    else if (isInSafeTriangle(pointer, this.aim.origin, box, side)) this.restartAimRestTimer()
    else this.settleAim()
  }

  /** The pointer gave up its way to the card. */
  settleAim(): void {
    if (!this.aim) return
    const { pending } = this.aim
    this.endAim()
    if (!pending?.anchor.isConnected) this.hideSoon()
    else if (this.card) this.set({ target: pending, position: "sliding" })
  }

  /** The pointer is on the card. */
  keep(): void {
    this.endAim()
    clearTimeout(this.timer)
  }

  hideSoon(): void {
    clearTimeout(this.timer)
    this.timer = setTimeout(() => this.hide(), HIDE_DELAY_MS)
  }

  hide(): void {
    clearTimeout(this.timer)
    this.endAim()
    if (this.card) this.set(null)
  }

  /** A trigger was drawn anew: its card shows what is true now. */
  refresh(triggerId: string, content: ReactNode): void {
    if (this.card?.target.triggerId !== triggerId || this.card.target.content === content) return
    this.set({ ...this.card, target: { ...this.card.target, content } })
  }

  /** A trigger left the page, which tells no pointer. */
  forget(triggerId: string): void {
    if (this.card?.target.triggerId === triggerId) this.hide()
  }

  private restartAimRestTimer(): void {
    clearTimeout(this.aimTimer)
    this.aimTimer = setTimeout(() => this.settleAim(), AIM_REST_MS)
  }

  private endAim(): void {
    clearTimeout(this.aimTimer)
    this.aim = null
  }

  private set(card: HoverCard | null): void {
    this.card = card
    this.listeners.tell()
  }
}

function isInside({ x, y }: Point, { left, right, top, bottom }: Box): boolean {
  return x >= left && x <= right && y >= top && y <= bottom
}
