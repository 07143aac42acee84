import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import type { DesktopReport } from "#shared/service/bots/desktop.ts"
import type { BotWriter } from "../BotWriter.ts"
import type { SceneMemory } from "../StoredBot.ts"

/** What a step knows besides the bot. */
export interface Moment {
  readonly memory: SceneMemory
  /** What the scene has waited for. */
  readonly settled?: InboxItem
  readonly report?: DesktopReport
  /** Makes another bot of the same user, and gives its id. */
  readonly draftBot: (draft: BotDraft) => string
}

export interface BotDraft {
  readonly name: string
  readonly role: string
  readonly assignment: string
  /** What goes on with the new bot. */
  readonly scene: string
  readonly next: Next
}

/** The step that follows, after some time or once somebody has answered. */
export interface Next {
  readonly step: string
  readonly afterMs?: number
  /** An inbox item, an order, or the session behind one of them. */
  readonly waitsFor?: string
  readonly memory?: SceneMemory
}

/** One thing that bots can do, told in steps. */
export interface Scene {
  readonly name: string
  /** Words in a job or a message that begin it. */
  readonly words?: RegExp
  /** The first one is "begin". Null ends the scene. */
  readonly steps: Readonly<Record<string, (bot: BotWriter, moment: Moment) => Next | null>>
}
