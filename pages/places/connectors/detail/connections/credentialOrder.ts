/*
 * Orders credentials for display and keeps that order steady. The first list that isn't empty is
 * sorted and its names are remembered in state; later lists are arranged by those names until
 * another connector is shown.
 */
import { useState } from "react"
import type { ConnectionCredential } from "#shared/records/connectors/Connector.ts"

type Credentials = readonly ConnectionCredential[]

const scopeOrder: readonly ConnectionCredential["scope"][] = ["User", "Workspace", "Org", "System"]

/** What is in use first, then the person's own. */
export const sortCredentialsForInitialDisplay = (credentials: Credentials): Credentials =>
  credentials.toSorted(
    (a, b) =>
      Number(b.is_default) - Number(a.is_default) ||
      scopeOrder.indexOf(a.scope) - scopeOrder.indexOf(b.scope)
  )

/** Those that have come since are last. */
export function sortCredentialsByCapturedOrder(
  credentials: Credentials,
  names: readonly string[]
): Credentials {
  const places = new Map(names.map((name, place) => [name, place]))
  // With three names captured, a newcomer gets place 3, behind 0 to 2. Several newcomers tie, and
  // the stable sort leaves them as they came.
  const placeOf = ({ name }: ConnectionCredential) => places.get(name) ?? names.length
  return credentials.toSorted((a, b) => placeOf(a) - placeOf(b))
}

interface CapturedOrder {
  readonly connectorId: string
  readonly names: readonly string[]
}

/** Rows keep the places in which they first appeared, whatever happens to them. */
export function useOrderedCredentials(credentials: Credentials, connectorId: string): Credentials {
  const [captured, setCaptured] = useState<CapturedOrder | null>(null)
  if (captured?.connectorId === connectorId) {
    return sortCredentialsByCapturedOrder(credentials, captured.names)
  }
  const sorted = sortCredentialsForInitialDisplay(credentials)
  // Set during rendering, which React answers by rendering again at once; the check above then
  // matches, so this doesn't loop. An empty list is not captured.
  if (sorted.length > 0) setCaptured({ connectorId, names: sorted.map(({ name }) => name) })
  else if (captured) setCaptured(null)
  return sorted
}
