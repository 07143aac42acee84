/*
 * Counts how many credentials each scope has, anew only when the list changes; a scope without any
 * is missing from the map.
 */
import { useMemo } from "react"
import type { ConnectionCredential, ConsumerType } from "#shared/records/connectors/Connector.ts"

export const useCountByScope = (
  credentials: readonly ConnectionCredential[]
): ReadonlyMap<ConsumerType, number> =>
  useMemo(() => {
    const counts = new Map<ConsumerType, number>()
    for (const { scope } of credentials) counts.set(scope, (counts.get(scope) ?? 0) + 1)
    return counts
  }, [credentials])
