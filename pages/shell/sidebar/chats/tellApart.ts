import type { ListChat } from "#shared/service/chat.ts"
import { getChatTitle } from "../../../talk/chat-actions/index.ts"

/** The parts of a moment that a row needs beside its title. */
export interface MomentParts {
  readonly month?: "short"
  readonly day?: "numeric"
  readonly hour?: "numeric"
  readonly minute?: "2-digit"
}

const day: MomentParts = { month: "short", day: "numeric" }
const time: MomentParts = { hour: "numeric", minute: "2-digit" }

type NamedChat = Pick<ListChat, "id" | "userTitle" | "generatedTitle" | "title" | "updatedAt">

/** By id, what tells a chat from others that are called alike, as all runs of a task are. */
export function tellApart(
  chats: readonly NamedChat[],
  startOfToday: number
): ReadonlyMap<string, MomentParts> {
  const parts = new Map<string, MomentParts>()
  const named = chats.filter((chat) => getChatTitle(chat) !== "")
  for (const alike of Map.groupBy(named, getChatTitle).values()) {
    if (alike.length === 1) continue
    const days = Map.groupBy(alike, ({ updatedAt }) => new Date(updatedAt).setHours(0, 0, 0, 0))
    for (const [start, ofDay] of days) {
      const needed = start >= startOfToday ? time : ofDay.length === 1 ? day : { ...day, ...time }
      for (const { id } of ofDay) parts.set(id, needed)
    }
  }
  return parts
}
