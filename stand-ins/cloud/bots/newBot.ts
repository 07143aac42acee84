/*
 * Makes the record of a new bot, with one idle orchestrator thread and everything else empty, and
 * finds it an id that isn't in use. Nothing is stored; the caller keeps the record and has to
 * supply the ids already taken.
 */
import { randomUUID } from "node:crypto"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { StoredBot } from "./StoredBot.ts"
import { toSlug } from "./toSlug.ts"

export interface NewBot {
  readonly name: string
  readonly role: string
  readonly assignment: string
  readonly now: number
  /** Ids that are in use. */
  readonly taken: readonly string[]
  readonly hireStatus?: "draft" | "active"
  readonly look?: Readonly<Record<string, string>> | undefined
}

export function newBot({
  name,
  role,
  assignment,
  now,
  taken,
  hireStatus = "active",
  look
}: NewBot): StoredBot {
  // `hiredAt` and the thread's `updatedAt` share one time. The short purpose is the first line of
  // the assignment, cut to 120 characters.
  return {
    botId: freeId(name, taken),
    hiredAt: now,
    assignment,
    whatItsFor: assignment.split("\n")[0]!.slice(0, 120),
    avatarSeed: 0,
    avatarLook: look ?? null,
    standing: "running",
    endedFor: null,
    state: {
      botName: name,
      hireStatus,
      role,
      orchestrator: {
        id: randomUUID(),
        title: name,
        handle: "orchestrator",
        placement: "remote",
        kind: "worker",
        role: "orchestrator",
        status: "idle",
        updatedAt: now
      },
      threads: [],
      inbox: [],
      schedules: [],
      triggers: [],
      clients: []
    },
    running: [],
    orders: [],
    notes: [],
    received: {}
  }
}

/**
 * Six hexadecimal digits keep bots of the same name apart. A name that leaves no words gets `bot-`
 * in front. On a clash, or on the chief's own id, it tries again with a new suffix.
 */
function freeId(name: string, taken: readonly string[]): string {
  const words = toSlug(name, 40)
  const suffix = randomUUID().slice(0, 6)
  const id = words === "" ? `bot-${suffix}` : `${words}-${suffix}`
  return taken.includes(id) || id === OSKA_BOT_ID ? freeId(name, taken) : id
}
