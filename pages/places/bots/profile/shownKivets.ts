import type { KivetList } from "#shared/service/bots/kivets.ts"
import { isSameLook, type KivetLook } from "../../../bots/faces/index.ts"

type Kivet = KivetList["kivets"][number]

/** The list, with one bot changed. */
export const withKivet = (
  list: KivetList | undefined,
  botId: string,
  change: (kivet: Kivet) => Kivet
): KivetList | undefined =>
  list && {
    ...list,
    kivets: list.kivets.map((kivet) => (kivet.botId === botId ? change(kivet) : kivet))
  }

/** What somebody has chosen, or what the bot has worn at first. */
export type LookChange = KivetLook | "default"

/** Undefined where nothing has changed. */
export function lookChangeOf(
  worn: KivetLook,
  chosen: KivetLook,
  defaultLook: KivetLook
): LookChange | undefined {
  if (isSameLook(worn, chosen)) return undefined
  return isSameLook(chosen, defaultLook) ? "default" : chosen
}

export const withAvatarLook = (
  list: KivetList | undefined,
  botId: string,
  look: LookChange
): KivetList | undefined =>
  withKivet(list, botId, (kivet) => ({
    ...kivet,
    avatarSeed: 0,
    avatarLook: look === "default" ? kivet.avatarDefaultLook : look
  }))
