/** Where rows come from besides the commands, the first on top. */
const ENTITY_SOURCES = ["sessions", "chats", "agents"] as const

export type EntitySource = (typeof ENTITY_SOURCES)[number]
export type PaletteSource = "commands" | EntitySource

export const isEntitySource = (source: string): source is EntitySource =>
  ENTITY_SOURCES.some((known) => known === source)

/** The scores of a source's rows lie in a band of their own, so that its rows stay together. */
export const BAND_WIDTH = 10

/** Whoever types a command's name means the command. */
const bandOrder: readonly PaletteSource[] = ["commands", ...ENTITY_SOURCES]

export const bandTop = (source: PaletteSource): number =>
  (bandOrder.length - bandOrder.indexOf(source)) * BAND_WIDTH
