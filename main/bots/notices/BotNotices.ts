import type { NotificationMode } from "#shared/desktop/notifications/settings.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { BotNote } from "#shared/records/bots/BotNote.ts"
import { botNotificationRoute } from "#shared/records/bots/botNotificationRoute.ts"
import { ShownNotices } from "../../desktop/notifications/index.ts"
import type { DadiVudClient } from "../dadiVudClient.ts"
import { botNotificationBubble, type BotBubble } from "./botNotificationBubble.ts"

export interface ShownBubble extends BotBubble {
  /** Where a click leads. */
  readonly route: string
  readonly onClick: () => void
  /** Takes it from the screen again. */
  readonly signal: AbortSignal
}

export interface BotNoticesOptions {
  readonly client: DadiVudClient
  readonly mode: () => NotificationMode
  /** False when the desktop showed nothing. */
  readonly show: (notice: ShownBubble) => Promise<boolean>
  /** Milliseconds since the epoch. What is older was there before the user came. */
  readonly since: number
}

/** Tells the user what their bots say while they look elsewhere, and takes back what was answered. */
export class BotNotices {
  readonly #options: BotNoticesOptions
  readonly #shown = new Map<string, ShownNotices>()

  constructor(options: BotNoticesOptions) {
    this.#options = options
  }

  async tell(botId: string, botName: string, notes: readonly BotNote[]): Promise<void> {
    const { mode, show, since } = this.#options
    for (const note of notes) {
      const bubble = botNotificationBubble(botName, note, mode())
      if (!bubble || note.at <= since || !(await this.#isOpen(botId, note.inboxItemId))) continue
      const shown = this.#shown.get(botId) ?? new ShownNotices()
      this.#shown.set(botId, shown)
      const ids = note.inboxItemId == null ? [] : [note.inboxItemId]
      const signal = shown.add(ids)
      const route = botNotificationRoute(note, botId)
      const onClick = () => shown.closeRead(new Set(shown.ids.filter((id) => !ids.includes(id))))
      if (!(await show({ ...bubble, route, onClick, signal }))) shown.forget(signal)
    }
  }

  /** Somebody may have answered elsewhere. */
  async closeAnswered(botId: string): Promise<void> {
    const shown = this.#shown.get(botId)
    if (!shown || shown.ids.length === 0) return
    const { ids } = shown
    const areOpen = await Promise.all(ids.map((id) => this.#isOpen(botId, id)))
    shown.closeRead(new Set(ids.filter((_, place) => areOpen[place])))
  }

  /** Whoever comes next has nothing to do with them. */
  closeAll(): void {
    for (const shown of this.#shown.values()) shown.closeRead(new Set())
  }

  /** Better told twice than never: where nobody can say, it counts as open. */
  async #isOpen(botId: string, inboxItemId: string | null | undefined): Promise<boolean> {
    if (inboxItemId == null) return true
    try {
      const item = await this.#options.client.inbox.item.query({ botId, inboxItemId })
      return isRecord(item) && item["status"] === "open"
    } catch {
      return true
    }
  }
}
