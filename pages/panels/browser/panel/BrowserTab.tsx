/*
 * Chooses what a browser tab shows while its state arrives: a loader, the panel once the snapshot
 * is ready, or a card with two ways on after a failure. Retry goes back up to BrowserTab, which
 * mounts everything below it afresh.
 */
import { useState } from "react"
import { browserModule } from "#shared/desktop/modules/index.ts"
import {
  IconGlobe,
  SivoEmptyStateCard,
  SivoEmptyStateCardAction,
  SivoLoaderCentered
} from "../../../base/design-system/index.ts"
import { useOskaModule, usePanel } from "../../dock/index.ts"
import { BrowserPanel } from "./BrowserPanel.tsx"
import { useBrowserPage } from "./useBrowserPage.ts"

/** One page, with what people need to steer it. */
export function BrowserTab() {
  // Serves as the key of Page. Going from 0 to 1 makes React discard the old Page with its hooks
  // and mount a new one, which calls useBrowserPage from the start.
  const [attempt, setAttempt] = useState(0)
  return <Page key={attempt} onRetry={() => setAttempt(attempt + 1)} />
}

function Page({ onRetry }: { readonly onRetry: () => void }) {
  const page = useBrowserPage()
  if (page.status === "failed") return <Failure onRetry={onRetry} />
  // The focus waits for the whole panel: only then is it known who takes it.
  return page.status === "ready" ? <BrowserPanel state={page.value} /> : <SivoLoaderCentered />
}

function Failure({ onRetry }: { readonly onRetry: () => void }) {
  const { t } = useOskaModule(browserModule)
  const { panels } = usePanel().actions
  // The fresh UUID gives the new tab an identity of its own. This tab is not closed by it.
  const openTab = () => panels.open({ panelId: "browser", instanceId: crypto.randomUUID() })
  return (
    <div className="flex h-full flex-col items-center justify-center-safe overflow-y-auto p-5">
      <SivoEmptyStateCard
        icon={IconGlobe}
        title={t("closed_title")}
        description={t("closed_description")}
      >
        <SivoEmptyStateCardAction onClick={onRetry}>{t("retry")}</SivoEmptyStateCardAction>
        <SivoEmptyStateCardAction onClick={openTab}>{t("new_tab")}</SivoEmptyStateCardAction>
      </SivoEmptyStateCard>
    </div>
  )
}
