import { randomUUID } from "node:crypto"
import { z } from "zod"
import type { AppServerNotice } from "#shared/desktop/agent-runtime/entries.ts"
import { notifications } from "#shared/desktop/agent-runtime/notifications.ts"
import type { RunnerOverlay } from "../replica/ReplicaState.ts"

const MAX_INTEGRATION_WARNINGS = 5
const MAX_HOOK_NOTICES = 50
const MAX_SESSION_NOTICES = 20

/** What a notice to the user can be: each has a toast of its own. */
const SessionNoticeLevelSchema = z.enum(["info", "success", "warning", "error"])

/** What the runtime has said of a session beside its state, the newest last. It would be lost with the next read. */
export class RunnerNotices {
  #integrationWarnings: NonNullable<RunnerOverlay["integrationWarnings"]> = []
  #hookNotices: AppServerNotice[] = []
  #sessionNotices: NonNullable<RunnerOverlay["sessionNotices"]> = []

  /** Whether there is anything new to show. */
  record(params: unknown): boolean {
    const warning = notifications.warning.safeParse(params).data
    if (!warning) return false
    const { code, message, notice } = warning
    if (code === "integration") return this.#recordIntegrationWarning(message)
    if (code === "hook") return notice !== undefined && this.#recordHookNotice(notice)
    return this.#recordSessionNotice(code, message)
  }

  overlay(): Omit<RunnerOverlay, "promptSuggestion"> {
    return {
      integrationWarnings: orNothing(this.#integrationWarnings),
      hookNotices: orNothing(this.#hookNotices),
      sessionNotices: orNothing(this.#sessionNotices)
    }
  }

  /** A page shows each id once, so the same words a second time have another one. */
  #recordIntegrationWarning(message: string): true {
    const warnings = [...this.#integrationWarnings, { id: randomUUID(), message }]
    this.#integrationWarnings = warnings.slice(-MAX_INTEGRATION_WARNINGS)
    return true
  }

  #recordHookNotice(notice: AppServerNotice): boolean {
    if (this.#hookNotices.some(({ id }) => id === notice.id)) return false
    this.#hookNotices = [...this.#hookNotices, notice].slice(-MAX_HOOK_NOTICES)
    return true
  }

  /** A loop that fails each time says the same each time, and would push out all else. */
  #recordSessionNotice(code: string, message: string): boolean {
    const level = SessionNoticeLevelSchema.safeParse(code).data
    if (!level) return false
    if (this.#sessionNotices.some((notice) => notice.message === message)) return false
    this.#sessionNotices = [...this.#sessionNotices, { level, message }].slice(-MAX_SESSION_NOTICES)
    return true
  }
}

const orNothing = <Item>(list: Item[]): Item[] | undefined => (list.length > 0 ? list : undefined)
