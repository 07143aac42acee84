import { useState } from "react"
import { boundedCommands } from "#shared/desktop/keybindings/index.ts"
import { IconCheck, IconPlug, SivoButton, SivoLoader } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { RequestedConnector } from "../../../parts/connectors/index.ts"
import { ButtonCommand } from "../tool-confirmation/ButtonCommand.tsx"
import { useIsArmed } from "../useIsArmed.ts"
import { CallbackCard } from "./CallbackCard.tsx"
import { CallbackTrouble } from "./CallbackTrouble.tsx"

export interface EnableConnectorCardProps {
  readonly connectors: readonly RequestedConnector[]
  /** Why the assistant wants them. */
  readonly reason: string
  readonly mode: "connect" | "reconnect"
  readonly trouble: "connectors_not_loaded" | "offline" | "not_sent" | null
  readonly onConnect: (id: string) => void
  readonly onSkip: (id: string) => void
  readonly onTryAgain: () => void
}

/** Asks for each connector whether the user connects it. */
export function EnableConnectorCard({
  connectors,
  reason,
  mode,
  trouble,
  ...actions
}: EnableConnectorCardProps) {
  const t = useTranslations("Chat.callback_cards")
  const [only] = connectors.length === 1 ? connectors : []
  const next = connectors.find(canDecide)
  const isArmed = useIsArmed("enable connectors")
  // Enter that is pressed twice means one connector.
  const isNextArmed = useIsArmed(next?.id ?? "")
  return (
    <CallbackCard
      kind="permission"
      title={
        only?.name
          ? t(mode === "reconnect" ? "enable_connector.title_again" : "enable_connector.title", {
              connector: only.name
            })
          : t("enable_connector.title_several", { count: connectors.length })
      }
      aside={<IconPlug size={16} aria-hidden className="mt-0.5 shrink-0" />}
    >
      {reason && <p className="wrap-anywhere">{reason}</p>}
      <ul className="-mb-1 grid divide-y divide-default">
        {connectors.map((connector) => (
          <ConnectorRow
            key={connector.id}
            connector={connector}
            isOnly={connector === only}
            hasKeys={connector === next && isNextArmed}
            {...(isArmed && actions)}
          />
        ))}
      </ul>
      {trouble && (
        <CallbackTrouble
          text={t(`enable_connector.${trouble}`)}
          action={
            trouble === "offline"
              ? undefined
              : { label: t("try_again"), onClick: actions.onTryAgain }
          }
        />
      )}
    </CallbackCard>
  )
}

interface ConnectorRowProps extends Partial<
  Pick<EnableConnectorCardProps, "onConnect" | "onSkip">
> {
  readonly connector: RequestedConnector
  /** The card's title names it. */
  readonly isOnly: boolean
  /** The card's keys decide about it. */
  readonly hasKeys: boolean
}

function ConnectorRow({ connector, isOnly, hasKeys, onConnect, onSkip }: ConnectorRowProps) {
  const t = useTranslations("Chat.callback_cards.enable_connector")
  const [connectButton, setConnectButton] = useState<HTMLElement | null>(null)
  const [skipButton, setSkipButton] = useState<HTMLElement | null>(null)
  const { id, status, isInBrowser } = connector
  const name = connector.name ?? t(status === "waiting" ? "loading" : "unknown_connector")
  const hasFailed = status === "authentication_failed"
  const isOpen = canDecide(connector)
  return (
    <li className="flex flex-wrap items-center gap-x-4 gap-y-2.5 py-2.5 first:pt-0">
      {!(isOnly && connector.name) && (
        <p className="min-w-0 flex-1 basis-60 font-medium wrap-anywhere">{name}</p>
      )}
      <div className="flex min-h-7 flex-wrap items-center gap-2">
        {hasFailed ? (
          <span role="alert" className="text-danger">
            {t("status.authentication_failed")}
          </span>
        ) : (
          <ConnectorStatus connector={connector} />
        )}
        {(isOpen || status === "skipped") && (
          <SivoButton
            ref={setConnectButton}
            variant={
              status === "skipped" ? "ghost" : isOnly && !isInBrowser ? "primary" : "secondary"
            }
            aria-label={t("connect_label", { connector: name })}
            onClick={() => onConnect?.(id)}
          >
            {t(isInBrowser ? "open_again" : hasFailed ? "try_again" : "connect")}
            {hasKeys && <ButtonCommand command={boundedCommands.approve} button={connectButton} />}
          </SivoButton>
        )}
        {(isOpen || status === "unavailable") && (
          <SivoButton
            ref={setSkipButton}
            variant="ghost"
            aria-label={t("skip_label", { connector: name })}
            onClick={() => onSkip?.(id)}
          >
            {t("skip")}
            {hasKeys && <ButtonCommand command={boundedCommands.decline} button={skipButton} />}
          </SivoButton>
        )}
      </div>
    </li>
  )
}

function ConnectorStatus({ connector }: { readonly connector: RequestedConnector }) {
  const t = useTranslations("Chat.callback_cards.enable_connector.status")
  const { status, isInBrowser } = connector
  if (status === "connection_required" || status === "reconnection_required") return null
  return (
    <span className="flex items-center gap-1.5 text-muted">
      {status === "waiting" && <SivoLoader size="sm" aria-hidden />}
      {status === "connected" && <IconCheck size={16} aria-hidden className="text-success" />}
      {t(isInBrowser && status === "waiting" ? "waiting_for_browser" : status)}
    </span>
  )
}

/** Whether the user still has something to say. A sign-in in the browser may have been left. */
const canDecide = ({ status, isInBrowser }: RequestedConnector): boolean =>
  status === "connection_required" ||
  status === "reconnection_required" ||
  status === "authentication_failed" ||
  (status === "waiting" && isInBrowser)
