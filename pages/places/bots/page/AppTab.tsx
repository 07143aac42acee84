/*
 * Shows one app in a tab beside its thread, and turns an open app into such a tab. The tab's input
 * holds the tool and the thread id, while the app itself lives in a store that the page shares. If
 * the store lacks the app, its call is looked for in the thread, and once done it is put into the
 * store, whose subscription then draws it.
 */
import { useEffect, useSyncExternalStore } from "react"
import { z } from "zod"
import { AppToolSchema } from "#shared/service/bots/plugins.ts"
import { LateBotAppTab, toToolApp, useAppThread, type OpenApp } from "../../../bots/thread/index.ts"
import { usePanelActions } from "../../../panels/dock/index.ts"
import { McpAppLoadingState } from "../../../parts/live-app-host/index.ts"
import { BOT_PANEL_KIND } from "../panels/panelTargets.ts"
import { useBotPageHost } from "./BotPageHost.ts"

/** What the tab keeps: what the app has shown is found again in its thread. */
const AppTabInputSchema = AppToolSchema.extend({ threadId: z.string() })
type AppTabInput = z.infer<typeof AppTabInputSchema>

/**
 * Input that doesn't fit the schema gives null and throws nothing.
 */
export const readAppTabInput = (input: unknown): AppTabInput | null =>
  AppTabInputSchema.safeParse(input).data ?? null

export const toAppTab = (app: OpenApp) => ({
  kind: BOT_PANEL_KIND.app,
  instanceId: app.callId,
  title: app.title,
  input: readAppTabInput(app)
})

interface AppTabProps {
  readonly tabId: string
  readonly callId: string
  readonly place: AppTabInput
}

/** An app of a bot's plugin, beside the thread that has shown it. */
export function AppTab({ tabId, callId, place }: AppTabProps) {
  const { apps, results } = useBotPageHost()
  const { closeTab } = usePanelActions()
  const app = useSyncExternalStore(apps.subscribe, () => apps.get(callId))
  const { threadId } = place
  const call = useAppThread({ threadId, results, callId: app ? null : callId })
  useEffect(() => {
    if (call?.isDone) apps.put({ ...toToolApp(place, call), threadId: place.threadId })
  }, [apps, call, place])
  // Only null ends the wait without an app. An undefined or unfinished call keeps the loading
  // state, and so does a finished one until the effect has stored it.
  if (!app && call !== null) return <McpAppLoadingState inline fullHeight />
  return <LateBotAppTab app={app} results={results} onClose={() => closeTab(tabId)} />
}
