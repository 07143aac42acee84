import { getOpenLinksTargetReader } from "#shared/desktop/links/index.ts"
import { getLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { resolveOpenTarget } from "../../../parts/links/index.ts"

/** Where links go to the user's own browser anyway, nobody has to ask. */
export function opensWithoutConfirmation(
  address: string,
  setting = getOpenLinksTargetReader(getLocalSyncedStore).getSnapshotTarget()
): boolean {
  const url = URL.parse(address)
  return url !== null && resolveOpenTarget(url, "plain", setting) === "external"
}
