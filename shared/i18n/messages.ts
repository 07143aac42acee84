/** Texts for people, in groups within groups. */
export interface Messages {
  readonly [key: string]: string | Messages
}

/** The languages that are written so far, by locale. */
export type Translations = Readonly<Record<string, () => Promise<Messages>>>

/** One tree of the texts of several subjects, which may share a section. */
export function joinMessages<Parts extends Readonly<Record<string, Messages>>>(
  parts: Parts
): Joined<Parts[keyof Parts]> {
  return Object.values(parts).reduce(mergeMessages, {}) as Joined<Parts[keyof Parts]>
}

/** Turns a union into what has the members of all its parts. */
type Joined<Part> = (Part extends unknown ? (part: Part) => void : never) extends (
  whole: infer Whole
) => void
  ? Whole
  : never

/** A new tree in which `over` wins; neither of the two changes. */
export function mergeMessages(base: Messages, over: Messages): Messages {
  const merged: Record<string, string | Messages> = { ...base }
  for (const [key, value] of Object.entries(over)) {
    const below = merged[key]
    merged[key] = isGroup(below) && isGroup(value) ? mergeMessages(below, value) : value
  }
  return merged
}

/** In the built app, a text with places in it is compiled to a list. */
const isGroup = (value: string | Messages | undefined): value is Messages =>
  typeof value === "object" && !Array.isArray(value)
