import { useQuery } from "@tanstack/react-query"
import { useState, type ReactNode } from "react"
import { getConnectorAuthFlow } from "#shared/records/connectors/authFlow.ts"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { useLocale } from "../../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { ConnectorDialog } from "../../connect/ConnectorDialog.tsx"
import { useConnect } from "../../connect/useConnect.ts"
import { getLocalizedConnectorName } from "../../model/connectorTexts.ts"
import { useConnectorSignIns } from "../connectorSignIns.ts"
import { buildConnectorByIdWithRequestedAliases } from "./connectorLookup.ts"
import {
  getEnableConnectorCardStatus,
  getEnableConnectorResumeResult,
  resolveConnectorConnectedState,
  type EnableConnectorCardStatus,
  type EnableConnectorMode,
  type EnableConnectorResumeResult
} from "./enableConnector.ts"

/** What the user has done about the connectors of one question. */
export interface ConnectorRequestChoices {
  /** As the assistant has asked for them. */
  readonly skippedIds: readonly string[]
  /** The connectors' own ids: the user has gone to the browser for them. */
  readonly startedIds: readonly string[]
  /** The connectors' own ids: these are connected since. */
  readonly succeededIds: readonly string[]
}

export interface RequestedConnector {
  /** As the assistant has asked for it. */
  readonly id: string
  /** Absent until the service has told, and for a connector that it does not have. */
  readonly name: string | undefined
  readonly status: EnableConnectorCardStatus
  /** The user is in the browser for it, and may need to go there again. */
  readonly isInBrowser: boolean
}

export interface ConnectorRequestsState {
  readonly connectors: readonly RequestedConnector[]
  /** What the assistant is told; null while the user still has to decide. */
  readonly resumeResult: EnableConnectorResumeResult | null
  readonly hasFailedToLoad: boolean
  readonly loadAgain: () => void
  readonly connect: (id: string) => void
}

export interface ConnectorRequestsProps {
  readonly requestedConnectorIds: readonly string[]
  readonly mode: EnableConnectorMode
  readonly choices: ConnectorRequestChoices
  readonly onChoose: (
    change: (choices: ConnectorRequestChoices) => Partial<ConnectorRequestChoices>
  ) => void
  readonly children: (state: ConnectorRequestsState) => ReactNode
}

/** Connects what an answer asks for, and knows how each connector stands. `children` draws it. */
export function ConnectorRequests({
  requestedConnectorIds,
  mode,
  choices,
  onChoose,
  children
}: ConnectorRequestsProps) {
  const locale = useLocale()
  const signInOf = useConnectorSignIns()
  const connection = useConnect()
  const [typedFor, setTypedFor] = useState<Connector | null>(null)
  const read = useQuery(
    // An older answer could say of a connector that it is connected, when it is not any more.
    procedureUtils.integrations.listForChat.queryOptions(undefined, { staleTime: 0 }),
    queryClient
  )
  const isListLoaded = read.isSuccess && read.isFetchedAfterMount
  const connectorById = buildConnectorByIdWithRequestedAliases({
    connectors: read.data?.items ?? [],
    requestedConnectorIds
  })

  const stateOf = (connector: Connector) =>
    choices.startedIds.includes(connector.id) ? signInOf(connector.id) : null
  const succeededIds = new Set([
    ...choices.succeededIds,
    ...choices.startedIds.filter((id) => signInOf(id) === "done")
  ])
  const skippedIds = new Set(choices.skippedIds)

  const connect = async (id: string): Promise<void> => {
    const connector = connectorById.get(id)
    if (!connector) return
    onChoose(({ skippedIds }) => ({ skippedIds: skippedIds.filter((skipped) => skipped !== id) }))
    const flow = getConnectorAuthFlow(connector.supported_auth_methods)
    if (flow === "credentials_setup") setTypedFor(connector)
    if (flow !== "oauth" && flow !== "no_auth") return
    try {
      await connection.mutateAsync(connector)
    } catch {
      // The card says it.
      return
    }
    const list = flow === "oauth" ? "startedIds" : "succeededIds"
    onChoose((choices) => ({ [list]: [...choices[list], connector.id] }))
  }

  const toRequested = (id: string): RequestedConnector => {
    const connector = connectorById.get(id)
    const isLast = connector !== undefined && connection.variables?.id === connector.id
    const signIn = connector ? stateOf(connector) : null
    return {
      id,
      name: connector && getLocalizedConnectorName(connector, locale),
      isInBrowser: signIn === "waiting",
      status: getEnableConnectorCardStatus({
        isCanceled: false,
        hasMalformedAnswer: false,
        isConnected:
          connector !== undefined &&
          isListLoaded &&
          resolveConnectorConnectedState({
            connector,
            hasSucceeded: succeededIds.has(connector.id),
            mode
          }),
        isSkipped: skippedIds.has(id),
        isListLoaded,
        authFlow: connector
          ? getConnectorAuthFlow(connector.supported_auth_methods)
          : "unsupported",
        hasAuthenticationFailed: signIn === "failed" || (isLast && connection.isError),
        hasStarted: signIn === "waiting" || (isLast && connection.isPending),
        isDialogOpen: connector !== undefined && typedFor?.id === connector.id,
        mode
      })
    }
  }

  return (
    <>
      {children({
        connectors: requestedConnectorIds.map(toRequested),
        resumeResult: getEnableConnectorResumeResult({
          requestedConnectorIds,
          connectorById: isListLoaded ? connectorById : null,
          succeededIds,
          skippedIds,
          mode
        }),
        hasFailedToLoad: read.isError,
        loadAgain: () => void read.refetch(),
        connect: (id) => void connect(id)
      })}
      {typedFor && (
        <ConnectorDialog
          connector={typedFor}
          onConnected={({ id }) =>
            onChoose(({ succeededIds }) => ({ succeededIds: [...succeededIds, id] }))
          }
          onClose={() => setTypedFor(null)}
        />
      )}
    </>
  )
}
