/*
 * Picks the card for a tab without a visible page, from the state's address and problem. The
 * checks run from the narrowest case to the widest: a blocked address, any other problem, an
 * ordinary page, and last the blank start page.
 */
import { isBlockedBrowserNetworkUrl } from "#shared/desktop/links/index.ts"
import { browserModule, type BrowserState } from "#shared/desktop/modules/index.ts"
import {
  IconGlobe,
  SivoEmptyStateCard,
  SivoEmptyStateCardAction
} from "../../../base/design-system/index.ts"
import { useOskaModule, usePanel } from "../../dock/index.ts"
import { hostOf } from "./useBrowserPage.ts"

/** What stands where there is no page to see. */
export function PageStatus({ state }: { readonly state: BrowserState }) {
  const { id: instanceId } = usePanel()
  const { rpc, t } = useOskaModule(browserModule)
  const { url, problem } = state
  // Has to come before the general problem check, which would also match "failed" and offer a
  // retry. This card has no such action.
  if (problem === "failed" && isBlockedBrowserNetworkUrl(url)) {
    return (
      <SivoEmptyStateCard
        icon={IconGlobe}
        title={t("blocked_title")}
        description={t("blocked_description", { host: hostOf(url) })}
        className="max-w-full wrap-anywhere"
      />
    )
  }
  // The problem's name is part of the translation keys: "failed" reads failed_title and
  // failed_description. A new kind of problem needs both texts.
  if (problem) {
    const reload = () => void rpc.command("Steer", { instanceId, step: "reload" }).catch(() => {})
    return (
      <SivoEmptyStateCard
        icon={IconGlobe}
        title={t(`${problem}_title`)}
        description={t(`${problem}_description`, { host: hostOf(url) })}
        className="max-w-full wrap-anywhere"
      >
        <SivoEmptyStateCardAction onClick={reload}>{t("retry")}</SivoEmptyStateCardAction>
      </SivoEmptyStateCard>
    )
  }
  // Without a problem, a real address needs no card.
  if (url !== "about:blank") return null
  return (
    <SivoEmptyStateCard
      icon={IconGlobe}
      title={t("start_title")}
      description={t("start_description")}
      className="max-w-full"
    />
  )
}
