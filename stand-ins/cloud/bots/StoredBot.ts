import type { BotNote } from "#shared/records/bots/BotNote.ts"
import type { BotState } from "#shared/records/bots/BotState.ts"
import type { SendReceipt } from "#shared/records/bots/userMessages.ts"
import type { DesktopOrder } from "#shared/service/bots/desktop.ts"

/** What a scene remembers from step to step. */
export type SceneMemory = Readonly<Record<string, string>>

/** A scene that goes on by itself, whether or not anybody listens. */
export interface RunningScene {
  readonly scene: string
  readonly step: string
  /** Milliseconds since the epoch. Null while it waits for somebody. */
  readonly dueAt: number | null
  /** The inbox item or the order that it waits for. */
  readonly waitsFor: string | null
  readonly memory: SceneMemory
}

export interface StoredDocument {
  readonly body: string
  readonly updatedAt: number
  /** Another one with each write. */
  readonly version: string
}

/** One bot of one person in one workspace. */
export interface StoredBot {
  readonly botId: string
  /** The page's key, for a bot that its user has hired. */
  readonly hireKey?: string
  readonly hiredAt: number
  readonly assignment: string
  readonly whatItsFor: string | null
  readonly avatarSeed: number
  readonly avatarLook: Readonly<Record<string, string>> | null
  readonly standing: "not_started" | "running" | "stopped" | "ended"
  readonly endedFor: string | null
  readonly state: BotState
  readonly running: readonly RunningScene[]
  /** Until a computer has reported them. */
  readonly orders: readonly (DesktopOrder & { readonly clientId: string })[]
  /** The oldest first. */
  readonly notes: readonly BotNote[]
  /** By path, in the bot's own folder. */
  readonly documents: Readonly<Record<string, StoredDocument>>
  /** By the page's key, messages that were taken. */
  readonly received: Readonly<Record<string, SendReceipt>>
}
