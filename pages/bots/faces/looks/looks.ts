import { hashText } from "#shared/helpers/values/hashText.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { ListedKivet } from "#shared/records/bots/BotState.ts"
import { ACCESSORIES, COATS } from "./pixels.ts"
import { THEME_ORDER, type ColourWay } from "./themes.ts"

/** How a bot looks, whatever it does. */
export interface KivetLook {
  readonly way: ColourWay
  readonly coat: Coat
  /** All bots have the same. */
  readonly ears: "round"
  readonly accessory: Accessory
}
export type Coat = keyof typeof COATS
export type Accessory = keyof typeof ACCESSORIES

export const DEFAULT_FACE = { ears: "round", accessory: "none" } as const
/** The chief is always the same, so that everybody knows it. */
export const OSKA_LOOK: KivetLook = { way: "teal", coat: "tuft", ears: "round", accessory: "scarf" }

export const SEEDED_WAYS = THEME_ORDER
export const SEEDED_COATS = Object.keys(COATS) as readonly Coat[]

/** What may be chosen of a look, in the order in which it is offered. */
export const AXES = ["way", "coat", "accessory"] as const
export type LookAxis = (typeof AXES)[number]
export type LookAxes = { readonly [Axis in LookAxis]?: readonly KivetLook[Axis][] }

const ALL_WORDS: Required<LookAxes> = {
  way: SEEDED_WAYS,
  coat: SEEDED_COATS,
  accessory: Object.keys(ACCESSORIES) as readonly Accessory[]
}

export const kivetAvatarAxesOf = (botId: string): LookAxes =>
  botId === OSKA_BOT_ID ? {} : ALL_WORDS

/** The same id always gives the same look. A seed turns both wheels on. */
export function kivetAvatarLook(botId: string, seed = 0): KivetLook {
  if (botId === OSKA_BOT_ID) return OSKA_LOOK
  const value = mix(hashText(botId))
  return {
    way: at(SEEDED_WAYS, (value % SEEDED_WAYS.length) + seed),
    coat: at(SEEDED_COATS, Math.floor(value / SEEDED_WAYS.length) + 2 * seed),
    ...DEFAULT_FACE
  }
}

const mix = (value: number): number => Math.imul(value ^ (value >>> 16), 0x45d9f3b) >>> 0

const at = <Word>(words: readonly Word[], place: number): Word =>
  words[((place % words.length) + words.length) % words.length]!

export const defaultKivetAvatarLook = (botId: string, templateLook?: KivetLook | null): KivetLook =>
  templateLook ?? kivetAvatarLook(botId)

/** A stored look, word by word: what this bot can't wear is as if nobody had chosen it. */
export function kivetAvatarLookFor(
  botId: string,
  stored: unknown,
  templateLook?: KivetLook | null
): KivetLook | null {
  if (!isRecord(stored)) return null
  const base = defaultKivetAvatarLook(botId, templateLook)
  const axes = kivetAvatarAxesOf(botId)
  const wordOf = <Axis extends LookAxis>(axis: Axis): KivetLook[Axis] =>
    axes[axis]?.find((word) => word === stored[axis]) ?? base[axis]
  return {
    way: wordOf("way"),
    coat: wordOf("coat"),
    accessory: wordOf("accessory"),
    ears: DEFAULT_FACE.ears
  }
}

type LookedRow = Pick<ListedKivet, "botId" | "avatarSeed" | "avatarLook" | "avatarDefaultLook">

/** What a listed bot wears; null for one that nobody has dressed. */
export function avatarLookOf(row: LookedRow | null | undefined): KivetLook | null {
  if (!row) return null
  const { botId, avatarLook, avatarDefaultLook } = row
  const templateLook = kivetAvatarLookFor(botId, avatarDefaultLook)
  const isUnchanged =
    isRecord(avatarLook) &&
    isRecord(avatarDefaultLook) &&
    AXES.every((axis) => avatarLook[axis] === avatarDefaultLook[axis])
  return templateLook && isUnchanged
    ? defaultKivetAvatarLook(botId, templateLook)
    : kivetAvatarLookFor(botId, avatarLook, templateLook)
}

/** The look of a template, in a colour that no other bot wears with it. Null when all are worn. */
export function lookForHire(roleLook: KivetLook, listed: readonly LookedRow[]): KivetLook | null {
  const worn = new Set(
    listed.map((row) => identityOf(avatarLookOf(row) ?? kivetAvatarLook(row.botId, row.avatarSeed)))
  )
  const start = Math.max(0, SEEDED_WAYS.indexOf(roleLook.way))
  for (const place of SEEDED_WAYS.keys()) {
    const look = { ...roleLook, way: at(SEEDED_WAYS, start + place) }
    if (!worn.has(identityOf(look))) return look
  }
  return null
}

export const isSameLook = (one: KivetLook, other: KivetLook): boolean =>
  identityOf(one) === identityOf(other)

const identityOf = ({ way, coat, ears, accessory }: KivetLook): string =>
  [way, coat, ears, accessory].join(" ")
