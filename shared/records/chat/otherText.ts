import { z } from "zod"

/**
 * A tag that this version does not know. It can be any text but the known ones; the compiler is told
 * of a single one, since only then does comparing with a known tag tell the others apart.
 */
export type OtherText = "(other)"

export const otherText = (known: readonly string[]): z.ZodType<OtherText> =>
  z.custom<OtherText>((value) => typeof value === "string" && !known.includes(value))

/** A text of which this version knows some values. Any other passes too: somebody newer may say it. */
export const knownText = <Known extends string>() =>
  z.string() as unknown as z.ZodType<Known | OtherText, Known | OtherText>
