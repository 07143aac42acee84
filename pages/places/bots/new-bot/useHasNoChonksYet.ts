import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { KivetList } from "#shared/service/bots/kivets.ts"
import { useListedKivets } from "../../../bots/procedures/index.ts"

/** Only once the service has said so. */
export const useHasNoChonksYet = (): boolean =>
  useListedKivets({ select: hasNoChonksYet }).data ?? false

/** The chief is everybody's. */
const hasNoChonksYet = ({ kivets }: KivetList): boolean =>
  kivets.every(({ botId }) => botId === OSKA_BOT_ID)
