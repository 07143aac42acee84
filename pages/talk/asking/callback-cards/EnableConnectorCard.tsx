/*
 * Turns a list of requested connectors into the props of the shared `EnableCard`. Each connector
 * becomes one entry with a name, a state, a status or failure text and the texts of its buttons.
 * `stateOf` picks the state from the connector's status, and `describe` picks the words around it.
 * Nothing is kept here between renders: presses go to the callbacks from the props, with
 * `onConnect` handed on as `onEnable`.
 */
import { IconPlug } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { RequestedConnector } from "../../../parts/connectors/index.ts"
import { EnableCard, type EnableCardProps, type Requested } from "./EnableCard.tsx"

export interface EnableConnectorCardProps extends Pick<
  EnableCardProps,
  "reason" | "onSkip" | "onTryAgain"
> {
  readonly connectors: readonly RequestedConnector[]
  readonly mode: "connect" | "reconnect"
  readonly trouble: "connectors_not_loaded" | "offline" | "not_sent" | null
  readonly onConnect: (id: string) => void
}

/** Asks for each connector whether the user connects it. */
export function EnableConnectorCard({
  connectors,
  mode,
  trouble,
  onConnect,
  ...card
}: EnableConnectorCardProps) {
  const t = useTranslations("Chat.callback_cards.enable_connector")
  // Set for a list of exactly one connector. With none or several it stays undefined, so the title
  // counts them and no entry can claim to be named in it.
  const [only] = connectors.length === 1 ? connectors : []
  const describe = (connector: RequestedConnector): Requested => {
    const { id, status, isInBrowser } = connector
    // A missing name reads as loading just while the status is "waiting"; with any other status
    // the connector counts as unknown.
    const name = connector.name ?? t(status === "waiting" ? "loading" : "unknown_connector")
    const hasFailed = status === "authentication_failed"
    const isRequired = status === "connection_required" || status === "reconnection_required"
    const isInSignIn = isInBrowser && status === "waiting"
    // Status and failure never show together: "authentication_failed" fills `failure`, the two
    // required statuses fill neither, and the rest get a status text.
    return {
      id,
      name,
      isInTitle: connector === only && connector.name !== undefined,
      state: stateOf(connector),
      status:
        isRequired || hasFailed
          ? undefined
          : t(`status.${isInSignIn ? "waiting_for_browser" : status}`),
      isBusy: status === "waiting",
      failure: hasFailed ? t("status.authentication_failed") : undefined,
      enable: {
        text: t(isInBrowser ? "open_again" : hasFailed ? "try_again" : "connect"),
        label: t("connect_label", { connector: connector.name ?? "none" })
      },
      skipLabel: t("skip_label", { connector: connector.name ?? "none" })
    }
  }
  return (
    <EnableCard
      {...card}
      icon={IconPlug}
      title={
        only?.name
          ? t(mode === "reconnect" ? "title_again" : "title", { connector: only.name })
          : t("title_several", { count: connectors.length })
      }
      requested={connectors.map(describe)}
      trouble={trouble && { text: t(trouble), isOffline: trouble === "offline" }}
      onEnable={onConnect}
    />
  )
}

function stateOf({ status, isInBrowser }: RequestedConnector): Requested["state"] {
  switch (status) {
    case "connected":
      return "enabled"
    case "skipped":
    case "unavailable":
      return status
    // Example: "waiting" with `isInBrowser` stays open, and `describe` names its button
    // "open_again", so the user can go back to the sign-in.
    case "waiting":
      // A sign-in in the browser may have been left.
      return isInBrowser ? "open" : "undecided"
    case "canceled":
    case "error":
      return "undecided"
    // Takes the statuses that still need the user, among them both required ones and
    // "authentication_failed", which can be tried again.
    default:
      return "open"
  }
}
