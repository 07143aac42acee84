/*
 * Adds a store template as a connector and takes it as far towards connected as it can go without
 * the user. The returned function first creates the connector; if that fails, it shows a message
 * and stops. Otherwise the state of the new connector and the template's way of signing in decide
 * between onAdded and onSignInNeeded. It resolves in either case, so a caller learns of success
 * through the callbacks and not from the promise.
 */
import { TRPCClientError } from "@trpc/client"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import type { StoreIntegration } from "#shared/records/connectors/StoreIntegration.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import {
  useConnect,
  useAddStoreIntegration,
  getConnectorConnectionState
} from "../../../parts/connectors/index.ts"
import { getLocalizedText } from "./getLocalizedText.ts"
import type { StoreConnectorDraft } from "./StoreConnectorDetailPanel.tsx"

/** What is to happen once the service has made the connector. */
interface PendingConnect {
  readonly isEmptyAuth: boolean
  readonly connectorName: string
}

interface AddFromStore {
  /** It is there, and connected unless something has gone wrong. */
  readonly onAdded: () => void
  /** Somebody still has to sign in to it. */
  readonly onSignInNeeded: (connector: Connector) => void
}

/**
 * From the error code of the service to the key of a message. Codes that are absent here get the
 * general "failed".
 */
const messageByCode = {
  BAD_REQUEST: "refused",
  FORBIDDEN: "forbidden",
  NOT_FOUND: "gone",
  BAD_GATEWAY: "unreachable"
} as const

/** Makes a private connector of a template, and connects it. */
export function useAddFromStore({ onAdded, onSignInNeeded }: AddFromStore) {
  const t = useTranslations("Connections.marketplace")
  const locale = useLocale()
  const { mutateAsync: addStoreIntegration } = useAddStoreIntegration()
  const { mutateAsync: connect } = useConnect()

  const finishConnection = async (
    connector: Connector,
    { isEmptyAuth, connectorName }: PendingConnect
  ): Promise<void> => {
    // Checked first, since a connector that is connected on arrival needs no further call.
    if (getConnectorConnectionState(connector) === "connected") {
      toast.success(t("added", { connector: connectorName }))
      onAdded()
    } else if (isEmptyAuth) {
      // One that fails is there all the same, and its dialog tries again.
      await connect(connector).then(onAdded, () => onSignInNeeded(connector))
    } else onSignInNeeded(connector)
  }
  const handleAddError = (code: string | undefined, connectorName: string): void => {
    // Searching the entries matches own keys only, and copes with an undefined code.
    const known = Object.entries(messageByCode).find(([key]) => key === code)
    toast.error(t(known?.[1] ?? "failed", { connector: connectorName }))
  }

  return async (integration: StoreIntegration, draft: StoreConnectorDraft): Promise<void> => {
    const pending = {
      isEmptyAuth: integration.auth_type === "NO_AUTH",
      connectorName: getLocalizedText(integration.name, locale)
    }
    let added: Connector
    // Covers the adding alone. A failure to connect comes later and leads to onSignInNeeded
    // instead.
    try {
      added = await addStoreIntegration({
        integrationId: integration.id,
        visibility: "PRIVATE",
        ...draft
      })
    } catch (error) {
      handleAddError(codeOf(error), pending.connectorName)
      return
    }
    await finishConnection(added, pending)
  }
}

/**
 * Narrows step by step because the error can be anything. Whatever isn't a tRPC error with a text
 * as its code gives undefined.
 */
function codeOf(error: unknown): string | undefined {
  const data: unknown = error instanceof TRPCClientError ? error.data : undefined
  const code = typeof data === "object" && data !== null && "code" in data ? data.code : undefined
  return typeof code === "string" ? code : undefined
}
