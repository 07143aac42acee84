/*
 * Asks the user to connect a Git provider in the browser and moves on once the service reports the
 * connection. The click starts a mutation with the provider's connector; coming back to the window
 * or ending a sign-in refreshes the provider queries, and it is their status, not the sign-in's
 * own result, that calls the parent. A sign-in that reports an error only changes what is shown.
 */
import { useEffect, useState } from "react"
import type { GitProvider } from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import {
  SivoAlert,
  SivoButton,
  SivoLoader,
  useSivoStableCallback
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { ProjectDialogBody, ProjectDialogFooter } from "../../../pieces/index.ts"
import { BackButtons, type BackButtonsProps } from "../BackButtons.tsx"
import { REPOSITORY_PROVIDER_PRESENTATION, RepositoryProviderAvatar } from "../providers.tsx"
import { useConnectorAuthReturn } from "./connectorFlowEnds.ts"
import { useIsGitProviderConnected, useRefreshGitProviders } from "./gitProviderConnection.ts"
import { useGitProviderIntegrations } from "./gitProviderIntegrations.ts"
import { useConnectGitProvider } from "./useConnectGitProvider.ts"

export interface ConnectProviderProps {
  readonly provider: GitProvider
  /** Has time to keep what the user comes back to. */
  readonly onLeaveApp: (provider: GitProvider) => Promise<void>
  /**
   * Also called when the provider turns out to be connected already, without a click.
   */
  readonly onConnected: () => void
  readonly back: BackButtonsProps
}

/** Leads to the provider in the browser, and on as soon as the service is connected there. */
export function ConnectProvider({ provider, onLeaveApp, onConnected, back }: ConnectProviderProps) {
  const t = useTranslations("Code.repositories.connect")
  const { name } = REPOSITORY_PROVIDER_PRESENTATION[provider]
  const status = useIsGitProviderConnected(provider)
  const integrations = useGitProviderIntegrations()
  const connector = integrations.byProvider[provider]
  const connect = useConnectGitProvider(() => onLeaveApp(provider))
  const [isRefused, setIsRefused] = useState(false)
  // Results of other connectors are ignored. For this one, any reported outcome other than an
  // error takes an earlier refusal back.
  useConnectorAuthReturn(({ outcome, connectorId }) => {
    if (connectorId === connector?.id) setIsRefused(outcome === "error")
  })
  // The app may have been started anew meanwhile, so it doesn't know whether somebody is away.
  useRefreshGitProviders(true)

  // The parent passes a new function with each render; the stable one keeps the effect below tied
  // to the connection alone.
  const tellConnected = useSivoStableCallback(onConnected)
  useEffect(() => {
    if (status.isConnected) tellConnected()
  }, [status.isConnected, tellConnected])

  // A successful mutation means only that the user was sent off, so the step waits until the
  // status says connected or a refusal arrives.
  const isWaiting = connect.isSuccess && !isRefused
  // Failed integrations matter only while there is no connector to use. With one in the cache, a
  // failed refresh doesn't block the button, but a failed status does.
  const isUnknown = status.isError || (!connector && integrations.isError)
  // Asks for both again, as either one may have caused the alert.
  const retry = (): void => {
    status.refetch()
    integrations.refetch()
  }
  return (
    <>
      <ProjectDialogBody>
        <div className="m-auto flex max-w-90 flex-col items-center gap-3 text-center text-balance">
          <RepositoryProviderAvatar provider={provider} />
          <p className="text-ui-md">{t("description", { provider: name })}</p>
          <SivoButton
            variant={isWaiting ? "secondary" : "primary"}
            isLoading={connect.isPending || status.isPending || integrations.isPending}
            isDisabled={isUnknown}
            onClick={() => {
              // Must be reset for a new try: if the refusal stayed, the step would not show that
              // it is waiting even after the browser opened.
              setIsRefused(false)
              if (connector) connect.mutate(connector)
            }}
          >
            {t(isWaiting ? "again" : "connect", { provider: name })}
          </SivoButton>
          {isWaiting && (
            <p role="status" className="flex items-center gap-2 text-muted">
              <SivoLoader size="sm" aria-hidden />
              {t("waiting")}
            </p>
          )}
        </div>
        {isUnknown ? (
          <SivoAlert status="danger" title={t("unknown", { provider: name })}>
            <SivoAlert.PrimaryAction
              isLoading={status.isFetching || integrations.isFetching}
              onClick={retry}
            >
              {t("retry")}
            </SivoAlert.PrimaryAction>
          </SivoAlert>
        ) : connect.isError ? (
          <SivoAlert status="danger" title={t("failed")} />
        ) : (
          isRefused && <SivoAlert status="danger" title={t("refused", { provider: name })} />
        )}
      </ProjectDialogBody>
      <ProjectDialogFooter>
        <BackButtons {...back} />
      </ProjectDialogFooter>
    </>
  )
}
