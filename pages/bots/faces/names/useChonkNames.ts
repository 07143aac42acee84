import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { KivetList } from "#shared/service/bots/kivets.ts"
import { useListedKivets } from "../../procedures/index.ts"

/** Of a chief whom nobody has renamed. */
export const CHIEF_NAME = "Oska"

const NO_CHONK_NAMES: ReadonlyMap<string, string> = new Map()

export const useChiefName = (): string => useListedOskaName() ?? CHIEF_NAME

/** What its user calls the chief. Null as long as nobody knows. */
export const useListedOskaName = (): string | null =>
  useListedKivets({ select: listedOskaNameOf }).data ?? null

/** By id, of all bots there are. */
export const useChonkNames = (): ReadonlyMap<string, string> =>
  useListedKivets({ select: chonkNamesOf }).data ?? NO_CHONK_NAMES

const listedOskaNameOf = ({ kivets }: KivetList): string | null =>
  kivets.find(({ botId }) => botId === OSKA_BOT_ID)?.name ?? null

const chonkNamesOf = ({ kivets }: KivetList): ReadonlyMap<string, string> =>
  new Map(kivets.map(({ botId, name }) => [botId, name]))
