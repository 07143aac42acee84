import type { BotNote } from "#shared/records/bots/BotNote.ts"
import type { BotState } from "#shared/records/bots/BotState.ts"
import type { SendReceipt } from "#shared/records/bots/userMessages.ts"
import type { DesktopOrder } from "#shared/service/bots/desktop.ts"
import type { BrowserPicture } from "./computer/LiveBrowser.ts"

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
  /** Absent while they are what it was hired for. */
  readonly instructions?: {
    readonly text: string
    readonly version: string
    readonly updatedAt: number
  }
  /** What its browser shows. Absent for the first page. */
  readonly picture?: BrowserPicture
  /** Names of those that are on. Absent until its user has chosen. */
  readonly plugins?: readonly string[]
  /** By the page's key, messages that were taken. */
  readonly received: Readonly<Record<string, SendReceipt>>
}
