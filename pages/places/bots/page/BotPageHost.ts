import { createContext, useContext, type ReactNode } from "react"
import type { BotStateView } from "#shared/records/bots/BotState.ts"
import type { BotView } from "../../../bots/procedures/index.ts"
import type {
  AppCallResults,
  OpenApp,
  OpenApps,
  ThreadWriting
} from "../../../bots/thread/index.ts"
import type { BotPanelTarget } from "../panels/panelTargets.ts"

/** Draws a coding session of this machine, or the summary where there is none. */
export type RenderLocalSession = (localSessionId: string, summary: ReactNode) => ReactNode

/** What the threads and apps of one bot's page share. */
export interface BotPageHost {
  readonly botId: string
  readonly bot: BotView
  readonly apps: OpenApps
  readonly results: AppCallResults
  /** The one that stands beside the bot's own. */
  readonly shownThreadId: string | null
  /** Stays the same function. */
  readonly openThread: (threadId: string) => unknown
  readonly openApp: (app: OpenApp) => void
  /** Whatever stands beside the thread. Tells whether there is something to open. */
  readonly openPanel: (target: BotPanelTarget) => boolean
  /** Null where the page can't draw one. */
  readonly renderLocalSession: RenderLocalSession | null
  /** Leads into the composer of the bot's own thread. */
  readonly ownWriting: ThreadWriting
}

export const BotPageHostContext = createContext<BotPageHost | null>(null)

/** For what stands on the page while the bot begins, too. */
export function useAnyBotPageHost(): BotPageHost {
  const host = useContext(BotPageHostContext)
  if (!host) throw new Error("Threads and apps of a bot stand on its page")
  return host
}

/** The bot beside whose thread a tab stands. */
export const useTabBot = (): BotView => useAnyBotPageHost().bot

/** Only for what is drawn once the bot is ready. */
export function useBotPageHost(): BotPageHost & { readonly state: BotStateView } {
  const host = useAnyBotPageHost()
  if (host.bot.kind !== "ready") throw new Error("The bot isn't ready")
  return { ...host, state: host.bot.state }
}
