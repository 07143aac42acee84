import { Listeners } from "#shared/helpers/values/Listeners.ts"

/** What has changed, as far as the page knows. */
export type ProjectsEvent =
  | { readonly type: "projects" }
  | { readonly type: "project"; readonly projectId: string }
  | { readonly type: "room"; readonly projectId: string; readonly parentId: string | null }
  | { readonly type: "inbox"; readonly projectId: string }
  | { readonly type: "drive"; readonly projectId: string }
  | { readonly type: "notices" }
  /** Time has passed: others may have changed something. */
  | { readonly type: "tick"; readonly full: boolean }

/** The clock of the page. */
export interface Schedule {
  /** Milliseconds since the epoch. */
  readonly now: () => number
  /** Gives the function that ends it. */
  readonly every: (ms: number, run: () => void) => () => void
  readonly visible: () => boolean
  readonly onVisible?: (run: () => void) => () => void
}

export const POLL_MS = 5000
/** Of so many ticks one is full: it also reads what seldom changes. */
export const FULL_TICK_EVERY = 6

/** Tells of changes, and of the time for as long as somebody listens and the page is seen. */
export class ProjectsFeed {
  readonly #schedule: Schedule
  readonly #listeners = new Listeners<[ProjectsEvent]>()
  #stop: (() => void) | null = null
  #ticks = 0

  constructor(schedule: Schedule) {
    this.#schedule = schedule
  }

  readonly tell = (event: ProjectsEvent): void => this.#listeners.tell(event)

  readonly subscribe = (listener: (event: ProjectsEvent) => void): (() => void) => {
    const leave = this.#listeners.subscribe(listener)
    this.#stop ??= this.#poll()
    return () => {
      leave()
      if (this.#listeners.size > 0) return
      this.#stop?.()
      this.#stop = null
    }
  }

  #poll(): () => void {
    const { every, visible, onVisible } = this.#schedule
    this.#ticks = 0
    const stopTicks = every(POLL_MS, () => {
      if (!visible()) return
      this.#ticks += 1
      this.tell({ type: "tick", full: this.#ticks % FULL_TICK_EVERY === 0 })
    })
    const stopWatching = onVisible?.(() => {
      this.#ticks = 0
      this.tell({ type: "tick", full: true })
    })
    return () => {
      stopTicks()
      stopWatching?.()
    }
  }
}

export const pageSchedule: Schedule = {
  now: () => Date.now(),
  every(ms, run) {
    const timer = setInterval(run, ms)
    return () => clearInterval(timer)
  },
  visible: () => document.visibilityState === "visible",
  onVisible(run) {
    const stopped = new AbortController()
    const { signal } = stopped
    document.addEventListener("visibilitychange", () => pageSchedule.visible() && run(), { signal })
    return () => stopped.abort()
  }
}
