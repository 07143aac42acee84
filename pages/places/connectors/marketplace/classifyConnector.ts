/*
 * Decides by the first rule that fits, so their order matters: unlisted connectors drop out, then
 * any status but "notConnected" makes one personal, and only after that do featuring, creator and
 * visibility count.
 */
import type { Connector, IntegrationVisibility } from "#shared/records/connectors/Connector.ts"
import { getConnectorStatus, isBuiltinConnectorName } from "../../../parts/connectors/index.ts"

const SHARED_VISIBILITIES: ReadonlySet<IntegrationVisibility> = new Set([
  "WORKSPACE",
  "ORG",
  "GLOBAL"
])

/** Whose connector it is for the user; null for one that is not listed. */
export function classifyConnector(
  { name, quorvel, visibility, creator_id, computedInfo }: Connector,
  currentUserId: string | null
): "personal" | "shared" | null {
  const isFeatured = computedInfo.isFeaturedConnector
  if (isBuiltinConnectorName(name) || (quorvel && !isFeatured)) return null
  if (getConnectorStatus(computedInfo) !== "notConnected") return "personal"
  if (isFeatured) return "shared"
  // Without a user nobody is the owner, even if creator_id were null too.
  const isOwn = currentUserId !== null && creator_id === currentUserId
  if (visibility === "WORKSPACE" && isOwn) return "personal"
  return SHARED_VISIBILITIES.has(visibility) ? "shared" : "personal"
}
