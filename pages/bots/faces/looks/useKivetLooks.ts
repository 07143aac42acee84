import type { ListedKivet } from "#shared/records/bots/BotState.ts"
import { useListedKivets } from "../../procedures/index.ts"
import {
  avatarLookOf,
  defaultKivetAvatarLook,
  kivetAvatarLookFor,
  type KivetLook
} from "./looks.ts"

/** Zero as long as nobody knows. */
export const useKivetAvatarSeed = (botId: string): number =>
  useOfListedKivet(botId, (row) => row?.avatarSeed) ?? 0

/** Null for a bot that nobody has dressed, and as long as nobody knows. */
export const useKivetAvatarLook = (botId: string): KivetLook | null =>
  useOfListedKivet(botId, avatarLookOf) ?? null

/** What a bot wears that its user has not dressed. */
export const useKivetDefaultLook = (botId: string): KivetLook =>
  useOfListedKivet(botId, (row) =>
    defaultKivetAvatarLook(botId, kivetAvatarLookFor(botId, row?.avatarDefaultLook))
  ) ?? defaultKivetAvatarLook(botId)

const useOfListedKivet = <Value>(
  botId: string,
  read: (row: ListedKivet | undefined) => Value
): Value | undefined =>
  useListedKivets({ select: ({ kivets }) => read(kivets.find((row) => row.botId === botId)) }).data
