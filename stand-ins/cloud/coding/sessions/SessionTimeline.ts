import { apply, diff, type StatePatch } from "#shared/helpers/state-patch/index.ts"
import type { CodeSessionState } from "#shared/service/code/messages.ts"
import { stepsOf, type Beat, type Step } from "../../answers/Beat.ts"

/** What the agent does in the turn that runs. What it has done by now follows from the clock. */
export interface Plan {
  readonly startedAt: number
  readonly beats: readonly Beat[]
}

/** Changes that followers hear of at once. Each has one number more than the one before. */
interface Change {
  readonly version: number
  readonly patches: readonly StatePatch<never>[]
}

export interface StoredTimeline {
  readonly state: CodeSessionState
  readonly version: number
  readonly plan: Plan | null
  /** How many steps of the plan the state has. */
  readonly taken: number
  /** What led to the state, for whoever has missed the last of it. */
  readonly changes: readonly Change[]
}

export interface SessionEvent {
  readonly id: string
  readonly data: readonly StatePatch<CodeSessionState>[]
}

/** Whoever has missed more begins anew. */
const maxChanges = 300

/** An open session's state, and what it will become as time passes. */
export class SessionTimeline {
  readonly #stored: StoredTimeline
  readonly #steps: readonly Step[]

  constructor(stored: StoredTimeline) {
    this.#stored = stored
    this.#steps = stored.plan ? [...stepsOf(stored.plan.beats)] : []
  }

  static begin(state: CodeSessionState, plan: Plan | null = null): SessionTimeline {
    return new SessionTimeline({ state, version: 1, plan, taken: 0, changes: [] })
  }

  get stored(): StoredTimeline {
    return this.#stored
  }

  stateAt(now: number): CodeSessionState {
    const patches = this.#changesUntil(now).flatMap(({ patches }) => patches)
    return apply(this.#stored.state, patches)
  }

  /** When the next step comes; nothing once all have. */
  nextAfter(now: number): number | undefined {
    const { plan } = this.#stored
    const next = this.#steps[this.#countUntil(now)]
    return plan && next ? plan.startedAt + next.at : undefined
  }

  /** What followers begin with. */
  wholeAt(now: number): SessionEvent {
    const value = this.stateAt(now)
    return { id: String(this.#versionAt(now)), data: [{ op: "replace", path: "/", value }] }
  }

  /** All that came after an event. Undefined when nothing did, and null when that can't be told any more. */
  since(eventId: string, now: number): SessionEvent | null | undefined {
    const version = Number(eventId)
    const latest = this.#versionAt(now)
    if (version === latest) return undefined
    const changes = [...this.#stored.changes, ...this.#changesUntil(now)]
    const missed = changes.findIndex((change) => change.version === version + 1)
    if (missed === -1) return null
    return { id: String(latest), data: changes.slice(missed).flatMap(({ patches }) => patches) }
  }

  /** With another state from now on. The plan goes on, unless there is a new one or none. */
  change(state: CodeSessionState, now: number, plan?: Plan | null): SessionTimeline {
    const before = this.#changesUntil(now)
    const patches = diff(this.stateAt(now), state) as Change["patches"]
    const version = this.#versionAt(now) + 1
    const changes = [...this.#stored.changes, ...before, { version, patches }].slice(-maxChanges)
    return new SessionTimeline({
      state,
      version,
      plan: plan === undefined ? this.#stored.plan : plan,
      taken: plan === undefined ? this.#countUntil(now) : 0,
      changes
    })
  }

  #versionAt(now: number): number {
    return this.#stored.version + this.#changesUntil(now).length
  }

  #changesUntil(now: number): Change[] {
    const { taken, version } = this.#stored
    return this.#steps.slice(taken, this.#countUntil(now)).map((step, index) => ({
      version: version + index + 1,
      patches: "patches" in step ? step.patches : []
    }))
  }

  #countUntil(now: number): number {
    const startedAt = this.#stored.plan?.startedAt ?? 0
    const next = this.#steps.findIndex(({ at }) => startedAt + at > now)
    return Math.max(this.#stored.taken, next === -1 ? this.#steps.length : next)
  }
}
