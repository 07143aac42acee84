import type { BrowserAgentActivity } from "#shared/desktop/modules/index.ts"

/** The agent's next step follows soon, and its mark on the page should not flicker meanwhile. */
export const AGENT_ACTIVITY_GRACE_MS = 1500

interface Lease {
  readonly activity: BrowserAgentActivity
}

/** What the agent does on one page, as the panel shows it. */
export class AgentPresence {
  #leases: readonly Lease[] = []
  #held: BrowserAgentActivity | null = null
  #graceTimer: NodeJS.Timeout | undefined
  #published: BrowserAgentActivity | null = null
  readonly #publish: () => void

  /** `publish` runs whenever there is another activity to show. */
  constructor(publish: () => void) {
    this.#publish = publish
  }

  get shown(): BrowserAgentActivity | null {
    return this.#published
  }

  /** Gives what ends the activity. One that is held stays for the grace time. */
  begin(activity: BrowserAgentActivity): (end: { readonly hold: boolean }) => void {
    const lease = { activity }
    this.#leases = [...this.#leases, lease]
    this.#publishIfChanged()
    return ({ hold }) => {
      // Somebody has cleared it, or it ended before.
      if (!this.#leases.includes(lease)) return
      this.#leases = this.#leases.filter((other) => other !== lease)
      if (hold) this.#hold(activity)
      this.#publishIfChanged()
    }
  }

  /** Nobody sees the page: what has ended needs no grace. */
  letGo(): void {
    clearTimeout(this.#graceTimer)
    this.#held = null
    this.#publishIfChanged()
  }

  clear(): void {
    this.#leases = []
    this.letGo()
  }

  #hold(activity: BrowserAgentActivity): void {
    clearTimeout(this.#graceTimer)
    this.#held = activity
    this.#graceTimer = setTimeout(() => this.letGo(), AGENT_ACTIVITY_GRACE_MS).unref()
  }

  #publishIfChanged(): void {
    const activity = currentAgentActivity(this.#leases, this.#held)
    if (sameBrowserAgentActivity(activity, this.#published)) return
    this.#published = activity
    this.#publish()
  }
}

/** Acting shows before reading, also when it has just ended. */
export function currentAgentActivity(
  leases: readonly Lease[],
  held: BrowserAgentActivity | null
): BrowserAgentActivity | null {
  const acting = leases.findLast(({ activity }) => activity.kind === "acting")
  const chosen = (acting ?? leases[0])?.activity
  return held?.kind === "acting" && chosen?.kind !== "acting" ? held : (chosen ?? held)
}

function sameBrowserAgentActivity(
  a: BrowserAgentActivity | null,
  b: BrowserAgentActivity | null
): boolean {
  return a?.kind === b?.kind && a?.action === b?.action
}
