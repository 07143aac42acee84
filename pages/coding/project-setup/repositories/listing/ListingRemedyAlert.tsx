/*
 * Shows the one alert that fits the remedy, or nothing. For "sso" the button opens the
 * organization's address straight away; for "reconnect" it runs the OAuth sign-in with the
 * provider's connector, which has to be read first. `getListingRemedy` puts "sso" first when a
 * listing asks for both.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { GitProvider } from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import { SivoAlert } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { track } from "../../../../base/telemetry/index.ts"
import { openExternalUrl } from "../../../../service/navigation/index.ts"
import { useRefreshGitProviders } from "../connection/gitProviderConnection.ts"
import { useGitProviderIntegrations } from "../connection/gitProviderIntegrations.ts"
import { useConnectGitProvider } from "../connection/useConnectGitProvider.ts"
import { REPOSITORY_PROVIDER_PRESENTATION } from "../providers.tsx"
import type { ListingRemedy, SsoAuthorization } from "./getListingRemedy.ts"

export interface ListingRemedyAlertProps {
  readonly remedy: ListingRemedy
  readonly provider: GitProvider
  readonly onLeaveApp: (provider: GitProvider) => Promise<void>
}

/** What the user has to do in the browser before the provider lists everything. */
export function ListingRemedyAlert({ remedy, provider, onLeaveApp }: ListingRemedyAlertProps) {
  // Stands before the early return because React needs the same hooks at every render; the
  // argument says whether there is anything to wait for.
  useRefreshGitProviders(remedy.kind !== "none")
  if (remedy.kind === "none") return null
  return remedy.kind === "sso" ? (
    <SignOn {...remedy.ssoAuthorization} />
  ) : (
    <Reconnect provider={provider} onLeaveApp={onLeaveApp} />
  )
}

function SignOn({ organization, url }: SsoAuthorization) {
  const t = useTranslations("Code.repositories")
  const open = (): void => {
    track(TrackingEventName.OSKA_GITHUB_SSO_RECONNECT_CLICKED, { source: "project_dialog" })
    openExternalUrl(url)
  }
  return (
    <SivoAlert
      status="warning"
      title={t("sign_on_title", { organization })}
      className="shrink-0 wrap-anywhere"
    >
      {t("sign_on_description")}
      <SivoAlert.PrimaryAction onClick={open}>{t("sign_on")}</SivoAlert.PrimaryAction>
    </SivoAlert>
  )
}

/**
 * A component of its own, so the connectors are read only once a reconnect is needed.
 */
function Reconnect({ provider, onLeaveApp }: Omit<ListingRemedyAlertProps, "remedy">) {
  const t = useTranslations("Code.repositories")
  const { name } = REPOSITORY_PROVIDER_PRESENTATION[provider]
  const integrations = useGitProviderIntegrations()
  const connector = integrations.byProvider[provider]
  // Runs after the sign-in address has been fetched and before it is opened. If it rejects, the
  // browser stays closed and the alert shows the failure.
  const connect = useConnectGitProvider(() => onLeaveApp(provider))
  // A failed read counts only while this provider's connector is absent: with GitHub's at hand, an
  // error at GitLab's changes nothing here. Without a connector a click only reads the connectors
  // again, and it takes another click to start the sign-in.
  const hasFailed = connect.isError || (!connector && integrations.isError)
  return (
    <SivoAlert
      status="warning"
      title={t("reconnect_title", { provider: name })}
      className="shrink-0"
    >
      {t(hasFailed ? "reconnect_failed" : "reconnect_description")}
      <SivoAlert.PrimaryAction
        isLoading={connect.isPending || integrations.isFetching}
        onClick={() => (connector ? connect.mutate(connector) : integrations.refetch())}
      >
        {t("reconnect", { provider: name })}
      </SivoAlert.PrimaryAction>
    </SivoAlert>
  )
}
