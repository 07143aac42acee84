import type { AppEntry } from "#shared/service/apps.ts"
import { createKeptChoices } from "../asking/index.ts"

export interface OpenWebApp {
  readonly entry: AppEntry
  /** Of the view that it is in. */
  readonly viewId: string
  /** By `performance.now`. */
  readonly openedAt: number
}

/** By the name of a conversation, the app that stands beside it. */
const openApps = createKeptChoices<{ readonly app: OpenWebApp | null }>({ app: null })

export const useOpenWebApp = (conversation: string): OpenWebApp | null =>
  openApps.useChoices(conversation).app

/** In the place of the one that is there. */
export const openWebApp = (conversation: string, entry: AppEntry): void =>
  openApps.change(conversation, {
    app: { entry, viewId: crypto.randomUUID(), openedAt: performance.now() }
  })

export const closeWebApp = (conversation: string): void => openApps.drop(conversation)
