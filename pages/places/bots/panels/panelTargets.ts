import type { PanelTabInput } from "../../../panels/dock/index.ts"
import type { Routine } from "../../../parts/schedules/index.ts"

/** Places that every bot has, in the order in which they are offered. */
export const PANEL_PLACES = ["documents", "routines", "instructions"] as const
export type PanelPlace = (typeof PANEL_PLACES)[number]

/** What somebody wants to see beside a bot's thread. */
export type BotPanelTarget =
  | { readonly kind: "agent"; readonly name: string }
  | { readonly kind: "place"; readonly place: PanelPlace }
  | { readonly kind: "document"; readonly path: string }
  | { readonly kind: "thread"; readonly threadId: string }
  | { readonly kind: "routine"; readonly routine: Routine }

/** The kinds of tabs beside a bot's own thread. */
export const BOT_PANEL_KIND = {
  thread: "bot-thread",
  app: "bot-app",
  agent: "bot-agent",
  documents: "bot-documents",
  document: "bot-document",
  instructions: "bot-instructions",
  routines: "bot-routines",
  routine: "bot-routine"
} as const

export const routineKey = ({ kind, summary }: Routine): string => `${kind}:${summary.id}`

export const routineTitle = ({ summary }: Routine): string => summary.name ?? summary.title

/** Null for a thread, which has an opener of its own. */
export function toTabInput(target: BotPanelTarget): PanelTabInput | null {
  switch (target.kind) {
    case "agent":
      return { kind: BOT_PANEL_KIND.agent, instanceId: "agent", title: target.name }
    case "place":
      return { kind: BOT_PANEL_KIND[target.place], instanceId: target.place, title: "" }
    case "document": {
      const { path } = target
      return {
        kind: BOT_PANEL_KIND.document,
        instanceId: path,
        title: path.slice(path.lastIndexOf("/") + 1),
        input: { path }
      }
    }
    case "routine": {
      const { routine } = target
      return {
        kind: BOT_PANEL_KIND.routine,
        instanceId: routineKey(routine),
        title: routineTitle(routine)
      }
    }
    default:
      return null
  }
}
