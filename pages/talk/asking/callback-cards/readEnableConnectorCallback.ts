import { isObject } from "#shared/records/tool-calls/index.ts"
import { readTexts } from "./readTexts.ts"

/** What a model asks for: each connector once, why it wants them, and whether for another time. */
export const readEnableConnectorInput = ({
  connectorIds,
  reason,
  mode
}: Readonly<Record<string, unknown>>) => ({
  requestedConnectorIds: [...new Set(readTexts(connectorIds))],
  reason: typeof reason === "string" ? reason.trim() : "",
  mode: mode === "reconnect" ? ("reconnect" as const) : ("connect" as const)
})

/** What an answer has gone on with; null when it is nothing of the kind. */
export function readEnableConnectorResult(value: unknown) {
  if (!isObject(value)) return null
  const { connectedConnectorIds, deniedConnectorIds } = value
  if (!Array.isArray(connectedConnectorIds) || !Array.isArray(deniedConnectorIds)) return null
  return {
    connectedConnectorIds: readTexts(connectedConnectorIds),
    deniedConnectorIds: readTexts(deniedConnectorIds)
  }
}
