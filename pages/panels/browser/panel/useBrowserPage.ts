import { useEffect, useMemo, useState } from "react"
import { browserModule, type BrowserState } from "#shared/desktop/modules/index.ts"
import type { SubscriptionSnapshot } from "#shared/desktop/rpc/index.ts"
import { useSnapshotWhile } from "../../../base/rpc/index.ts"
import { useOskaModule, usePanel } from "../../dock/index.ts"

/** The tab's page. Once it was seen, it stays open for as long as the tab is there. */
export function useBrowserPage(): SubscriptionSnapshot<BrowserState> {
  const { id: instanceId, visible, actions } = usePanel()
  const { rpc, t } = useOskaModule(browserModule)
  const [wasSeen, setWasSeen] = useState(visible)
  if (visible && !wasSeen) setWasSeen(true)
  const states = useMemo(() => rpc.subscription("State", { instanceId }), [rpc, instanceId])
  const snapshot = useSnapshotWhile(states, wasSeen)

  const state = snapshot.status === "ready" ? snapshot.value : null
  const title = state && (state.title || hostOf(state.url) || t("panel_title"))
  const { panels } = actions
  useEffect(() => {
    const tab = panels.getTabs().find((tab) => tab.instanceId === instanceId)
    if (title !== null && tab) panels.update(tab, { title })
  }, [panels, instanceId, title])
  return snapshot
}

/** Empty for an address that has none. */
export const hostOf = (url: string): string => URL.parse(url)?.host ?? ""
